namespace Kelvo.BaseCamp;

using static Kelvo.BaseCamp.CampStaff;
using static Kelvo.UI.CommonUIManager;

/// <summary>
/// The screen in which a pot is filled: its size, the recipe book, the shelf of ingredients and the places of the pot. What is done to
/// ingredients is up to <see cref="IngredientHands"/>. It is made once for each visit to the camp.
/// </summary>
public sealed class BaseCampCookingMenu : Component
{
    private const float AFTER_CLOSING = 0.5f;
    private const float RESET_SECONDS = 0.2f;
    private const float CHANGE_SECONDS = 0.1f;
    private const int KNOWS_RECIPES = 100;

    [Authored] private LeftCookingPotParam m_leftCookingPotParam;
    [Authored] private RightItemButtonParam m_rightItemButtonParam;
    [Authored] private RightItemDescriptionParam m_rightItemDescriptionParam;
    [Authored] private RightRecipeParam m_rightRecipeParam;
    [Authored] private UIAnimator m_exitButton;

    /// <summary>Icons go here while they move, above everything else.</summary>
    [Authored] private Transform m_operationField;
    [Authored] private TutorialParam m_tutorialParam;

    private readonly IngredientPlan m_plan = new();
    private IngredientHands m_hands;
    private int m_currentPotVolume;
    private int m_currentRecipeID;
    private BaseCampCookingPot m_selectCookingPot;

    public TutorialParam tutorialParam => m_tutorialParam;
    public CookRecipeDataSet CookRecipeDataSet => camp.CookRecipeDataSet;
    public CookRarityDataSet CookRarityDataSet => camp.CookRarityDataSet;
    public CookVolumeDataSet CookVolumeDataSet => camp.CookVolumeDataSet;
    public bool IsMaxVolume => m_currentPotVolume >= CookVolumeDataSet.GetDataCount() - 1;
    public bool IsMaxRecipe => m_currentRecipeID >= CookRecipeDataSet.GetDataCount() - 1;
    public bool IsMinRecipe => m_currentRecipeID < 1;

    /// <summary>The places of the pot that is being filled.</summary>
    public IReadOnlyList<BaseCampPotItem> LeftPotItems => pot.basePot[m_currentPotVolume].basePotItemParams;

    /// <summary>So many of an ingredient go into each place.</summary>
    internal int useItemCount { get; private set; }

    internal IReadOnlyList<BaseCampPotItem> shelf => m_rightItemButtonParam.itemButtons;
    internal IngredientPlan plan => m_plan;

    private LeftCookingPotParam pot => m_leftCookingPotParam;
    private IEnumerable<BaseCampPotItem> slots => pot.basePot.SelectMany(static one => one.basePotItemParams);
    private UIAnimator startButton => pot.cookingButtonParam.button;
    private UIAnimator[] panels => [pot.window, pot.backGround, m_rightItemButtonParam.window, m_rightItemDescriptionParam.window, m_rightRecipeParam.window, m_exitButton];

    // ---- Once

    public static async Flow<BaseCampCookingMenu> Create()
    {
        var menu = SceneObject.Copy(new Asset<Template>("prefabs_basecamp/Canvas_cook").Load()).Get<BaseCampCookingMenu>();
        await menu.Initialize();
        return menu;
    }

    public async Flow Initialize()
    {
        m_hands = new(this);
        await InitializeUIAnimator();
        await SetupUIAnimator();
    }

    private async Flow InitializeUIAnimator()
    {
        foreach (var panel in panels)
            panel.Initialize(panel == m_exitButton ? ButtonStates.coming : ButtonStates.campMenu, buttonType: panel == m_exitButton ? UIAnimator.ButtonType.Cancel : UIAnimator.ButtonType.None);
        UIAnimator[] buttons = [pot.changePotButton, startButton, pot.resetButton, pot.autoSetButton, m_rightRecipeParam.leftArrowButton, m_rightRecipeParam.rightArrowButton];
        foreach (var button in buttons)
            button.Initialize(ButtonStates.general);
        m_exitButton.SetSoundEventID(EventID.Play_SE_SYS_MENU_BACK);
        pot.resetButton.SetSoundEventID(EventID.Play_SE_BASE_COOK_FOOD_BACK);
        foreach (var slot in slots)
            slot.Initialize(m_operationField, isRightItem: false);
        foreach (var item in shelf)
            item.Initialize(m_operationField, isRightItem: true);
        await Step.nextFrame;
        foreach (var element in panels.Concat(buttons).Concat(shelf.Select(static item => item.Icon)))
            ui.Regist(CampLayer.Cooking, element);
    }

