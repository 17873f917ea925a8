namespace Kelvo.Save.WorkSeq;

/// <summary>
/// The steps of the first lessons, in order. A name says what the step is (pages of a guide, a pointing marker, a story, a
/// dialog, a battle) and where it happens. Stored by value: never renumber.
/// </summary>
public enum TutorialSeq
{
    Seq_0000_Howto_Battle, Seq_0100_Howto_Battle, Seq_0200_Guide_Battle, Seq_0300_Howto_Battle, Seq_0400_Story_BaseCamp,
    Seq_0500_Story_BaseCamp, Seq_0600_Dialog_BaseCamp, Seq_0700_Guide_BaseCamp, Seq_0800_Howto_CustomMonster,
    Seq_0900_Guide_CustomMonster, Seq_0910_Howto_CustomMonster, Seq_1000_Guide_CustomMonster, Seq_1100_Story_BaseCamp,
    Seq_1200_Story_BaseCamp, Seq_1300_Guide_BaseCamp, Seq_1400_Howto_Worldmap, Seq_1500_Guide_Worldmap, Seq_1600_Guide_Worldmap,
    Seq_1700_Event_Battle, Seq_1800_Story_Worldmap, Seq_1900_Guide_Worldmap, Seq_2000_Dialog_BaseCamp, Seq_2100_Guide_BaseCamp,
    Seq_2200_Howto_BaseCcamp, Seq_2300_Guide_BaseCamp, Seq_2400_Guide_BaseCamp, Seq_2500_Guide_BaseCamp, Seq_2600_Howto_BaseCamp,
    Seq_2700_Guide_BaseCamp, Seq_2800_Dialog_BaseCamp, Seq_2900_Guide_BaseCamp, Seq_3000_Guide_BaseCamp,
    Seq_3100_Dialog_BaseCamp, Seq_3200_Guide_BaseCamp, Seq_3300_Dialog_BaseCamp, Seq_3400_Guide_BaseCamp,
    Seq_3500_Guide_CustomTeam, Seq_3600_Guide_CustomTeam, Seq_3610_Dialog_BaseCamp, Seq_3620_Guide_BaseCamp,
    Seq_3630_Guide_BaseCamp, Seq_3640_Dialog_BaseCamp, Seq_3645_Guide_BaseCamp, Seq_3650_Guide_BaseCamp,
    Seq_3660_Dialog_BaseCamp, Seq_3700_Guide_BaseCamp, Seq_3800_Howto_Worldmap, Seq_3900_Guide_Worldmap, Seq_4000_Guide_Worldmap,
    Seq_4100_Event_Battle, Seq_4200_Story_Worldmap, Seq_4300_Guide_Worldmap, Seq_4400_Howto_FriendryShop,
    Seq_4500_Guide_FriendryShop, Seq_4600_Dialog_FriendryShop, Seq_4700_Guide_FriendryShop, Seq_4800_Dialog_Worldmap, Finish,
}
