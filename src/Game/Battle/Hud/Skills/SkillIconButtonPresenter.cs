namespace Kelvo.Battle.UI;

/// <summary>
/// A member of the team on the lower edge of the screen: its portrait and the buttons of its unique skills. It decides when a
/// skill may be asked for; the buttons and the ring in the field show how the member rests. A skill that the member chooses by
/// itself takes the same way as a tap.
/// </summary>
public sealed class SkillIconButtonPresenter : Component
{
    [Authored] private SkillIconButton m_skillIconButton;
    [Authored] private SkillButton[] m_skillButtons = [];

    /// <summary>Where the lessons point, one for each skill.</summary>
    [Authored] private SceneObject[] m_guideTargets = [];

    [Authored] private Transform m_cursorTransform;

    private CharacterComponent m_owner;
    private GlimbleRing? m_glimbleRing;
    private IReadOnlyDictionary<ConditionType, Sprite?> m_conditionLSizeSprites;

    private bool m_isDeadEternal;

    public IReadOnlyList<SceneObject> guideTargets => m_guideTargets;
    public Transform cursorTransform => m_cursorTransform;
    public CharacterComponent owner => m_owner;
    public IEnumerable<UIAnimator> shownSkills => m_skillButtons.Where(static button => button.sceneObject.isActive).Select(static button => button.uiAnimator);
    public bool hasSkills => Array.Exists(m_skillButtons, static button => button.sceneObject.isActive);

    /// <summary>A skill waits until its owner has finished what it is doing.</summary>
    public bool isSkillReserved => m_owner.isAlive && !m_owner.skill.isChargeTime && !m_owner.CanReserveSkill((int)SkillIndex.Uniq_0);

    /// <param name="conditionSprites">By type.</param>
    /// <param name="conditionLSizeSprites">Those that cover a skill which they forbid.</param>
    public void Initialize(
        FormationMember owner, UIAnimatorManager uiAnimatorManager, IReadOnlyList<Sprite?> conditionSprites, IReadOnlyDictionary<ConditionType, Sprite?> conditionLSizeSprites)
    {
        m_conditionLSizeSprites = conditionLSizeSprites;
        (m_owner, m_glimbleRing) = (owner.characterComponent, owner.glimbleRing);
        for (var i = 0; i < m_skillButtons.Length; i++)
            InitializeButton(m_skillButtons[i], m_owner.skill.GetSkillSequence(i + (int)SkillIndex.Uniq_0), uiAnimatorManager);
        // After the buttons, so that these are ready when the sound comes.
        m_owner.skill.chargeProgress.Where(static progress => progress >= 1).Subscribe(_ =>
        {
            m_glimbleRing?.ChargeEnd();
            (owner.formationIndex switch
            {
                1 => EventID.Play_SE_BATTLE_WAZA_OK_2,
                2 => EventID.Play_SE_BATTLE_WAZA_OK_3,
                _ => EventID.Play_SE_BATTLE_WAZA_OK,
            }).Post();
        }).AddTo(m_owner);
        m_skillIconButton.Initialize(owner);
        m_skillIconButton.sceneObject.SetActive(true);
        Follow(owner, conditionSprites);
    }

    public void OnDamage() => m_skillIconButton.OnDamage();

    public void OnDead()
    {
        if (m_isDeadEternal)
            return;
        m_skillIconButton.RevivalStart();
        ChangeActiveAll(false, true);
        ChargeStart();
    }

    /// <summary>The member was down already when the battle was broken off.</summary>
    public void OnDeadForReturn(float time)
    {
        m_skillIconButton.RevivalProgress(time);
        ChangeActiveAll(false, true);
        ChargeStart();
    }

    /// <summary>The battle is over: nobody comes back any more.</summary>
    public void DeadEternal() => m_isDeadEternal = true;

    /// <summary>The member rests from now on.</summary>
    public void ChargeStart()
    {
        foreach (var button in m_skillButtons)
        {
            if (!button.sceneObject.isActive)
                continue;
            ChangeActive(button, false, true);
            button.ChargeStart();
            button.uiAnimator.IsActiveButton = true;
        }
        m_glimbleRing?.ChargeStart();
    }

    public void ChangeActive(int index, bool isActive, bool isChangeGraphic) => ChangeActive(m_skillButtons[index], isActive, isChangeGraphic);

    /// <param name="isChangeGraphic">Whether it can be seen, too.</param>
    public static void ChangeActive(SkillButton button, bool isActive, bool isChangeGraphic)
    {
        if (!button.sceneObject.isActive)
            return;
        button.isActive = isActive;
        if (isChangeGraphic)
            button.ChangeIconActiveGraphic(isActive);
    }

    public void ChangeActiveAll(bool isActive, bool isChangeGraphic)
    {
        foreach (var button in m_skillButtons)
            ChangeActive(button, isActive, isChangeGraphic);
    }

    /// <summary>Whether the buttons react to touches at all.</summary>
    public void ChangeButtonActiveAll(bool isActive)
    {
        foreach (var button in m_skillButtons)
            if (button.sceneObject.isActive)
                button.uiAnimator.IsActiveButton = isActive;
    }

    public void SetUpdateMode(AnimatorUpdateMode updateMode)
    {
        m_skillIconButton.SetUpdateMode(updateMode);
        foreach (var button in m_skillButtons)
            button.SetUpdateMode(updateMode);
    }

    /// <summary>Does what a tap on a skill does.</summary>
    public void Release(int index)
    {
        if ((uint)index < (uint)m_skillButtons.Length && m_skillButtons[index].sceneObject.isActive)
            Release(m_skillButtons[index]);
    }