    private async Flow SetupUIAnimator()
    {
        await Step.nextFrame;
        Wire(pot.changePotButton, () => ChangePotVolume(isSetDefault: false));
        Wire(startButton, TryStart);
        Wire(pot.resetButton, () => ResetCookingItem(RESET_SECONDS));
        Wire(pot.autoSetButton, AutoSetCookingItem);
        Wire(m_rightRecipeParam.leftArrowButton, () => ChangeRecipe(isNext: false));
        Wire(m_rightRecipeParam.rightArrowButton, () => ChangeRecipe(isNext: true));
        Wire(m_exitButton, () => PlayInCookingUI(isIn: false));
        ui.uiAnimatorManager.BeginAt((int)CampLayer.Cooking, m_rightItemButtonParam.window);
        foreach (var item in slots.Concat(shelf))
            m_hands.Watch(item);

        void Wire(UIAnimator button, Func<Flow> operation)
        {
            button.RegistButtonAnimation();
            button.OnSubmit.Subscribe(_ => Run(operation())).AddTo(this);
        }
    }

    // ---- Coming and going

    public void Setup(BaseCampCookingPot selectPot) => m_selectCookingPot = selectPot;

    /// <summary>Opens the menu, or leaves it unless the player wants to stay.</summary>
    public Flow PlayInCookingUI(bool isIn) => isIn ? Open() : Leave();

    /// <summary>From the opening until the camp is free again.</summary>
    private Hold? m_open;

    private async Flow Open()
    {
        m_open = Controls.Cover(this, ui.uiAnimatorManager, (int)CampLayer.Cooking);
        using var hold = Controls.Hold(this);
        hud.SetSceneTitle(SceneTitleType.Cooking);
        pots.ChangeColliderEnabled(true);
        goods.ChangeColliderEnabled(false);
        var step = TutorialProgress.GetNow();
        if (step is TutorialSeq.Seq_2100_Guide_BaseCamp or TutorialSeq.Seq_2700_Guide_BaseCamp or TutorialSeq.Seq_3000_Guide_BaseCamp or TutorialSeq.Seq_3620_Guide_BaseCamp)
            ui.SetActiveGuideMarker(false);

        var press = m_selectCookingPot.Run(m_selectCookingPot.ChangeState(BaseCampCookingPot.StateType.Press, isSetup: true));
        m_currentPotVolume = m_currentRecipeID = 0;
        m_plan.Clear();
        Run(SetupAll());
        goods.Run(goods.PlayGoodsMenuButton(false));
        await hud.MakeRoom();

        EventID.Play_SE_BASE_COOK_MENU.Post();
        foreach (var panel in panels)
        {
            panel.sceneObject.SetActive(true);
            panel.PlayInAnimation();
        }
        await Step.UntilNextFrame(() => Array.TrueForAll(panels, static panel => panel.IsFinish(UIAnimation.In)));

        if (step is TutorialSeq.Seq_2100_Guide_BaseCamp or TutorialSeq.Seq_3620_Guide_BaseCamp)
        {
            TutorialProgress.Progress();
            ui.Run(ui.StartTutorial());
        }
        if (camp.FlagWork.GetWork(camp.MiscData.baseCampHowTo.RecipeWork) >= KNOWS_RECIPES)
            await ui.ShowTutorialHowtoDialog(HowToType.CookRecipe);
        await Step.For(press);
        SetStartCook(false);
    }

