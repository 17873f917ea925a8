namespace Kelvo.BaseCamp;

using static Kelvo.BaseCamp.CampStaff;
using static Kelvo.UI.GeneralDialogWindow;

/// <summary>
/// The camp's buttons in layers, the dialogs that all its parts share, and the order in which everything comes up. What the first
/// lessons show here is up to <see cref="CampLessons"/>.
/// </summary>
public sealed class BaseCampUIManager : SingletonMonoBehaviourBase<BaseCampUIManager>
{
    public enum UILayer { Default, GetByeBye, Visit, Goods, Cooking, FinishCooking, Trade, SkillStatus, Max }

    /// <summary>What guide markers point at.</summary>
    public enum GuideFocusType
    {
        CustomMonster, CustomTeam, WorldMap, Stove, CookingItemDrag_Red, CookingItemDrag_Blue, CookingItemDrag_Yellow, CookingItemSet_1,
        CookingItemSet_2, CookingItemSet_3, CookingItemSet_4, CookingItemSet_5, StartCooking, YesButton, GiftTicketYesButton, VisitGlimble, AutoSet,
    }

    [Authored] private Transform m_stoveGuideMarker;

    private readonly UIAnimatorManager m_uiAnimatorManager = new((int)UILayer.Max);

    // The lessons point to these.
    private GeneralDialog m_twoButtonTextGeneralDialog;
    private GeneralDialog m_giftTicketCheckDialog;

    private SkillStatus m_uiSkillStatus;
    private CampLessons? m_lessons;

    public Transform stoveGuideMarker => m_stoveGuideMarker;
    public UIAnimatorManager uiAnimatorManager => m_uiAnimatorManager;

    // ---- Layers

    public void Regist(UILayer uiLayer, UIAnimator uiAnimator) => m_uiAnimatorManager.Regist((int)uiLayer, uiAnimator);
    public void UnRegist(UILayer uiLayer, UIAnimator uiAnimator) => m_uiAnimatorManager.UnRegist((int)uiLayer, uiAnimator);
    public void ActivateWithBroadcast(UILayer uiLayer) => m_uiAnimatorManager.ActivateWithBroadcast((int)uiLayer);
    public void ActivateButtonWithBroadcast(UILayer uiLayer) => m_uiAnimatorManager.ActivateButtonWithBroadcast((int)uiLayer);
    public void DeactivateButton(UILayer uiLayer) => m_uiAnimatorManager.DeactivateButton((int)uiLayer);
    public void DeactivateAll() => m_uiAnimatorManager.DeactivateAll();
    public void DeactivateButtonAll() => m_uiAnimatorManager.DeactivateButtonAll();

    // ---- Once

    public Flow Initialize() => InitializeUIAnimator();

    private async Flow InitializeUIAnimator()
    {
        await Step.nextFrame;
        m_twoButtonTextGeneralDialog = CreateDialog(WindowType.TwoButtonText);
        m_giftTicketCheckDialog = CreateDialog(WindowType.GiftTicketCheck);
        m_twoButtonTextGeneralDialog.ResistUIAnimator((int)UILayer.Cooking, m_uiAnimatorManager);
        m_giftTicketCheckDialog.ResistUIAnimator((int)UILayer.Cooking, m_uiAnimatorManager);

        hud.Setup(CommonUIManager.SceneTitleType.BaseCamp);
        await Step.Until(hud.IsFinishSetup);
        hud.OnStartPrefabMenu.Subscribe(_ => BeginPrefabMenu()).AddTo(this);
        hud.OnEndPrefabMenu.Subscribe(_ => LeavePrefabMenu()).AddTo(this);
        if (TutorialProgress.IsFinished())
            return;

        m_lessons = new(this, m_twoButtonTextGeneralDialog, m_giftTicketCheckDialog);
        await m_lessons.Load();
        await kitchen.CreateMenu(); // the lessons hold its buttons back
        InitializeTutorial();
    }

    // ---- The beginning of the scene

    /// <summary>After the lessons the HUD is there before the player sees the camp; until then it waits for story and lesson.</summary>
    public async Flow ShowBaseCampUI()
    {
        if (TutorialProgress.IsFinished())
        {
            await SetupCookingProgress();
            await SetupChallengeStage();
            await ShowCommonUI();
            await FadeIn();
            await PlayOutTitleLogo();
        }
        else
        {
            await HideCommonUI();
            await SetupCookingProgress();
            await SetupChallengeStage();
            await FadeIn();
            await PlayOutTitleLogo();
            await ShowStory();
            await StartTutorial();
            await ShowCommonUI();
        }
        await PlayChallengeStage();
    }

    public Flow SetupCookingProgress() => hud.SetupCookingProgress();
    public Flow SetupChallengeStage() => hud.SetupChallengeStage();
    public Flow PlayChallengeStage() => hud.PlayChallengeStage();
    public Flow ShowCommonUI() => hud.SetupAllCommonUICoroutine(CommonUIManager.AnimationType.In);
    public Flow HideCommonUI() => hud.SetupAllCommonUICoroutine(CommonUIManager.AnimationType.Out);
    public Flow PlayOutTitleLogo() => hub.titleLogoController.OutEffectAndDestroy();

    public Flow FadeIn() => scenes.FadeIn();

    public async Flow ShowStory()
    {
        if (m_lessons != null)
            await m_lessons.ShowStory();
    }

    // ---- Dialogs

    public async Flow ShowOneButtonDialog(string descText, string buttonText, Action? callback, bool isCancelTapBackground)
    {
        await Dialog.Tell(descText, buttonText, mustAnswer: !isCancelTapBackground);
        callback?.Invoke();
    }

