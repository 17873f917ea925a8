namespace Kelvo.BaseCamp;

using Engine;
using Kelvo.Battle.Skill;
using Kelvo.Glimble;
using Kelvo.Message;

/// <summary>The texts of the camp. Those that never change are read once, when the scene starts.</summary>
public sealed class BaseCampMessageManager : SingletonMonoBehaviourBase<BaseCampMessageManager>
{
    private static MessageManager messages => MessageManager.instance;

    public string CloseText { get; private set; } = "";
    public string YesText { get; private set; } = "";
    public string NoText { get; private set; } = "";
    public string OverMemberText { get; private set; } = "";
    public string GoodsTitleText { get; private set; } = "";
    public string NotOpenCookingText { get; private set; } = "";
    public string TutorialSetStone { get; private set; } = "";
    public string TutorialCongratulations { get; private set; } = "";
    public string TutorialAddTeam { get; private set; } = "";
    public string OverStorageText { get; private set; } = "";
    public string GoodsMenuButtonText { get; private set; } = "";
    public string NewStorageText { get; private set; } = "";
    public string TutorialLetsCooking { get; private set; } = "";
    public string TutorialShortCutCooking { get; private set; } = "";
    public string AchievedRavok_Single { get; private set; } = "";
    public string AchievedRavok_Multiple { get; private set; } = "";
    public string EmptyCookingPot { get; private set; } = "";
    public string AutoSet { get; private set; } = "";
    public string RepeatCooking { get; private set; } = "";
    public string TrainingOrAddStorage { get; private set; } = "";
    public string Training { get; private set; } = "";
    public string AddStorage { get; private set; } = "";
    public string PotTitleText { get; private set; } = "";
    public string StartCookingText { get; private set; } = "";
    public string RecipeItemTitleText { get; private set; } = "";
    public string RecipeGlimTitleText { get; private set; } = "";
    public string CookingInfoTitleText { get; private set; } = "";
    public string StartCookingCheckText { get; private set; } = "";
    public string CookingInfoDescText { get; private set; } = "";
    public string NoneItemStartText { get; private set; } = "";
    public string FinishCookingCheckText { get; private set; } = "";
    public string NotOpenVolume { get; private set; } = "";
    public string NewRecipeTitle { get; private set; } = "";
    public string AutoSetButton { get; private set; } = "";
    public string FinishCookOkButton { get; private set; } = "";
    public string GiftTicketEmpty { get; private set; } = "";
    public string Empty => "";

    public void Initialize()
    {
        foreach (var file in new[] { DataPath.COMMON_DIALOG, DataPath.BASECAMP, DataPath.COOK, DataPath.FRIENDLY_SHOP })
            messages.PreLoad(file);

        CloseText = Common(Label.MsgCommonDialog_CommonDialog_003);
        YesText = Common(Label.MsgCommonDialog_CommonDialog_004);
        NoText = Common(Label.MsgCommonDialog_CommonDialog_005);

        OverMemberText = Camp(Label.MsgBasecamp_BaseCamp_005);
        GoodsTitleText = Camp(Label.MsgBasecamp_BaseCamp_022);
        NotOpenCookingText = Camp(Label.MsgBasecamp_BaseCamp_024);
        TutorialSetStone = Camp(Label.MsgBasecamp_BaseCamp_025);
        TutorialCongratulations = Camp(Label.MsgBasecamp_BaseCamp_030);
        TutorialAddTeam = Camp(Label.MsgBasecamp_BaseCamp_031);
        OverStorageText = Camp(Label.MsgBasecamp_BaseCamp_040);
        GoodsMenuButtonText = Camp(Label.MsgBasecamp_BaseCamp_043);
        NewStorageText = Camp(Label.MsgBasecamp_BaseCamp_044);
        TutorialLetsCooking = Camp(Label.MsgBasecamp_BaseCamp_045);
        TutorialShortCutCooking = Camp(Label.MsgBasecamp_BaseCamp_047);
        AchievedRavok_Single = Camp(Label.MsgBasecamp_BaseCamp_053);
        AchievedRavok_Multiple = Camp(Label.MsgBasecamp_BaseCamp_058);
        EmptyCookingPot = Camp(Label.MsgBasecamp_BaseCamp_055);
        AutoSet = Camp(Label.MsgBasecamp_BaseCamp_056);
        RepeatCooking = Camp(Label.MsgBasecamp_BaseCamp_057);
        TrainingOrAddStorage = Camp(Label.MsgBasecamp_BaseCamp_054);
        Training = Camp(Label.MsgBasecamp_BaseCamp_054_1);
        AddStorage = Camp(Label.MsgBasecamp_BaseCamp_054_2);

        PotTitleText = Cook(Label.MsgCook_Cook_001);
        StartCookingText = Cook(Label.MsgCook_Cook_002);
        RecipeItemTitleText = Cook(Label.MsgCook_Cook_006);
        RecipeGlimTitleText = Cook(Label.MsgCook_Cook_007);
        CookingInfoTitleText = Cook(Label.MsgCook_Cook_008);
        StartCookingCheckText = Cook(Label.MsgCook_Cook_009);
        CookingInfoDescText = Cook(Label.MsgCook_Cook_010);
        NoneItemStartText = Cook(Label.MsgCook_Cook_011);
        FinishCookingCheckText = Cook(Label.MsgCook_Cook_013);
        NotOpenVolume = Cook(Label.MsgCook_Cook_014);
        NewRecipeTitle = Cook(Label.MsgCook_Cook_016);
        AutoSetButton = Cook(Label.MsgCook_Cook_017);
        FinishCookOkButton = Cook(Label.MsgCook_Cook_023);

        GiftTicketEmpty = GetMessage(DataPath.FRIENDLY_SHOP, Label.MsgFriendlyShop_FS_GiftTicketEmpty);
    }

    public string GetMessage(DataPath dataPath, Label label) => messages.GetMessage(dataPath, label);

    public void RegisterNumber(int buf_id, int number, uint keta,
        NumberDispType dispType = NumberDispType.NUM_DISP_LEFT, NumberCodeType codeType = NumberCodeType.NUM_CODE_HANKAKU) =>
        messages.RegisterNumber(buf_id, number, keta, dispType, codeType);

    public void RegisterNickName(int buf_id, Parameter parameter) => messages.RegisterNickName(buf_id, parameter);

    /// <summary>A text that says a number.</summary>
    public string GetNumber(int number, uint keta, DataPath dataPath, Label label)
    {
        RegisterNumber(0, number, keta);
        return GetMessage(dataPath, label);
    }

    public string GetSkillName(SkillID skillID) => SkillUtility.GetSkillName(skillID);
    public string GetSkillInfo(SkillID skillID) => SkillUtility.GetSkillInfo(skillID);
    public string GetTypeName(GlimbleDataManager glimbleDataManager, Kelvo.Glimble.Type type) => glimbleDataManager.GetTypeName(type);

    private string Common(Label label) => GetMessage(DataPath.COMMON_DIALOG, label);
    private string Camp(Label label) => GetMessage(DataPath.BASECAMP, label);
    private string Cook(Label label) => GetMessage(DataPath.COOK, label);
}