    private async Flow Leave()
    {
        using var hold = Controls.Hold(this);
        var stays = false;
        if (!m_plan.isEmpty)
            await ui.ShowTwoButtonDialog(texts.FinishCookingCheckText, texts.YesText, texts.NoText, null, () => stays = true, isCancelTapBackground: true);
        if (stays)
            return;
        await CloseCookingUI();
        using var rest = Controls.Hold(this, isLong: true);
        m_open?.Dispose();
        await Step.Seconds(AFTER_CLOSING);
    }

    public async Flow CloseCookingUI()
    {
        await Step.Until(() => m_exitButton.IsFinish(UIAnimation.Release));
        m_selectCookingPot.Run(m_selectCookingPot.ChangeState(BaseCampCookingPot.StateType.Blank, isSetup: true));
        await PlayOut(panels);
        goods.Run(goods.PlayGoodsMenuButton(true));
        hud.SetupAllCommonUI(CommonUIManager.AnimationType.In);
        hud.SetSceneTitle(SceneTitleType.BaseCamp);
    }

    private static async Flow PlayOut(params UIAnimator[] leaving)
    {
        foreach (var panel in leaving)
            panel.PlayOutAnimation();
        await Step.UntilNextFrame(() => Array.TrueForAll(leaving, static panel => panel.IsFinish(UIAnimation.Out)));
    }

    // ---- Panels

    private async Flow SetupAll()
    {
        await SetupPotUI();
        await SetupItemButtonUI();
        await SetupItemDescUI(Ingredient.Invalid);
        await SetupRecipeUI();
    }

    /// <summary>The pot and the shelf as the plan has them.</summary>
    internal async Flow Redraw()
    {
        await SetupPotUI();
        await SetupItemButtonUI();
    }

    public async Flow SetupPotUI()
    {
        await Step.nextFrame;
        useItemCount = CookVolumeDataSet.GetVolume(m_currentPotVolume).itemNum;
        var next = IsMaxVolume ? 0 : m_currentPotVolume + 1;
        pot.changePotImage.sprite = resources.LoadAssetBundle<Sprite>("textures_common", CookVolumeDataSet.GetVolume(next).uiPath);
        for (var volume = 0; volume < pot.basePot.Length; volume++)
        {
            var isCurrent = volume == m_currentPotVolume;
            pot.basePot[volume].basePotObj.SetActive(isCurrent);
            foreach (var slot in pot.basePot[volume].basePotItemParams)
                slot.Setup(m_plan.Get(slot.Index), useItemCount, useItemCount, isSetPossible: true);
            pot.potCoverFix[volume].SetActive(isCurrent);
            var cover = pot.potCover[volume];
            cover.potCoverObj.SetActive(isCurrent);
            cover.potCoverTitleText.text = texts.PotTitleText;
            cover.potCoverItemCount.text = Words.Cook_Times.With(useItemCount, 4);
        }
        pot.cookingButtonParam.titleText.text = texts.StartCookingText;
        pot.cookingButtonParam.shadowText?.text = texts.StartCookingText;
        pot.autoSetText.text = texts.AutoSetButton;
    }

    public async Flow SetupItemButtonUI()
    {
        await Step.nextFrame;
        foreach (var item in shelf)
            item.Setup(item.ItemType, useItemCount, m_plan.CountLeft(item.ItemType, camp.ItemStorage.GetNum(item.ItemType), useItemCount), isSetPossible: true);
        startButton.Get<ButtonLook>().isOff = !m_plan.IsFull(LeftPotItems.Count);
        Describe(described);
    }

    /// <summary>What was touched last; Invalid for a free place.</summary>
    internal Ingredient described { get; private set; }

    public async Flow SetupItemDescUI(Ingredient itemType)
    {
        await Step.nextFrame;
        Describe(itemType);
    }

