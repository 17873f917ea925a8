/*
 * Serves one AchievementData row, which creates it on demand and drops it in ClearCache. Load
 * finds the picture and the name by reward type and keeps them; Grant writes the reward into the
 * save and reports whether it fitted. Receive in AchievementData calls Load before Grant, so that
 * a pot is shown as the next closed size before it is opened.
 */
namespace Kelvo.Achievement;

/// <summary>
/// The reward of an achievement: its picture, its name, and what the player gets. A stone is made once, so that the player
/// receives the very one that was shown.
/// </summary>
internal sealed class AchievementReward(AchievementData data)
{
    /// <summary>
    /// Filled by the first call that needs the stone, be it for its icon, its name or the handing
    /// over, and kept as long as this object.
    /// </summary>
    private byte[]? m_stoneData;
    private Sprite? m_sprite;
    private string m_name = "";

    public byte[] GetStone(RewardStore store) => m_stoneData ??= store.stones.CreateSkillStone(data.rewardID);

    public async Flow<AchievementData.Result> Load(RewardStore store)
    {
        // A reward type without a picture gives null here, which the pattern does not match, so
        // nothing is loaded.
        if (m_sprite == null && FindPicture(store) is var (bundle, picture))
            m_sprite = await resources.LoadAssetBundleAsyncCoroutine<Sprite>(bundle, picture);
        if (m_name == "")
            m_name = FindName(store);

        // Built before the kept picture is cleared, so the caller still gets it.
        var result = new AchievementData.Result { sprite = m_sprite, name = m_name };
        if (data.rewardType == AwardGift.CookRate)
            m_sprite = null; // the next one opens a larger pot
        return result;
    }

    /// <summary>Hands the reward over. Anything but success leaves everything as it was.</summary>
    public SavedMisc.ResultFsGiftTicket Grant(RewardStore store)
    {
        switch (data.rewardType)
        {
            case AwardGift.Giftcard:
                return store.save.misc.UpdateFsGiftTicket(data.GetReward());
            // The guard itself stores the stone. A negative answer means that it was not added;
            // otherwise no case applies and the switch is left towards Success.
            case AwardGift.SkillStone when store.save.potentialStorage.AddData(GetStone(store)) < 0:
                return SavedMisc.ResultFsGiftTicket.Over;
            case AwardGift.Item:
                store.save.itemStorage.UpdateNum((Ingredient)data.rewardID, (short)data.GetReward());
                break;
            case AwardGift.Battery:
                store.save.misc.UpdateBattery(data.GetReward());
                break;
            case AwardGift.CookRate:
                store.save.cook.OpenVolume(store.pots);
                break;
        }
        // Receive raises the level only on this value.
        return SavedMisc.ResultFsGiftTicket.Success;
    }

    private (string bundle, string picture)? FindPicture(RewardStore store) => data.rewardType switch
    {
        AwardGift.Giftcard => ("textures_common", "giftcard"),
        AwardGift.SkillStone => ("textures_stone", GetStoneIconPath(store)),
        AwardGift.Item => ("textures_common", store.items.GetIconResourcePath((Ingredient)data.rewardID)),
        AwardGift.Battery => ("textures_common", "battery_1"),
        AwardGift.CookRate => ("textures_common", store.pots.GetVolume(store.save.cook.GetNextOpenVolumeDataIndex(store.pots)).uiPath),
        _ => null,
    };

    private string GetStoneIconPath(RewardStore store)
    {
        var header = ReadStone(store);
        return store.stones.stoneGraphicDataSet.GetIconName(header.graphicType, header.rank, header.rarity);
    }

    private string FindName(RewardStore store) => data.rewardType switch
    {
        AwardGift.Giftcard => Words.CountKeyTitle_GiftTickets.text,
        AwardGift.SkillStone => store.stones.GetStoneName(ReadStone(store).graphicType),
        AwardGift.Item => DataPath.ITEM_NAME.At(data.rewardID).text,
        AwardGift.Battery => Words.CountSystem_BatteryCharge.text,
        AwardGift.CookRate => Words.CountSystem_LargerPot.text,
        _ => "",
    };

    /// <summary>
    /// Reads the header out of the stone's bytes; the graphic type, rank and rarity in it decide
    /// icon and name.
    /// </summary>
    private CommandHeader ReadStone(RewardStore store) =>
        CreatePotentialExecutor.CreatePotentialCommandsExecutor(GetStone(store)).GetHeader();
}
