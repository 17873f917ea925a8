/*
 * Hands the screen its texts by three ways. The properties read a fixed entry of Words on each
 * access, so no text is kept here. Names and values of stones are asked of the shared
 * PotentialDataManager, and numbers and lookups by label go straight on to the message store.
 * Initialize has the message files loaded ahead, and is the only method here that starts any
 * loading.
 */
namespace Kelvo.CustomMonster;

/// <summary>The texts of the stones' screen, by what they are for.</summary>
public sealed class CustomMonsterMessageManager : SingletonMonoBehaviourBase<CustomMonsterMessageManager>
{
    /// <summary>
    /// The entries of Words used below begin with the names of these four files. A text from a
    /// fifth file would not be loaded ahead unless that file is added here.
    /// </summary>
    private static readonly DataPath[] s_files = [DataPath.MISC_SYSTEM, DataPath.COMMON_DIALOG, DataPath.GLIM_STATUS, DataPath.MONSTER_CUSTOM];

    // Buttons
    public string FilterButtonText => Words.MiscSystem_Sort.text;
    public string AutoSetButtonText => Words.MiscSystem_BestSet.text;
    public string RecycleButtonText => Words.MiscSystem_Recycle.text;
    public string EvolveOnButtonText => Words.MonsterCustom_LetItEvolve.text;
    public string EvolveOffButtonText => Words.MonsterCustom_StopEvolving.text;
    public string CloseText => Words.CommonDialog_Ok.text;
    public string YesText => Words.CommonDialog_Yes.text;
    public string NoText => Words.CommonDialog_No.text;

    // The order of the list
    public string SortAtkText => Words.MonsterCustom_SortByAttack.text;
    public string SortHpText => Words.MonsterCustom_SortByHp.text;
    public string SortSkillText => Words.MonsterCustom_SortBySkill.text;
    public string SortGetText => Words.MonsterCustom_SortByNewest.text;
    public string SortPowerText => Words.MonsterCustom_SortByPower.text;

    // What the player is told
    public string SetStoneTitleText => Words.MonsterCustom_StonesToWear.text;
    /// <summary>
    /// Goes together with SetStoneTitleText: CustomMonsterStatusManager shows the two as title and
    /// description when it starts.
    /// </summary>
    public string SetStoneDescText => Words.MonsterCustom_PickAStone.text;
    public string SkillSetStoneText => Words.MonsterCustom_SkillRefusesStone.text;
    public string RecycleDescText => Words.MonsterCustom_RecycleAsk.text;
    public string RecycleCollectionText => Words.MonsterCustom_RecycledInto.text;
    /// <summary>
    /// A whole message, unlike EvolveOffButtonText, which labels the button and reads another
    /// entry.
    /// </summary>
    public string EvolveOffText => Words.MonsterCustom_StaysAsItIs.text;

    // Values, and the page that tells where they come from
    public string HpTitleText => Words.GlimStatus_Hp.text;
    /// <summary>
    /// StoneChangeLabels and StoneDescription read the same entry directly, so a change of the
    /// entry shows there too.
    /// </summary>
    public string AtkTitleText => Words.GlimStatus_Atk.text;
    public string ProfileGlimPowerTitleText => Words.GlimStatus_OnItsOwn.text;
    public string ProfileGlimPowerHpText => Words.GlimStatus_OwnHp.text;
    public string ProfileGlimPowerAtkText => Words.GlimStatus_OwnAttack.text;
    public string ProfileBingoPowerTitleText => Words.GlimStatus_RowBonus.text;
    public string ProfileStonePowerTitleText => Words.GlimStatus_FromItsStones.text;
    public string ProfileStonePowerHpText => Words.GlimStatus_StonesHp.text;
    public string ProfileStonePowerAtkText => Words.GlimStatus_StonesAttack.text;
    public string ProfileStonePowerCriPercentText => Words.GlimStatus_CriticalHits.text;
    public string ProfileStonePowerCriDamegeText => Words.GlimStatus_CriticalDamage.text;
    public string ProfileStonePowerRegeneText => Words.GlimStatus_RecoverySpeed.text;
    public string ProfileStonePowerGainOnHitText => Words.GlimStatus_HpFromDamage.text;
    public string ProfileStonePowerGainOnKillText => Words.GlimStatus_HpPerRival.text;
    public string ProfileStonePowerRevivalTimeText => Words.GlimStatus_NapTime.text;
    public string ProfileStonePowerRevivalRecoverText => Words.GlimStatus_HpAfterNap.text;
    public string ProfileStonePowerDebuffText => Words.GlimStatus_DipResistance.text;
    public string ProfileStonePowerBadStatusText => Words.GlimStatus_AilmentResistance.text;
    public string ProfileStonePowerMoveSpeedText => Words.GlimStatus_Speed.text;
    public string Empty => "";

    private static PotentialDataManager stones => hub.potentialDataManager;

    /// <summary>
    /// PreLoad is called once for each file, in the order of the array, and gives back nothing to
    /// wait for.
    /// </summary>
    public void Initialize() => Array.ForEach(s_files, messages.PreLoad);

    public string GetEvolveOnText(int level) => Words.MonsterCustom_WillEvolve.With(level, 3);

    public string GetStoneName(StoneGraphicType graphicType) => stones.GetStoneName(graphicType);
    /// <summary>
    /// Takes one property, so a stone with several needs a call for each. StoneDescription.NameOf
    /// has a shorter name for the main property of a passive stone; this one does not.
    /// </summary>
    public string GetStoneAbility(ICommand command) => stones.GetPropertyName(command);
    public string GetStoneAbilityValue(ICommand command, bool isPlusMinus) => stones.GetPropertyValueString(command, isPlusMinus);

    public void RegisterNumber(int buf_id, int number, uint keta, NumberDispType dispType, NumberCodeType codeType) =>
        messages.RegisterNumber(buf_id, number, keta, dispType, codeType);

    /// <summary>
    /// The caller may name a file that is not in s_files, which Initialize has not loaded ahead.
    /// </summary>
    public string GetMessage(DataPath dataPath, Label label) => messages.GetMessage(dataPath, label);
}