    /// <summary>Tells of an ingredient, or what to do next.</summary>
    private void Describe(Ingredient itemType)
    {
        described = itemType;
        foreach (var item in shelf)
            item.ShowRing(item.ItemType == itemType && item.IconController.isPossibleDrag);
        var isItem = itemType != Ingredient.Invalid;
        m_rightItemDescriptionParam.titleText.text = isItem ? DataPath.ITEM_NAME.At((int)itemType).text : texts.CookingInfoTitleText;
        m_rightItemDescriptionParam.descText.text = isItem ? DataPath.ITEM_DESC.At((int)itemType).text
            : m_plan.IsFull(LeftPotItems.Count) ? Words.Cook_Ready.text : texts.CookingInfoDescText;
    }

    /// <summary>A page of the recipe book. It is there to browse: what a pot becomes is decided when it goes on the fire.</summary>
    public async Flow SetupRecipeUI()
    {
        await Step.nextFrame;
        var cell = m_rightRecipeParam.baseRecipeCell;
        var isKnown = camp.SaveData.cook.IsOpenRecipe(m_currentRecipeID);
        cell.obj.SetActive(isKnown);
        cell.noOpenRecipeObj.SetActive(!isKnown);
        cell.recipeNoText.text = cell.noOpenRrecipeNoText.text = Words.MiscSystem_GlimNum.With(m_currentRecipeID + 1, 3);
        cell.recipeIcon.sprite = LoadRecipeIcon(m_currentRecipeID);
        if (!isKnown)
            return;
        cell.recipeTitleText.text = DataPath.COOK_RECIPE_NAME.At(m_currentRecipeID).text;
        cell.itenTitleText.text = texts.RecipeItemTitleText;
        cell.itenDescText.text = DataPath.COOK_RECIPE_DESC.At(m_currentRecipeID).text;
        cell.glimbleTitleText.text = texts.RecipeGlimTitleText;
        cell.glimbleDescText.text = DataPath.COOK_RECIPE_GLIM.At(m_currentRecipeID).text;
    }

    internal static Sprite? LoadRecipeIcon(int recipe) =>
        resources.LoadAssetBundle<Sprite>("textures_cookrecipe", camp.CookRecipeDataSet.GetRecipe(recipe).iconPath);

    // ---- Pot and book

    /// <summary>The next larger pot that the player has; after the last one the smallest again.</summary>
    public async Flow ChangePotVolume(bool isSetDefault)
    {
        var volume = isSetDefault || IsMaxVolume ? 0 : m_currentPotVolume + 1;
        if (volume != 0 && !camp.SaveData.cook.IsOpenVolume(volume))
        {
            await ShowPotVolumeHintDialog();
            return;
        }
        if (volume != m_currentPotVolume)
            await ResetCookingItem(CHANGE_SECONDS);
        m_currentPotVolume = volume;
        await Redraw();
        PlaySpecialIn(pot.window);
    }

    public async Flow ShowPotVolumeHintDialog()
    {
        await ui.ShowOneButtonDialog(texts.NotOpenVolume, texts.CloseText, null, isCancelTapBackground: true);
        await ChangePotVolume(isSetDefault: true);
    }

    public async Flow ChangeRecipe(bool isNext)
    {
        EventID.Play_SE_SYS_CHANGE.Post();
        m_currentRecipeID = isNext ? IsMaxRecipe ? 0 : m_currentRecipeID + 1
            : IsMinRecipe ? CookRecipeDataSet.GetDataCount() - 1 : m_currentRecipeID - 1;
        await SetupRecipeUI();
        PlaySpecialIn(m_rightRecipeParam.window);
    }

    private static void PlaySpecialIn(UIAnimator window)
    {
        window.SetTime(UIAnimation.SpecialIn, 0);
        window.PlaySpecialInAnimation();
    }

    // ---- Ingredients

    public Flow ResetCookingItem(float time) => m_hands.ResetCookingItem(time);
    public Flow AutoSetCookingItem() => m_hands.AutoSetCookingItem();
    public void SetPossibleDragItem(bool isActive) => m_hands.SetPossibleDragItem(isActive);

    /// <summary>While the dish is being decided on, no icon answers.</summary>
    public void SetStartCook(bool isActive)
    {
        foreach (var item in shelf.Concat(slots)) // of all pots: the next one to be filled may be another
            item.IconController.SetStartCook(isActive);
    }

