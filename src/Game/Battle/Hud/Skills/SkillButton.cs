namespace Kelvo.Battle.UI;

/// <summary>The button of one unique skill: asks the member's body for the skill, and shows how it rests or why it can't be used.</summary>
public sealed class SkillButton : Component
{
    private static readonly int STATE_CHARGE = Crc32.Of("charge");
    private static readonly int STATE_CHARGE_END = Crc32.Of("charge_end");
    private static readonly int STATE_INSTRUCT = Crc32.Of("flash");

    private static readonly Dictionary<UIAnimation, int> s_states = new()
    {
        [UIAnimation.Press] = Crc32.Of("press"),
        [UIAnimation.Release] = Crc32.Of("release"),
        [UIAnimation.Return] = Crc32.Of("return"),
    };

    [Authored] private Text m_skillNameText;
    [Authored] private UIAnimator m_uiAnimator;
    [Authored] private Image[] m_skillIcons = [];

    /// <summary>Seen while the skill can't be used.</summary>
    [Authored] private Image m_offIcon;

    /// <summary>Flashes when the body starts what it was asked for.</summary>
    [Authored] private Animator m_intructEffect;

    /// <summary>Seen while a state of the body forbids the skill.</summary>
    [Authored] private SceneObject m_conditionRoot;

    [Authored] private Image m_conditionIcon;

    private CharacterComponent m_owner;
    private Animator m_animator;

    public int skillIndex { get; private set; }
    public UIAnimator uiAnimator => m_uiAnimator;

    /// <summary>The skill may be asked for.</summary>
    public bool isActive { get; set; }

    public bool isIconCharge => m_animator.IsMatchState(0, STATE_CHARGE);

    public void Initialize(SkillID skillID, int skillIndex, CharacterComponent owner)
    {
        (this.skillIndex, m_owner) = (skillIndex, owner);
        if (SkillUtility.GetSkillIcon(skillID) is { } icon)
        {
            foreach (var image in m_skillIcons)
                image.sprite = icon;
            m_offIcon.sprite = icon;
        }
        m_skillNameText.text = SkillUtility.GetSkillName(skillID);
        m_uiAnimator.words = (RectTransform)m_skillNameText.transform;
        m_animator = m_uiAnimator.Animator!;
        m_uiAnimator.Initialize(s_states);
        isActive = true;
    }

    /// <summary>Has the body use the skill now or as soon as it can. False if it does neither.</summary>
    public bool RequestSkill()
    {
        if (!m_owner.condition.CanSkill(skillIndex))
            return false;
        if (m_owner.CanRunSkill(skillIndex))
        {
            m_owner.SetIntructFunc(PlayIntructEffect);
            m_owner.RunSkill(skillIndex);
            return true;
        }
        if (!m_owner.CanReserveSkill(skillIndex))
            return false;
        m_owner.SetIntructFunc(PlayIntructEffect);
        m_owner.ReserveSkill(skillIndex);
        return true;
    }

    public void ChargeStart() => m_animator.Play(STATE_CHARGE, 0, 0);
    public void ChargeEnd() => m_animator.Play(STATE_CHARGE_END, 0, 0);
    public void ChargeProgress(float time) => m_animator.SetTime(0, STATE_CHARGE, time);
    public void ChangeIconActiveGraphic(bool isActive) => m_offIcon.sceneObject.SetActive(!isActive);

    public void ChangeIconConditionGraphic(bool isActive, Sprite? conditionSprite)
    {
        m_conditionRoot.SetActive(!isActive);
        if (conditionSprite != null)
            m_conditionIcon.sprite = conditionSprite;
    }

    public void SetUpdateMode(AnimatorUpdateMode updateMode) => m_uiAnimator.SetUpdateMode(updateMode);

    private void PlayIntructEffect()
    {
        Log.Info("PlayIntructEffect");
        m_intructEffect.Play(STATE_INSTRUCT, 0, 0);
    }
}
