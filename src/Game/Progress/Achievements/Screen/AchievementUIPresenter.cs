namespace Kelvo.Achievement;

/// <summary>All that the awards' screen shows, and the way of a reward from its row to the player.</summary>
public sealed class AchievementUIPresenter : Component
{
    private const int TAP_BACKGROUND_ORDER = 10;
    private const float GUIDE_WAIT = 1;

    [Authored] private UIAnimator m_exitAnimator;
    [Authored] private AchievementWindow m_achievementWindowMain;
    [Authored] private AchievementWindow m_achievementWindowChallenge;
    [Authored] private Template m_receiveWindowPrefab;
    [Authored] private Text m_sceneName;
    [Authored] private BatteryDisplay m_battery;
    [Authored] private GiftTicketParam m_fsGiftTicket;

    private ReceiveWindow m_receiveWindow;
    private AchievementWindow m_currentWindow;

    /// <summary>The list, or what lies above it.</summary>
    public enum UILayer { Default, Receive, Max }

    public sealed class GiftTicketParam
    {
        public required Text giftTicketCountText;
    }

    public UIAnimatorManager uiAnimatorManager { get; } = new((int)UILayer.Max);

    /// <summary>The way out, but not while a row still loads its pictures.</summary>
    public Observable<Unit> onExit => m_exitAnimator.OnSubmit.Where(_ => !m_achievementWindowMain.IsSetupRunning && !m_achievementWindowChallenge.IsSetupRunning);

    private RewardStore store => field ??= new(save, hub.potentialDataManager, hub.itemDataSet, hub.cookVolumeDataSet);

    public async Flow Initialize()
    {
        foreach (var file in (DataPath[])[DataPath.COUNT_TITLE, DataPath.COUNT_DESC, DataPath.COUNT_SYSTEM, DataPath.COMMON_DIALOG])
            messages.PreLoad(file);
        m_receiveWindow = SceneObject.Copy(m_receiveWindowPrefab).Get<ReceiveWindow>();
        await Step.nextFrame;

        m_sceneName.text = Words.CountSystem_Awards.text;
        SetupFsGiftTicket();
        SetupBattery(isFirst: true);
        m_exitAnimator.SetSoundEventID(EventID.Play_SE_SYS_MENU_BACK);
        m_exitAnimator.Initialize(ButtonStates.general, buttonType: UIAnimator.ButtonType.Cancel);
        m_exitAnimator.RegistButtonAnimation();
        uiAnimatorManager.Regist((int)UILayer.Default, m_exitAnimator);
        await Step.All(
            m_achievementWindowMain.Initialize(uiAnimatorManager, hub.achievementDataSet, store),
            m_achievementWindowChallenge.Initialize(uiAnimatorManager, hub.achievementDataSet, store),
            m_receiveWindow.Initialize(uiAnimatorManager, store));

        uiAnimatorManager.BeginAt((int)UILayer.Default, m_achievementWindowMain, m_achievementWindowChallenge);
        Wire(m_achievementWindowMain);
        Wire(m_achievementWindowChallenge);
        TapBackgroundManager.instance.Initialize();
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
            UpdateLists();
    }

    public void DeactivateUI(UILayer layer) => uiAnimatorManager.DeactivateButton((int)layer);

    public void SwapWindow(AchievementWindow next)
    {
        m_currentWindow.SetSelected(false);
        m_currentWindow = next;
        next.SetSelected(true);
        UpdateLists();
    }

    private void UpdateLists()
    {
        m_currentWindow.UpdateItemList(save.flagWork);
        m_achievementWindowMain.UpdateMark(save.flagWork);
        m_achievementWindowChallenge.UpdateMark(save.flagWork);
    }

    // ---- Tickets and battery

    public void SetupFsGiftTicket() => m_fsGiftTicket.giftTicketCountText.text = Words.MiscSystem_GiftTicketNum.With(save.misc.fsGiftTicketNum, 5);