    // ---- Cooking

    /// <summary>Whether every place is filled; if not, says so.</summary>
    public bool TryStartCooking()
    {
        if (m_plan.IsFull(LeftPotItems.Count))
            return true;
        Run(ui.ShowOneButtonDialog(texts.NoneItemStartText, texts.CloseText, null, isCancelTapBackground: true));
        return false;
    }

    private async Flow TryStart()
    {
        if (!TryStartCooking())
            return;
        SetStartCook(true);
        if (TutorialProgress.GetNow() is TutorialSeq.Seq_2400_Guide_BaseCamp or TutorialSeq.Seq_3645_Guide_BaseCamp)
        {
            TutorialProgress.Progress();
            ui.Run(ui.StartTutorial());
        }
        await ui.ShowTwoButtonDialog(texts.StartCookingCheckText, texts.YesText, texts.NoText, () => Run(StartCooking()), () => SetStartCook(false), isCancelTapBackground: false,
            leadsToNo: TutorialProgress.IsFinished()); // the lessons bring the ingredients
    }

    public async Flow StartCooking()
    {
        if (!TutorialProgress.IsFinished())
            ui.SetActiveGuideMarker(false);
        using var hold = Controls.Hold(this);
        await PlayOut([.. panels.Where(panel => panel != pot.window)]);
        await hud.SetupAllCommonUICoroutine(CommonUIManager.AnimationType.Out);
        hud.SetSceneTitle(SceneTitleType.BaseCamp);
        pot.window.PlaySpecialOutAnimation();
        await Step.UntilNextFrame(() => pot.window.IsFinish());

        await Cook();
        if (TutorialProgress.GetNow() is TutorialSeq.Seq_2500_Guide_BaseCamp or TutorialSeq.Seq_3650_Guide_BaseCamp)
            await TutorialProgress.ProgressAndSaveCoroutine();

        EventID.Play_SE_BASE_COOK_START.Post();
        pot.window.sceneObject.SetActive(false);
        await m_selectCookingPot.ChangeState(BaseCampCookingPot.StateType.SetPot, isSetup: true);
        await hud.SetupAllCommonUICoroutine(CommonUIManager.AnimationType.In);
        m_open?.Dispose();
        if (TutorialProgress.GetNow() is TutorialSeq.Seq_2600_Howto_BaseCamp or TutorialSeq.Seq_3660_Dialog_BaseCamp)
            ui.Run(ui.StartTutorial());
    }

    /// <summary>Turns the plan into a dish. Only here do ingredients leave the storage.</summary>
    private async Flow Cook()
    {
        var (calculator, dish) = (new CookCalculator(), new CookCalculator.Result());
        calculator.Initialize(camp.ItemDataSet, CookRecipeDataSet, CookRarityDataSet, CookVolumeDataSet);
        calculator.Cook(camp.SaveData.cook, camp.ItemStorage, m_currentPotVolume, m_plan.ingredients, dish);
        m_selectCookingPot.dish.Format();
        // Noted in one go with the ingredients, so that no save can hold the one without the other.
        m_selectCookingPot.dish.ChangeState(Save.SaveCookingPot.CookingPotState.Cooking);
        await m_selectCookingPot.SetVisitData(dish.recipeID, dish.rarityID, m_currentPotVolume, dish.Time);
        await m_selectCookingPot.ChangeState(BaseCampCookingPot.StateType.Cooking, isSetup: false);
    }

    // ---- Lessons

    /// <summary>Has the button for the best set, or those that lead away, keep quiet until their step.</summary>
    public void InitializeTutorial(UIAnimator.ButtonInterrupt.UseData useData, bool isSeqFinish)
    {
        UIAnimator[] buttons = isSeqFinish ? [m_exitButton, pot.changePotButton, pot.resetButton] : [pot.autoSetButton];
        foreach (var button in buttons)
            button.SetupButtonInterrupt(useData);
    }

    public void ChangeTutorialSetItemSeq(bool isNext) => m_hands.lesson.ChangeTutorialSetItemSeq(isNext);
}
