namespace Kelvo.BaseCamp;

/// <summary>The texts of the camp, by what they are for.</summary>
public sealed class BaseCampMessageManager : SingletonMonoBehaviourBase<BaseCampMessageManager>
{
    public string CloseText => Words.CommonDialog_003.text;
    public string YesText => Words.CommonDialog_004.text;
    public string NoText => Words.CommonDialog_005.text;
    public string OverMemberText => Words.Basecamp_005.text;
    public string GoodsTitleText => Words.Basecamp_022.text;
    public string NotOpenCookingText => Words.Basecamp_024.text;
    public string TutorialSetStone => Words.Basecamp_025.text;
    public string TutorialCongratulations => Words.Basecamp_030.text;
    public string TutorialAddTeam => Words.Basecamp_031.text;
    public string OverStorageText => Words.Basecamp_040.text;
    public string GoodsMenuButtonText => Words.Basecamp_043.text;
    public string NewStorageText => Words.Basecamp_044.text;
    public string TutorialLetsCooking => Words.Basecamp_045.text;
    public string TutorialShortCutCooking => Words.Basecamp_047.text;
    public string AchievedRavok_Single => Words.Basecamp_053.text;
    public string AchievedRavok_Multiple => Words.Basecamp_058.text;
    public string EmptyCookingPot => Words.Basecamp_055.text;
    public string AutoSet => Words.Basecamp_056.text;
    public string RepeatCooking => Words.Basecamp_057.text;
    public string TrainingOrAddStorage => Words.Basecamp_054.text;
    public string Training => Words.Basecamp_054_1.text;
    public string AddStorage => Words.Basecamp_054_2.text;
    public string PotTitleText => Words.Cook_001.text;
    public string StartCookingText => Words.Cook_002.text;
    public string RecipeItemTitleText => Words.Cook_006.text;
    public string RecipeGlimTitleText => Words.Cook_007.text;
    public string CookingInfoTitleText => Words.Cook_008.text;
    public string StartCookingCheckText => Words.Cook_009.text;
    public string CookingInfoDescText => Words.Cook_010.text;
    public string NoneItemStartText => Words.Cook_011.text;
    public string FinishCookingCheckText => Words.Cook_013.text;
    public string NotOpenVolume => Words.Cook_014.text;
    public string NewRecipeTitle => Words.Cook_016.text;
    public string AutoSetButton => Words.Cook_017.text;
    public string FinishCookOkButton => Words.Cook_023.text;
    public string GiftTicketEmpty => Words.FriendlyShop_FS_GiftTicketEmpty.text;
    public string Empty => "";

    public void Initialize()
    {
        foreach (var file in new[] { DataPath.COMMON_DIALOG, DataPath.BASECAMP, DataPath.COOK, DataPath.FRIENDLY_SHOP })
            messages.PreLoad(file);
    }

    public string GetMessage(DataPath dataPath, Label label) => messages.GetMessage(dataPath, label);

    public void RegisterNumber(int buf_id, int number, uint keta,
        NumberDispType dispType = NumberDispType.NUM_DISP_LEFT, NumberCodeType codeType = NumberCodeType.NUM_CODE_HANKAKU) =>
        messages.RegisterNumber(buf_id, number, keta, dispType, codeType);

    public void RegisterNickName(int buf_id, Parameter parameter) => messages.RegisterNickName(buf_id, parameter);

    public string GetSkillName(SkillID skillID) => SkillUtility.GetSkillName(skillID);
    public string GetSkillInfo(SkillID skillID) => SkillUtility.GetSkillInfo(skillID);
    public string GetTypeName(GlimbleDataManager glimbleDataManager, Element type) => glimbleDataManager.GetTypeName(type);
}
