namespace Kelvo.CustomMonster;

/// <summary>The texts of the stones' screen, by what they are for.</summary>
public sealed class CustomMonsterMessageManager : SingletonMonoBehaviourBase<CustomMonsterMessageManager>
{
    private static readonly DataPath[] s_files = [DataPath.MISC_SYSTEM, DataPath.COMMON_DIALOG, DataPath.GLIM_STATUS, DataPath.MONSTER_CUSTOM];

    // Buttons
    public string FilterButtonText => Words.MiscSystem_general_button_04.text;
    public string AutoSetButtonText => Words.MiscSystem_general_button_05.text;
    public string RecycleButtonText => Words.MiscSystem_general_button_06.text;
    public string EvolveOnButtonText => Words.MonsterCustom_036.text;
    public string EvolveOffButtonText => Words.MonsterCustom_037.text;
    public string CloseText => Words.CommonDialog_003.text;
    public string YesText => Words.CommonDialog_004.text;
    public string NoText => Words.CommonDialog_005.text;

    // The order of the list
    public string SortAtkText => Words.MonsterCustom_027.text;
    public string SortHpText => Words.MonsterCustom_028.text;
    public string SortSkillText => Words.MonsterCustom_029.text;
    public string SortGetText => Words.MonsterCustom_030.text;
    public string SortPowerText => Words.MonsterCustom_031.text;

    // What the player is told
    public string SetStoneTitleText => Words.MonsterCustom_020.text;
    public string SetStoneDescText => Words.MonsterCustom_021.text;
    public string SkillSetStoneText => Words.MonsterCustom_011.text;
    public string RecycleDescText => Words.MonsterCustom_009.text;
    public string RecycleCollectionText => Words.MonsterCustom_010.text;
    public string EvolveOnText => Words.MonsterCustom_032.text;
    public string EvolveOffText => Words.MonsterCustom_033.text;

    // Values, and the page that tells where they come from
    public string HpTitleText => Words.GlimStatus_Hp.text;
    public string AtkTitleText => Words.GlimStatus_Atk.text;
    public string ProfileGlimPowerTitleText => Words.GlimStatus_GlimParam_Title.text;
    public string ProfileGlimPowerHpText => Words.GlimStatus_GlimParam_000.text;
    public string ProfileGlimPowerAtkText => Words.GlimStatus_GlimParam_001.text;
    public string ProfileBingoPowerTitleText => Words.GlimStatus_BingoBonus_Title.text;
    public string ProfileStonePowerTitleText => Words.GlimStatus_StoneParam_Title.text;
    public string ProfileStonePowerHpText => Words.GlimStatus_StoneParam_000.text;
    public string ProfileStonePowerAtkText => Words.GlimStatus_StoneParam_001.text;
    public string ProfileStonePowerCriPercentText => Words.GlimStatus_StoneParam_002.text;
    public string ProfileStonePowerCriDamegeText => Words.GlimStatus_StoneParam_003.text;
    public string ProfileStonePowerRegeneText => Words.GlimStatus_StoneParam_004.text;
    public string ProfileStonePowerGainOnHitText => Words.GlimStatus_StoneParam_005.text;
    public string ProfileStonePowerGainOnKillText => Words.GlimStatus_StoneParam_006.text;
    public string ProfileStonePowerRevivalTimeText => Words.GlimStatus_StoneParam_007.text;
    public string ProfileStonePowerRevivalRecoverText => Words.GlimStatus_StoneParam_008.text;
    public string ProfileStonePowerDebuffText => Words.GlimStatus_StoneParam_009.text;
    public string ProfileStonePowerBadStatusText => Words.GlimStatus_StoneParam_010.text;
    public string ProfileStonePowerMoveSpeedText => Words.GlimStatus_StoneParam_011.text;
    public string Empty => "";

    private static PotentialDataManager stones => hub.potentialDataManager;

    public void Initialize() => Array.ForEach(s_files, messages.PreLoad);

    public string GetStoneName(StoneGraphicType graphicType) => stones.GetStoneName(graphicType);
    public string GetStoneAbility(ICommand command) => stones.GetPropertyName(command);
    public string GetStoneAbilityValue(ICommand command, bool isPlusMinus) => stones.GetPropertyValueString(command, isPlusMinus);

    public void RegisterNumber(int buf_id, int number, uint keta, NumberDispType dispType, NumberCodeType codeType) =>
        messages.RegisterNumber(buf_id, number, keta, dispType, codeType);

    public string GetMessage(DataPath dataPath, Label label) => messages.GetMessage(dataPath, label);
}
