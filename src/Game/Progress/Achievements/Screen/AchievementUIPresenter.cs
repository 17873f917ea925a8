namespace Kelvo.Achievement;

using Engine;
using Kelvo.GameSystem;
using Kelvo.KPI;
using Kelvo.Message;
using Kelvo.Potential;
using Kelvo.Save;
using Kelvo.Sound;
using Kelvo.Tutorial;
using Kelvo.UI;
using R3;

/// <summary>All that the awards' screen shows, and the way of a reward from its row to the player.</summary>
public sealed class AchievementUIPresenter : Component
{
    private const int TAP_BACKGROUND_ORDER = 10, DIALOG_ORDER = 100;
    private const float GUIDE_WAIT = 1;

    [Authored] private UIAnimator m_exitAnimator;
    [Authored] private AchievementWindow m_achievementWindowMain;
    [Authored] private AchievementWindow m_achievementWindowChallenge;
    [Authored] private Template m_receiveWindowPrefab;
    [Authored] private Text m_sceneName;
    [Authored] private BatteryParam m_battery;
    [Authored] private GiftTicketParam m_fsGiftTicket;

    private readonly PotentialCommandManager m_potentialCommandManager = new();
    private ReceiveWindow m_receiveWindow;
    private GeneralDialog m_receiveDialog;
    private AchievementWindow m_currentWindow;

    /// <summary>The list, or what lies above it.</summary>
    public enum UILayer { Default, Receive, Max }

    public sealed class BatteryParam
    {
        /// <summary>Seen while the battery is full, the clock otherwise.</summary>
        public required SceneObject batteryMaxObj;
        public required Text batteryMaxTitleText;
        public required Text batteryMaxCountText;
        public required Text batteryCurrentCountText;
        public required Slider batterySlider;
        public required SceneObject batteryTimeObj;
        public required Text batteryTimeTitleText;
        public required Text batteryTimeCountText;
    }

    public sealed class GiftTicketParam
    {
        public required Text giftTicketCountText;
    }

    public UIAnimatorManager uiAnimatorManager { get; } = new((int)UILayer.Max);

    /// <summary>The way out, but not while a row still loads its pictures.</summary>
    public Observable<Unit> onExit => m_exitAnimator.OnSubmit.Where(_ => !m_achievementWindowMain.IsSetupRunning && !m_achievementWindowChallenge.IsSetupRunning);

    private static GameData hub => GameData.instance;
    private static SaveData save => GameData.instance.savedata;
    private static MessageManager messages => MessageManager.instance;

    public IEnumerator<Step?> Initialize()
    {
        foreach (var file in (DataPath[])[DataPath.COUNT_TITLE, DataPath.COUNT_DESC, DataPath.COUNT_SYSTEM, DataPath.COMMON_DIALOG])
            messages.PreLoad(file);
        m_receiveWindow = SceneObject.Copy(m_receiveWindowPrefab).Get<ReceiveWindow>();
        yield return null;

        m_sceneName.text = Words.CountSystem_Count_title.text;
        SetupFsGiftTicket();
        SetupBattery(isFirst: true);
        m_exitAnimator.SetSoundEventID(EventID.Play_SE_SYS_MENU_BACK);
        m_exitAnimator.Initialize(ButtonStates.general, buttonType: UIAnimator.ButtonType.Cancel);
        m_exitAnimator.RegistButtonAnimation();
        uiAnimatorManager.Regist((int)UILayer.Default, m_exitAnimator);
        yield return Step.All(
            m_achievementWindowMain.Initialize(uiAnimatorManager, m_potentialCommandManager),
            m_achievementWindowChallenge.Initialize(uiAnimatorManager, m_potentialCommandManager),
            m_receiveWindow.Initialize(uiAnimatorManager, m_potentialCommandManager));

        Wire(m_achievementWindowMain);
        Wire(m_achievementWindowChallenge);
        TapBackgroundManager.instance.Initialize();
        InitializeDialog();
        m_receiveWindow.sceneObject.SetActive(false);
        m_currentWindow = m_achievementWindowChallenge;
        SwapWindow(m_achievementWindowMain);

        void Wire(AchievementWindow window)
        {
            window.onButtonTap.Subscribe(data => Run(TapCoroutine(data))).AddTo(this);
            window.titleButton.OnPress.Subscribe(_ =>
            {
                if (!window.IsActiveItemList)
                    SwapWindow(window);
            }).AddTo(this);
        }
    }

    /// <summary>From here on the player can touch the list.</summary>
    public void Ready() => ActivateUI(UILayer.Default);

    public void ActivateUI(UILayer layer)
    {
        uiAnimatorManager.ActivateButton((int)layer);
        if (layer == UILayer.Default)
            m_currentWindow.UpdateItemList();
    }

    public void DeactivateUI(UILayer layer) => uiAnimatorManager.DeactivateButton((int)layer);

    public void SwapWindow(AchievementWindow next)
    {
        m_currentWindow.SetSelected(false);
        m_currentWindow = next;
        next.SetSelected(true);
        next.UpdateItemList();
    }

    // ---- Tickets and battery

    public void SetupFsGiftTicket() => m_fsGiftTicket.giftTicketCountText.text = Words.MiscSystem_GiftTicketNum.With(save.misc.fsGiftTicketNum, 5);

