namespace Kelvo.BaseCamp;

/// <summary>The texts of the camp, by what they are for.</summary>
public sealed class BaseCampMessageManager : SingletonMonoBehaviourBase<BaseCampMessageManager>
{
    public string CloseText => Words.CommonDialog_Ok.text;
    public string YesText => Words.CommonDialog_Yes.text;
    public string NoText => Words.CommonDialog_No.text;
    public string OverMemberText => Words.Basecamp_TeamIsFull.text;
    public string GoodsTitleText => Words.Basecamp_Goods.text;
    public string NotOpenCookingText => Words.Basecamp_CookLater.text;
    public string TutorialSetStone => Words.Basecamp_TryTheStone.text;
    public string TutorialCongratulations => Words.Basecamp_OneMoreGuest.text;
    public string TutorialAddTeam => Words.Basecamp_TakeAllThree.text;
    public string OverStorageText => Words.Basecamp_NoBedLeft.text;
    public string GoodsMenuButtonText => Words.Basecamp_GoodsButton.text;
    public string NewStorageText => Words.Basecamp_New.text;
    public string TutorialLetsCooking => Words.Basecamp_SomebodyIsHungry.text;
    public string TutorialShortCutCooking => Words.Basecamp_FinishThisOnce.text;
    public string AchievedRavok_Single => Words.Basecamp_CollectReward.text;
    public string AchievedRavok_Multiple => Words.Basecamp_CollectRewards.text;
    public string EmptyCookingPot => Words.Basecamp_PotIsEmpty.text;
    public string AutoSet => Words.Basecamp_UseFillUp.text;
    public string RepeatCooking => Words.Basecamp_CookBeforeLeaving.text;
    public string TrainingOrAddStorage => Words.Basecamp_NoBedLeftAskTraining.text;
    public string Training => Words.Basecamp_ToTraining.text;
    public string AddStorage => Words.Basecamp_ToMoreBeds.text;
    public string PotTitleText => Words.Cook_Pot.text;
    public string StartCookingText => Words.Cook_Start.text;
    public string RecipeItemTitleText => Words.Cook_Ingredients.text;
    public string RecipeGlimTitleText => Words.Cook_WhoComes.text;
    public string CookingInfoTitleText => Words.Cook_WhatWillItBe.text;
    public string StartCookingCheckText => Words.Cook_CookTheseAsk.text;
    public string CookingInfoDescText => Words.Cook_FillThePlaces.text;
    public string NoneItemStartText => Words.Cook_PlacesAreEmpty.text;
    public string FinishCookingCheckText => Words.Cook_LeaveKitchenAsk.text;
    public string NotOpenVolume => Words.Cook_NoPotOfThisSize.text;
    public string NewRecipeTitle => Words.Cook_NewRecipe.text;
    public string AutoSetButton => Words.Cook_FillUp.text;
    public string FinishCookOkButton => Words.Cook_ComeAndEat.text;
    public string GiftTicketEmpty => Words.FriendlyShop_TooFewTickets.text;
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
