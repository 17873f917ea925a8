namespace Kelvo.BaseCamp;

using static Kelvo.BaseCamp.CampStaff;

/// <summary>Presents the dish when the lid comes off.</summary>
public sealed class BaseCampCookingFinishManager : Component
{
    public enum UILayer { Default, Max }

    public sealed class FinishCookingParam
    {
        public required UIAnimator window;
        public required UIAnimator button;
        public required Text buttonText;
        public Text? buttonShadowText;
        public required Text recipeNameText;
        public required Text recipeRarityText;
        public required Text recipeVolumeText;
        public required Text itemTitleText;
        public required Text itemDescText;
        public required Text glimbleTitleText;
        public required Text glimbleDescText;
        public required SceneObject newRecipeObj;
        public required Text newRecipeText;
        public Image? recipeIcon;
    }

    [Authored] private FinishCookingParam m_finishCookingParam;

    private readonly UIAnimatorManager m_uiAnimatorManager = new((int)UILayer.Max);
    private Hold? m_open;
    private bool m_isExit;

    /// <summary>Shows the dish until the player has seen it; then its guests arrive.</summary>
    public static async Flow ShowFinishCookingUI(BaseCampCookingPot baseCampCookingPot, bool isNewRecipe)
    {
        var manager = await Create();
        await manager.ShowFinishCookingUICore(baseCampCookingPot, isNewRecipe);
        await Step.Until(() => manager.m_isExit);
        var window = manager.m_finishCookingParam.window;
        window.PlayOutAnimation();
        await Step.UntilNextFrame(() => window.IsFinish());
        await kitchen.PlayVisitStateLatter(baseCampCookingPot);
        Destroy(manager.sceneObject);
    }

    private static async Flow<BaseCampCookingFinishManager> Create()
    {
        var template = new Asset<Template>("prefabs_basecamp/Canvas_cook_fix");
        await template.Prepare();
        var manager = SceneObject.Copy(template.Load()).Get<BaseCampCookingFinishManager>();
        manager.InitializeUIAnimator();
        return manager;
    }

    private void InitializeUIAnimator()
    {
        m_finishCookingParam.window.Initialize(new Dictionary<UIAnimation, int>
        {
            [UIAnimation.In] = Crc32.Of("dish_in"),
            [UIAnimation.Out] = Crc32.Of("dish_out"),
        });
        m_uiAnimatorManager.Regist((int)UILayer.Default, m_finishCookingParam.window);
        m_uiAnimatorManager.Add(m_finishCookingParam.button, () =>
        {
            m_open?.Dispose();
            m_isExit = true;
        }, UIAnimator.ButtonType.Decide);
        m_uiAnimatorManager.BeginAt((int)UILayer.Default, m_finishCookingParam.button);
    }

    private async Flow ShowFinishCookingUICore(BaseCampCookingPot baseCampCookingPot, bool isNewRecipe)
    {
        var (shown, dish) = (m_finishCookingParam, baseCampCookingPot.dish);
        shown.recipeNameText.text = DataPath.COOK_RECIPE_NAME.At(dish.recipeID).text;
        ShowLine(shown.recipeRarityText, camp.CookRarityDataSet.GetData(dish.rarityID)?.title);
        ShowLine(shown.recipeVolumeText, camp.CookVolumeDataSet.GetData(dish.rankID)?.title);
        shown.itemTitleText.text = texts.RecipeItemTitleText;
        shown.itemDescText.text = DataPath.COOK_RECIPE_DESC.At(dish.recipeID).text;
        shown.glimbleTitleText.text = texts.RecipeGlimTitleText;
        shown.glimbleDescText.text = DataPath.COOK_RECIPE_GLIM.At(dish.recipeID).text;
        shown.newRecipeObj.SetActive(isNewRecipe);
        shown.newRecipeText.text = texts.NewRecipeTitle;
        shown.buttonText.text = texts.FinishCookOkButton;
        shown.buttonShadowText?.text = texts.FinishCookOkButton;
        shown.recipeIcon?.sprite = BaseCampCookingMenu.LoadRecipeIcon(dish.recipeID);

        shown.window.PlayInAnimation();
        await Step.UntilNextFrame(() => shown.window.IsFinish());
        m_open = Controls.Cover(this, m_uiAnimatorManager, (int)UILayer.Default);
    }

    private static void ShowLine(Text text, Words? words)
    {
        text.transform.parent!.sceneObject.SetActive(words != null);
        text.text = words?.text ?? "";
    }
}
