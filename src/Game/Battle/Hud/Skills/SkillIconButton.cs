namespace Kelvo.Battle.UI;

/// <summary>The portrait of a member of the team: its life, its states, and how long it takes to come back.</summary>
public sealed class SkillIconButton : Component
{
    private static readonly int s_revivalStart = Crc32.Of("revival_start");
    private static readonly int s_revival = Crc32.Of("revival");
    private static readonly int s_revivalEnd = Crc32.Of("revival_end");

    [Authored] private Image m_glimIcon;

    /// <summary>The same creature, fast asleep.</summary>
    [Authored] private Image m_offGlimIcon;

    [Authored] private Text m_nickName;

    /// <summary>Tints the portrait while an ailment holds the member.</summary>
    [Authored] private Image m_conditionImage;

    [Authored] private Image[] m_conditionIcons = [];
    [Authored] private Image[] m_conditionBGIcons = [];
    [Authored] private Animator m_animator;
    [Authored] private Image m_rangeIcon;
    [Authored] private Image m_hpGauge;

    private MiscData.Battle.GlimIconConditionColor m_glimIconConditionColor;
    private FormationMember m_owner;

    /// <summary>The member is down, and the portrait shows how long it still takes.</summary>
    public bool isIconRevival => m_animator.IsMatchState(0, s_revival);

    public void Initialize(FormationMember owner)
    {
        m_owner = owner;
        m_glimIconConditionColor = hub.miscData.battle.glimIconConditionColor;
        if (GlimbleDataManager.LoadIconSprite(owner.originalParameter.monsterNo) is { } icon)
            m_glimIcon.sprite = m_offGlimIcon.sprite = icon;
        var normalSkill = owner.parameter.potentialConnectMap.GetSkillID(SkillIndex.Normal);
        m_rangeIcon.sprite = SkillUtility.GetNormalSkillIcon(SkillUtility.GetSkillRangeType(normalSkill));
        m_nickName.text = Words.GlimStatus_Nickname.With(owner.parameter);

        var body = owner.characterComponent;
        body.onDamage.Subscribe(_ => OnDamage()).AddTo(owner);
        body.onRecover.Subscribe(_ => OnDamage()).AddTo(owner);
        owner.onRevival.Subscribe(_ => OnDamage()).AddTo(owner);
    }

    public void OnDamage() => m_hpGauge.fillAmount = m_owner.parameter.CalculateHPRatio();

    public void RevivalStart() => m_animator.Play(s_revivalStart, 0, 0);
    public void RevivalProgress(float time) => m_animator.SetTime(0, s_revival, time);
    public void RevivalEnd() => m_animator.Play(s_revivalEnd, 0, 0);

    public void ChangeCondition(ConditionType type)
    {
        var isShown = m_glimIconConditionColor.GetConditionColor(type, out var color);
        m_conditionImage.sceneObject.SetActive(isShown);
        if (isShown)
            m_conditionImage.color = color;
    }

    public void ChangeConditionIcons(List<ConditionType> activeTypes, IReadOnlyList<Sprite?> sprites) =>
        Condition.ChangeIcons(activeTypes, sprites, m_conditionIcons, m_conditionBGIcons);

    public void UpdateConditionIcons() => m_owner.characterComponent.condition.UpdateIcons(m_conditionIcons);
    public void SetUpdateMode(AnimatorUpdateMode updateMode) => m_animator.updateMode = updateMode;
}
