namespace Kelvo.Achievement;

/// <summary>An award in full, with the button that hands over its reward.</summary>
public sealed class ReceiveWindow : Component
{
    [Authored] private UIAnimator m_uiAnimator;
    [Authored] private Text m_titleText;
    [Authored] private Text m_descriptionText;
    [Authored] private UIAnimator m_receiveButtonUIAnimator;
    [Authored] private Text m_receiveButtonStateText;
    [Authored] private ButtonLook m_receiveOff;
    [Authored] private UIAnimator m_cancelButtonUIAnimator;
    [Authored] private Text m_cancelButtonText;
    [Authored] private Image m_rewardImage;
    [Authored] private Text m_rewardCountText;
    [Authored] private Text m_rewardDescText;

    private readonly Subject<AchievementData> m_onReceive = new();
    private readonly Subject<Unit> m_onCancel = new();
    private RewardStore m_store;
    private AchievementData m_data;

    public Observable<AchievementData> onReceive => m_onReceive;
    public Observable<Unit> onCancel => m_onCancel;

    public async Flow Initialize(UIAnimatorManager uiAnimatorManager, RewardStore store)
    {
        m_store = store;
        m_uiAnimator.Initialize(ButtonStates.window);
        await Step.nextFrame;
        uiAnimatorManager.Add(m_receiveButtonUIAnimator, () => m_onReceive.OnNext(m_data), layer: (int)AchievementUIPresenter.UILayer.Receive);
        uiAnimatorManager.Add(m_cancelButtonUIAnimator, () => m_onCancel.OnNext(Unit.Default), UIAnimator.ButtonType.Cancel, (int)AchievementUIPresenter.UILayer.Receive);
        // Left beside the window, the hand of the keys would close it with the next tap, and the reward would stay.
        uiAnimatorManager.BeginAt((int)AchievementUIPresenter.UILayer.Receive, m_receiveButtonUIAnimator, m_cancelButtonUIAnimator);
    }

    /// <summary>Fills the window for a row.</summary>
    public async Flow Setup(AchievementData data)
    {
        m_data = data;
        var flagWork = m_store.save.flagWork;
        var canReceive = data.CanReceive(flagWork) && data.HasRoom(m_store.save);
        m_receiveOff.isOff = !canReceive;
        m_receiveButtonUIAnimator.IsActiveButton = canReceive;

        var label = data.GetMessageLabel(flagWork);
        m_titleText.text = data.titleMsgDataPath.At(label).text;
        m_descriptionText.text = data.descMsgDataPath.At(label).With(data.GetGoal(flagWork), 5);
        m_receiveButtonStateText.text = (data.IsReceiveAll(flagWork) ? Words.CountSystem_Collected : Words.CountSystem_Collect).text;
        m_cancelButtonText.text = Words.CountSystem_Close.text;

        var isPot = data.rewardType == AwardGift.CookRate;
        m_rewardCountText.text = Words.CountSystem_RewardTimes.With(data.GetReward(), 3);
        m_rewardCountText.sceneObject.SetActive(!isPot);
        var reward = await data.LoadRewardData(m_store);
        m_rewardDescText.text = reward.name;
        m_rewardImage.sprite = reward.sprite;
        if (isPot)
            await AchievementButton.LoadPot(m_rewardImage);
    }

    public async Flow In()
    {
        m_uiAnimator.PlayInAnimation();
        await Step.UntilNextFrame(() => m_uiAnimator.IsFinish(UIAnimation.In));
    }

    public async Flow Out()
    {
        m_uiAnimator.PlayOutAnimation();
        await Step.UntilNextFrame(() => m_uiAnimator.IsFinish(UIAnimation.Out));
    }
}