    /// <param name="leadsToNo">As in <see cref="Dialog.Ask(string, string, string, bool, bool)"/>.</param>
    public Flow ShowTwoButtonDialog(string descText, string positiveText, string negativeText, Action? positiveCallback, Action? negativeCallback, bool isCancelTapBackground, bool leadsToNo = false)
    {
        m_twoButtonTextGeneralDialog.leadsToNo = leadsToNo;
        return Ask(m_twoButtonTextGeneralDialog, descText, positiveText, negativeText, positiveCallback, negativeCallback, isCancelTapBackground);
    }

    /// <summary>Asks whether to pay with tickets.</summary>
    public Flow ShowCheckUseTicket(string descText, string positiveText, string negativeText, int ticketCount, Action? positiveCallback, Action? negativeCallback, bool isCancelTapBackground)
    {
        m_giftTicketCheckDialog.leadsToNo = TutorialProgress.IsFinished(); // the lessons pay for it
        m_giftTicketCheckDialog.SetupTicketText($"×{FriendlyShopManager.Tickets(ticketCount)}", Words.CommonDialog_YouHave.text, FriendlyShopManager.Tickets(camp.Misc.fsGiftTicketNum));
        return Ask(m_giftTicketCheckDialog, descText, positiveText, negativeText, positiveCallback, negativeCallback, isCancelTapBackground);
    }

    public void ShowStorageOverDialog(string descText, string positiveText, string negativeText, Action? positiveCallback, Action? negativeCallback, bool isCancelTapBackground) =>
        Run(Answer(
            Dialog.Show(WindowType.StorageOver, dialog => Fill(dialog, descText, positiveText, negativeText), mustAnswer: !isCancelTapBackground), positiveCallback, negativeCallback));

    /// <summary>Whoever comes back from the map with a reward to collect is asked whether to collect it.</summary>
    public void TryShowRavokDialog()
    {
        if (!TutorialProgress.IsFinished() || scenes.beforeScene != ScenePath.WORLDMAP_WORLDMAP)
            return;
        var (achievements, flags) = (camp.AchievementDataSet, camp.FlagWork);
        if (!achievements.CanReceiveAnyMain(flags))
            return;
        var text = achievements.GetReceiveAnyMainCount(flags) > 1 ? texts.AchievedRavok_Multiple : texts.AchievedRavok_Single;
        Run(Answer(Dialog.Ask(text, texts.YesText, texts.NoText), static () => scenes.Next(ScenePath.ACHIEVEMENT_ACHIEVEMENT, FadeType.Wipe_Achievement), null));
    }

    private static Flow Ask(GeneralDialog dialog, string text, string yes, string no, Action? onYes, Action? onNo, bool isCancelTapBackground)
    {
        Fill(dialog, text, yes, no);
        return Answer(Dialog.Open(dialog, mustAnswer: !isCancelTapBackground), onYes, onNo);
    }

    private static void Fill(GeneralDialog dialog, string text, string yes, string no)
    {
        dialog.SetupText(text);
        dialog.SetupButtonText(yes, no);
        dialog.SetupButtonSound();
    }

    /// <summary>A tap beside the window presses no button: it means no.</summary>
    private static async Flow Answer(Flow<bool> question, Action? onYes, Action? onNo)
    {
        var isYes = await question;
        (isYes ? onYes : onNo)?.Invoke();
    }

    // ---- Skills

    /// <summary>Makes the pop-up that describes a skill, when it is first needed.</summary>
    public async Flow LoadSkillStatus()
    {
        if (m_uiSkillStatus.IsAlive())
            return;
        await UIUtility.CreateTapBackgroundTransparent();
        m_uiSkillStatus = await SkillStatusCreator.Create();
    }

    public void ShowSkillStatus(PotentialConnectMap potentialConnectMap, int slotIndex, SkillID skillID, Vector3 position)
    {
        m_uiSkillStatus.Setup(potentialConnectMap, slotIndex, skillID);
        m_uiSkillStatus.Show(position.X, position.Y, position.Z);
    }

    // ---- The creature book opens over the scene

    private Hold? m_book;

    private void BeginPrefabMenu()
    {
        m_book ??= Controls.Cover(this);
        ShowSigns(false);
    }

    private void LeavePrefabMenu()
    {
        ShowSigns(true);
        Run(EndPrefabMenu());
    }

    /// <summary>The hearts above guests and what floats above the pots.</summary>
    public void ShowSigns(bool isActive)
    {
        field.SetActiveGlimbleVisitIcon(isActive);
        pots.SetActiveCookingPotUI(isActive);
    }

    public async Flow EndPrefabMenu()
    {
        await ShowCommonUI();
        m_book?.Dispose();
        m_book = null;
    }

    // ---- Lessons

    public void InitializeTutorial() => m_lessons?.InitializeTutorial();

    /// <summary>Shows what the current step of the lessons needs, if it belongs to the camp.</summary>
    public async Flow StartTutorial()
    {
        if (m_lessons != null)
            await m_lessons.StartTutorial();
    }

    /// <param name="potPlace">Where an ingredient that is to be dragged belongs.</param>
    public void ShowTutorialGuideMarker(GuideFocusType guideFocusType, int potPlace = 0) => m_lessons?.ShowTutorialGuideMarker(guideFocusType, potPlace);
    public void SetActiveGuideMarker(bool isActive) => m_lessons?.SetActiveGuideMarker(isActive);

    /// <summary>Explains something the first time, and waits until it has been read.</summary>
    public Flow ShowTutorialHowtoDialog(HowToType howToType) => hub.howToManager.StartHowTo(howToType, this);
}