    private void Release(SkillButton button)
    {
        if (IsOffered(button))
        {
            if (button.RequestSkill())
            {
                button.uiAnimator.PlayOnReleaseAnimation();
                EventID.Play_SE_BATTLE_WAZA_TOUTCH.Post();
                ChangeButtonActiveAll(false);
                return;
            }
            button.uiAnimator.PlayOnReturnAnimation();
        }
        EventID.Play_SE_BATTLE_WAZA_NG.Post();
    }

    private bool isShowingCharge => Array.Exists(m_skillButtons, static button => button.sceneObject.isActive && button.isIconCharge);

    /// <summary>No skill but the ordinary attack runs or waits, and none has to be rested from.</summary>
    private bool isRested
    {
        get
        {
            if (!m_owner.CanReserveSkill((int)SkillIndex.Uniq_0))
                return false;
            for (var slot = SkillIndex.Uniq_0; slot < SkillIndex.SpecialMax; slot++)
                if (m_owner.skill.GetSkillSequence((int)slot) is { isStarted: true })
                    return false;
            return true;
        }
    }

    private static bool IsReady(SkillButton button) => button.isActive && !button.isIconCharge;
    private static bool IsOffered(SkillButton button) => IsReady(button) && button.uiAnimator.IsActiveButton;

    private void InitializeButton(SkillButton button, SkillSequence? sequence, UIAnimatorManager uiAnimatorManager)
    {
        button.sceneObject.SetActive(sequence != null);
        if (sequence == null)
            return;
        button.Initialize(sequence.header.id, sequence.index, m_owner);
        var touch = button.uiAnimator;
        touch.OnPress.Where(_ => IsReady(button)).Subscribe(_ => touch.PlayOnPressAnimation()).AddTo(button);
        touch.OnRelease.Subscribe(_ => Release(button)).AddTo(button);
        touch.OnReturn.Where(_ => IsReady(button)).Subscribe(_ => touch.PlayOnReturnAnimation()).AddTo(button);
        touch.OnFinishRelease.Subscribe(_ => ChargeStart()).AddTo(button);
        m_owner.skill.chargeProgress.Subscribe(progress =>
        {
            if (!button.isIconCharge)
                return;
            button.ChargeProgress(progress);
            m_glimbleRing?.ChargeProgress(progress);
            if (progress >= 1)
                ShowReady(button);
        }).AddTo(m_owner);
        touch.SetSoundEventID(EventID.None);
        uiAnimatorManager.Regist((int)BattleManager.UILayer.Battle, touch);
    }

    private void Follow(FormationMember member, IReadOnlyList<Sprite?> conditionSprites)
    {
        m_owner.onConditionChange.Subscribe(types =>
        {
            m_skillIconButton.ChangeCondition(m_owner.condition.GetActiveSpecialStatusType());
            m_skillIconButton.ChangeConditionIcons(types, conditionSprites);
            foreach (var button in m_skillButtons)
                ChangeCondition(button);
        }).AddTo(m_skillIconButton);
        m_owner.onConditionUpdate.Subscribe(_ =>
        {
            m_skillIconButton.UpdateConditionIcons();
            // A skill that had to wait is given up if a state forbids it meanwhile: then there is no rest to wait for.
            if (isShowingCharge && isRested)
                ShowAllReady();
        }).AddTo(m_skillIconButton);
        // What an ailment makes of an attack has a rest, too, and nobody has asked for it.
        m_owner.skill.onSkillFinished.Where(_ => m_owner.skill.isChargeTime && !isShowingCharge).Subscribe(_ => ChargeStart()).AddTo(m_skillIconButton);
        member.onChangeLeave.Subscribe(isLeave =>
        {
            if (!isShowingCharge)
                ChangeActiveAll(!isLeave, true);
        }).AddTo(m_skillIconButton);
        member.revivalProgress.Subscribe(progress =>
        {
            if (!m_skillIconButton.isIconRevival)
                return;
            m_skillIconButton.RevivalProgress(progress);
        }).AddTo(member);
        member.onRevival.Subscribe(_ => OnRevival()).AddTo(member); // not as soon as it gets up: until it stands, it can't do anything
        m_owner.onDead.Subscribe(_ => OnDead()).AddTo(m_owner);
        m_owner.onDeadReserve.Subscribe(_ => ChangeActiveAll(false, true)).AddTo(m_owner);
        member.isSkillOffered = slot => IsOffered(m_skillButtons[slot - (int)SkillIndex.Uniq_0]);
        member.onAutoRunUniqueSkill.Subscribe(slot => Release(slot - (int)SkillIndex.Uniq_0)).AddTo(m_owner);
    }

    private void OnRevival()
    {
        m_skillIconButton.RevivalEnd();
        ShowAllReady();
    }

    private void ShowAllReady()
    {
        foreach (var button in m_skillButtons)
            if (button.sceneObject.isActive)
                ShowReady(button);
        m_glimbleRing?.ChargeEnd();
    }

    private void ShowReady(SkillButton button)
    {
        button.ChargeEnd();
        ChangeActive(button, true, true);
        ChangeCondition(button);
    }

    /// <summary>Covers a skill that a state of the body forbids, and uncovers it when that is over.</summary>
    private void ChangeCondition(SkillButton button)
    {
        if (!button.sceneObject.isActive)
            return;
        var isForbidden = m_conditionLSizeSprites.TryGetValue(m_owner.condition.FindObstacle(button.skillIndex), out var icon);
        button.ChangeIconConditionGraphic(!isForbidden, icon);
        button.isActive = !isForbidden && m_owner.isAlive;
    }
}