    public void SetupBattery(bool isFirst)
    {
        var misc = save.misc;
        m_battery.WriteTime(save.time.GetTimeSpanBattery());
        m_battery.WriteCharge(misc);
        m_battery.batterySlider.value = (float)misc.battery / misc.batteryMax;
        if (isFirst)
            TimeManager.instance.onDiffSecond.Subscribe(_ => SetupBattery(isFirst: false)).AddTo(this);
    }

    // ---- From a row to its reward

    private async Flow TapCoroutine(AchievementData data)
    {
        using var hold = Controls.Hold(this);
        await m_receiveWindow.Setup(data);
        m_receiveWindow.sceneObject.SetActive(true);
        TapBackgroundManager.instance.OnScreenIn(TapType.Press, AnimatorUpdateMode.Normal, TAP_BACKGROUND_ORDER, EventID.Play_SE_ACHIEVEMENT_CLOSE);
        EventID.Play_SE_ACHIEVEMENT_OPEN.Post();
        await m_receiveWindow.In();

        var (isTaken, isLeft) = (false, false);
        using (m_receiveWindow.onReceive.Subscribe(_ => isTaken = true))
        using (m_receiveWindow.onCancel.Merge(TapBackgroundManager.instance.OnPointerDownObservable).Subscribe(_ => isLeft = true))
        using (Controls.Cover(this, uiAnimatorManager, (int)UILayer.Receive))
            await Step.Until(() => isTaken || isLeft);

        if (isLeft)
            TapBackgroundManager.instance.OnScreenOut();
        await m_receiveWindow.Out();
        m_receiveWindow.sceneObject.SetActive(false);
        if (!isLeft)
            await ReceiveCoroutine(data);
        ActivateUI(UILayer.Default);
    }

    private async Flow ReceiveCoroutine(AchievementData data)
    {
        if (await data.Receive(store) is not { resultFs: SavedMisc.ResultFsGiftTicket.Success } reward)
        {
            TapBackgroundManager.instance.OnScreenOut();
            return;
        }
        KPIManager.SendMainRavokClear(data.id);
        await save.SaveCoroutine(isForce: false);
        SetupFsGiftTicket();
        SetupBattery(isFirst: false);
        await Present(reward);
    }

    /// <summary>The reward by itself, for a while or until the player closes it.</summary>
    private async Flow Present(AchievementData.Result reward) => await Dialog.Show(GeneralDialogWindow.WindowType.AchievementOneButtonImageCountText, dialog =>
    {
        dialog.SetupText(Words.CountSystem_GetReward.text);
        dialog.SetupButtonText("", Words.CommonDialog_Ok.text);
        dialog.SetupButtonSound();
        dialog.SetupImageCount(reward.sprite, reward.num, Words.CountSystem_RewardTimes, 3, isCountOff: reward.type == AwardGift.CookRate);
        dialog.Run(Celebrate(dialog, reward.type));
    });

    private async Flow Celebrate(GeneralDialog dialog, AwardGift reward)
    {
        await Step.nextFrame;
        EventID.Play_ME_ACHIEVEMENT.Post();
        await Step.UntilNextFrame(dialog.IsFinishAnim);
        await Step.nextFrame; // now the window has switched its buttons on
        dialog.SetButtonActive(false);
        await Explain(HowToType.AchievementReward);
        if (reward == AwardGift.SkillStone)
            await Explain(HowToType.SkillStone);
        dialog.SetButtonActive(true);
        await Step.Seconds(hub.miscData.achievement.receiveWaitSecond);
        dialog.WindowOut(UIAnimator.ButtonType.None);
    }

    private async Flow Explain(HowToType topic)
    {
        if (HowToManager.IsKnown(topic))
            return;
        await hub.howToManager.StartHowTo(topic, this, GUIDE_WAIT);
        await save.SaveCoroutine(isForce: false);
    }
}
