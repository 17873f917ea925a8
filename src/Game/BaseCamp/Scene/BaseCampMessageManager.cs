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

        CloseText = Words.CommonDialog_003.text;
        YesText = Words.CommonDialog_004.text;
        NoText = Words.CommonDialog_005.text;

        OverMemberText = Words.Basecamp_005.text;
        GoodsTitleText = Words.Basecamp_022.text;
        NotOpenCookingText = Words.Basecamp_024.text;
        TutorialSetStone = Words.Basecamp_025.text;
        TutorialCongratulations = Words.Basecamp_030.text;
        TutorialAddTeam = Words.Basecamp_031.text;
        OverStorageText = Words.Basecamp_040.text;
        GoodsMenuButtonText = Words.Basecamp_043.text;
        NewStorageText = Words.Basecamp_044.text;
        TutorialLetsCooking = Words.Basecamp_045.text;
        TutorialShortCutCooking = Words.Basecamp_047.text;
        AchievedRavok_Single = Words.Basecamp_053.text;
        AchievedRavok_Multiple = Words.Basecamp_058.text;
        EmptyCookingPot = Words.Basecamp_055.text;
        AutoSet = Words.Basecamp_056.text;
        RepeatCooking = Words.Basecamp_057.text;
        TrainingOrAddStorage = Words.Basecamp_054.text;
        Training = Words.Basecamp_054_1.text;
        AddStorage = Words.Basecamp_054_2.text;

        PotTitleText = Words.Cook_001.text;
        StartCookingText = Words.Cook_002.text;
        RecipeItemTitleText = Words.Cook_006.text;
        RecipeGlimTitleText = Words.Cook_007.text;
        CookingInfoTitleText = Words.Cook_008.text;
        StartCookingCheckText = Words.Cook_009.text;
        CookingInfoDescText = Words.Cook_010.text;
        NoneItemStartText = Words.Cook_011.text;
        FinishCookingCheckText = Words.Cook_013.text;
        NotOpenVolume = Words.Cook_014.text;
        NewRecipeTitle = Words.Cook_016.text;
        AutoSetButton = Words.Cook_017.text;
        FinishCookOkButton = Words.Cook_023.text;

        GiftTicketEmpty = Words.FriendlyShop_FS_GiftTicketEmpty.text;
    }

    public string GetMessage(DataPath dataPath, Label label) => messages.GetMessage(dataPath, label);

    public void RegisterNumber(int buf_id, int number, uint keta,
        NumberDispType dispType = NumberDispType.NUM_DISP_LEFT, NumberCodeType codeType = NumberCodeType.NUM_CODE_HANKAKU) =>
        messages.RegisterNumber(buf_id, number, keta, dispType, codeType);

    public void RegisterNickName(int buf_id, Parameter parameter) => messages.RegisterNickName(buf_id, parameter);

    public string GetSkillName(SkillID skillID) => SkillUtility.GetSkillName(skillID);
    public string GetSkillInfo(SkillID skillID) => SkillUtility.GetSkillInfo(skillID);
    public string GetTypeName(GlimbleDataManager glimbleDataManager, Kelvo.Glimble.Type type) => glimbleDataManager.GetTypeName(type);
}