    public void SetupBattery(bool isFirst)
    {
        var misc = save.misc;
        m_battery.batteryMaxTitleText.text = Words.MiscSystem_BatteryMaxTitle.text;
        m_battery.batteryTimeTitleText.text = Words.MiscSystem_BatteryTimeTitle.text;
        var time = save.time.GetTimeSpanBattery();
        messages.RegisterTime(time.Minutes, time.Seconds);
        m_battery.batteryTimeCountText.text = Words.MiscSystem_BatteryTimeNum.text;
        m_battery.batteryMaxCountText.text = Words.MiscSystem_BatteryMaxNum.With(misc.batteryMax, 2);
        m_battery.batteryMaxObj.SetActive(misc.isBatteryFull);
        m_battery.batteryTimeObj.SetActive(!misc.isBatteryFull);
        m_battery.batteryCurrentCountText.text = Words.MiscSystem_BatteryNum.With(misc.battery, 2);
        m_battery.batterySlider.value = (float)misc.battery / misc.batteryMax;
        if (isFirst)
            TimeManager.instance.onDiffSecond.Subscribe(_ => SetupBattery(isFirst: false)).AddTo(this);
    }

    // ---- From a row to its reward

    private IEnumerator<Step?> TapCoroutine(AchievementData data)
    {
        using var hold = Controls.Hold(this);
        yield return Step.Run(m_receiveWindow.Setup(data));
        m_receiveWindow.sceneObject.SetActive(true);
        TapBackgroundManager.instance.OnScreenIn(TapType.Press, AnimatorUpdateMode.Normal, TAP_BACKGROUND_ORDER, EventID.Play_SE_ACHIEVEMENT_CLOSE);
        SoundManager.instance.PostEvent(EventID.Play_SE_ACHIEVEMENT_OPEN);
        yield return Step.Run(m_receiveWindow.In());

        var (isTaken, isLeft) = (false, false);
        using (m_receiveWindow.onReceive.Subscribe(_ => isTaken = true))
        using (m_receiveWindow.onCancel.Merge(TapBackgroundManager.instance.OnPointerDownObservable).Subscribe(_ => isLeft = true))
        using (Controls.Open(this, uiAnimatorManager, (int)UILayer.Receive))
            yield return Step.Until(() => isTaken || isLeft);

        TapBackgroundManager.instance.OnScreenOut();
        yield return Step.Run(m_receiveWindow.Out());
        m_receiveWindow.sceneObject.SetActive(false);
        if (isTaken)
            yield return Step.Run(ReceiveCoroutine(data));
        ActivateUI(UILayer.Default);
    }

    private IEnumerator<Step?> ReceiveCoroutine(AchievementData data)
    {
        var result = new AchievementData.Result();
        yield return Step.Run(data.Receive(result, m_potentialCommandManager));
        if (result.resultFs != Misc.ResultFsGiftTicket.Success)
            yield break;
        KPIManager.SendMainRavokClear(data);
        yield return Step.Run(save.SaveCoroutine(isForce: false));
        SetupFsGiftTicket();
        SetupBattery(isFirst: false);
        yield return Step.Run(Present(result));
    }

    private void InitializeDialog()
    {
        m_receiveDialog = GeneralDialogWindow.CreateDialog(GeneralDialogWindow.WindowType.AchievementOneButtonImageCountText);
        m_receiveDialog.SetSortingOrder(DIALOG_ORDER);
        m_receiveDialog.SetupText(Words.CountSystem_GetReward.text);
        m_receiveDialog.SetupButtonText("", Words.CommonDialog_003.text);
        m_receiveDialog.SetupButtonSound(EventID.Play_SE_SYS_DECIDE, EventID.Play_SE_SYS_DECIDE, EventID.Play_SE_SYS_TOUCH_1);
    }

    /// <summary>The reward by itself, for a while or until the player closes it.</summary>
    private IEnumerator<Step?> Present(AchievementData.Result result)
    {
        var isClosed = false;
        using var closing = m_receiveDialog.OnFinishOut.Subscribe(_ => isClosed = true);
        m_receiveDialog.SetupImageCount(result.sprite, result.num, Words.CountSystem_Reward_Num, 3, isCountOff: result.type == RewardType.CookRate);
        m_receiveDialog.WindowIn();
        yield return null;
        SoundManager.instance.PostEvent(EventID.Play_ME_ACHIEVEMENT);
        yield return Step.UntilNextFrame(m_receiveDialog.IsFinishAnim);

        m_receiveDialog.SetButtonActive(false);
        yield return Step.Run(Explain(HowToType.AchievementReward));
        if (result.type == RewardType.SkillStone)
            yield return Step.Run(Explain(HowToType.SkillStone));
        m_receiveDialog.SetButtonActive(true);

        var end = Engine.Time.now + hub.miscData.achievement.receiveWaitSecond;
        yield return Step.Until(() => isClosed || Engine.Time.now >= end);
        if (!isClosed)
            m_receiveDialog.WindowOut(UIAnimator.ButtonType.None);
        yield return Step.UntilNextFrame(m_receiveDialog.IsFinishDialog);
    }

    private IEnumerator<Step?> Explain(HowToType topic)
    {
        yield return Step.Run(hub.howToManager.Explain(topic, sceneObject, uiAnimatorManager, GUIDE_WAIT));
        yield return Step.Run(save.SaveCoroutine(isForce: false));
    }
}
