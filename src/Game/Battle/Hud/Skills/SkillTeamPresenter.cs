namespace Kelvo.Battle.UI;

/// <summary>
/// The orders to the whole team: fight by yourselves, and jump back. Who fights by itself needs no order to jump back, so that
/// button makes room for a cover meanwhile.
/// </summary>
public sealed class SkillTeamPresenter : Component
{
    private const float READY = -1;

    private static readonly SkillIndex[] BackStepSkills = [SkillIndex.BackStep_0, SkillIndex.BackStep_1, SkillIndex.BackStep_2];

    private static readonly Dictionary<UIAnimation, int> s_panelStates = new() { [UIAnimation.In] = Crc32.Of("order_in"), [UIAnimation.Out] = Crc32.Of("order_out") };

    [Authored] private AutoButton m_autoButton;
    [Authored] private BackStepButton m_backStepButton;

    private readonly ReactiveProperty<float> m_backStepProgress = new(1);
    private List<SkillIconButtonPresenter> m_presenters = [];
    private float m_backStepSecondCount = READY;
    private bool m_isAutoMode;

    /// <summary>It takes orders, and the team rests from the last jump.</summary>
    public bool isActive => m_isActive && !Controls.IsHeld(Held.Buttons);
    private bool m_isActive;

    private static FlagWork flags => save.flagWork;

    /// <param name="presenters">Those of members that are there take part.</param>
    public void Initialize(IReadOnlyList<SkillIconButtonPresenter> presenters, UIAnimatorManager uiAnimatorManager)
    {
        m_presenters = [.. presenters.Where(static presenter => presenter.sceneObject.isActive)];

        m_autoButton.text.text = Words.Battle_Auto.text;
        SetupButton(m_autoButton.uiAnimator, ChangeAutoButtonAndFlag, uiAnimatorManager);
        SetupPanel(m_autoButton.coverUiAnimator);
        ChangeAutoButton(flags.CheckFlag(Flag.Battle_AutoSkill), isPlayAnimation: false);

        m_backStepButton.text?.text = Words.Battle_StepBack.text;
        SetupButton(m_backStepButton.uiAnimator, RequestBackStep, uiAnimatorManager);
        m_backStepButton.uiAnimator.SetSoundEventID(EventID.Play_SE_BATTLE_GLIM_TOUTCH);
        SetupPanel(m_backStepButton.uiAnimatorInOut);
        m_backStepProgress.Subscribe(UpdateBackStepOff).AddTo(this);
        m_backStepButton.offImage.sceneObject.SetActive(false);
    }

    public void SetActive(bool isActive) => m_isActive = isActive;

    public IEnumerable<UIAnimator> buttons => [m_autoButton.uiAnimator, m_backStepButton.uiAnimator];

    /// <summary>It comes with the other buttons. A motion of its own would hold up whoever changes the mode at once.</summary>
    public void In() => shownPanel.SetTime(UIAnimation.In, 1);

    public void Out() => shownPanel.PlayOutAnimation();

    private UIAnimator shownPanel => m_isAutoMode ? m_autoButton.coverUiAnimator : m_backStepButton.uiAnimatorInOut;

    /// <summary>False while the last change is still to be seen: then nothing changes.</summary>
    public bool ChangeAutoButton(bool isAuto, bool isPlayAnimation)
    {
        if (isPlayAnimation)
        {
            var (coming, going) = isAuto
                ? (m_autoButton.coverUiAnimator, m_backStepButton.uiAnimatorInOut)
                : (m_backStepButton.uiAnimatorInOut, m_autoButton.coverUiAnimator);
            if (!coming.IsFinish(UIAnimation.Out) || !going.IsFinish(UIAnimation.In))
                return false;
            coming.PlayInAnimation();
            going.PlayOutAnimation();
        }
        m_autoButton.autoRoot.SetActive(isAuto);
        m_autoButton.manualRoot.SetActive(!isAuto);
        m_isAutoMode = isAuto;
        return true;
    }

    public void ChangeAutoButtonAndFlag()
    {
        if (!ChangeAutoButton(!flags.CheckFlag(Flag.Battle_AutoSkill), isPlayAnimation: true))
            return;
        flags.ReverseFlag(Flag.Battle_AutoSkill);
        Sight.Renew(); // a double click doesn't switch it back
    }

    /// <summary>A key stands for the button.</summary>
    public void PressBackStep()
    {
        if (!m_isAutoMode)
            m_backStepButton.uiAnimator.PressByPad();
    }

    /// <summary>Has everybody jump back who can.</summary>
    public void RequestBackStep()
    {
        foreach (var presenter in m_presenters)
        {
            if (presenter.owner.skill.isSkillRunningBind || !presenter.owner.isAlive)
                continue;
            presenter.owner.RunSkill(LotteryBackStepSkill());
            presenter.ChargeStart();
        }
        m_backStepSecondCount = 0;
        m_backStepProgress.Value = 0;
        m_backStepButton.offImage.sceneObject.SetActive(true);
        m_backStepButton.uiAnimator.IsActiveButton = false;
    }

    public static int LotteryBackStepSkill() => (int)BackStepSkills[Rng.Range(0, BackStepSkills.Length)];

    protected override void OnUpdate()
    {
        if (isActive)
            UpdateCore();
    }

    public void UpdateCore()
    {
        if (m_backStepSecondCount < 0)
            return;
        m_backStepSecondCount += Engine.Time.delta;
        var second = hub.miscData.battle.team.backStepSecond;
        if (m_backStepSecondCount < second)
        {
            m_backStepProgress.Value = m_backStepSecondCount / second;
            return;
        }
        m_backStepSecondCount = READY;
        m_backStepProgress.Value = 1;
        m_backStepButton.offImage.sceneObject.SetActive(false);
        m_backStepButton.uiAnimator.IsActiveButton = true;
    }

    public void UpdateBackStepOff(float progress) => m_backStepButton.offImage.fillAmount = 1 - progress;

    private void SetupButton(UIAnimator button, Action submitted, UIAnimatorManager uiAnimatorManager) => uiAnimatorManager.Add(button, () =>
    {
        if (isActive)
            submitted();
    }, layer: (int)BattleManager.UILayer.Battle);

    private static void SetupPanel(UIAnimator panel)
    {
        panel.Initialize(s_panelStates);
        panel.SetUpdateMode(AnimatorUpdateMode.UnscaledTime);
    }

    public sealed class AutoButton
    {
        public required UIAnimator uiAnimator;
        public required SceneObject autoRoot;
        public required SceneObject manualRoot;

        /// <summary>Takes the place of the other button while the team fights by itself.</summary>
        public required UIAnimator coverUiAnimator;

        public required Text text;
    }

    public sealed class BackStepButton
    {
        public required UIAnimator uiAnimator;
        public required UIAnimator uiAnimatorInOut;

        /// <summary>Shrinks until the team can jump again.</summary>
        public required Image offImage;

        public Text? text;
    }
}
