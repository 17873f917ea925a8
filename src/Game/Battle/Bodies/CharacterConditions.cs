namespace Kelvo.Battle.Character;

/// <summary>The states of a body, and what they change about it.</summary>
internal sealed class CharacterConditions
{
    private readonly CharacterComponent m_body;
    private readonly CharacterGauge m_gauge;
    private readonly Subject<List<ConditionType>> m_onChange = new();
    private readonly Subject<Unit> m_onUpdate = new();

    public CharacterConditions(CharacterComponent body, CharacterGauge gauge, CharacterComponent.CommonDescription common)
    {
        m_body = body;
        m_gauge = gauge;
        condition.Initialize(common.glimbleConditionDataSet, common.glimbleConditionTypeDataSet, common.glimbleConditionParameter, body.parameter);
    }

    public Condition condition { get; } = new();
    public Observable<List<ConditionType>> onChange => m_onChange;
    public Observable<Unit> onUpdate => m_onUpdate;

    public void ApplyCondition(ConditionID dataID, float activeRatio, bool isForce, SceneObject? kicker, int skillIndex, int attackValue)
    {
        if (!m_body.isAlive)
            return;
        var args = new Condition.ApplyConditionArguments { dataID = dataID, activeRatio = activeRatio, isForce = isForce, attackValue = attackValue };
        if (skillIndex >= 0)
        {
            if (kicker.IsAlive() && kicker.Find<IAttackable>() is { } attacker)
            {
                args.buffProbPercent = attacker.GetBuffProbPercent(skillIndex);
                args.buffTimePercent = attacker.GetBuffTimePercent(skillIndex);
                args.debuffProbPercent = attacker.GetDebuffProbPercent(skillIndex);
                args.debuffTimePercent = attacker.GetDebuffTimePercent(skillIndex);
            }
            args.buffSharePercent = m_body.passivePotential.buffSharePercent + m_body.GetSkillPotential(skillIndex).buffSharePercent;
        }
        ApplyCondition(args);
    }

    public void ApplyCondition(Condition.ApplyConditionArguments args)
    {
        args.parent = m_body.transform;
        args.skillNum = m_body.skill.GetUniqSkillCount();
        args.potentialResult = m_body.parameter.potentialResult;
        condition.ApplyCondition(args);
        Refresh();
        m_gauge.ShowDamage();
    }

    /// <summary>One frame.</summary>
    public void Update()
    {
        if (condition.UpdateCondition())
        {
            Refresh();
            if (m_body.parameter.IsFullHP() && !condition.IsActive())
                m_gauge.Leave();
        }
        m_gauge.UpdateIcons(condition);
        m_onUpdate.OnNext(Unit.Default);
    }

    public void Clear(bool isTold)
    {
        condition.Clear();
        m_gauge.ChangeIcons(condition.GetActiveTypes());
        if (isTold)
            m_onChange.OnNext(condition.GetActiveTypes());
    }

    /// <summary>Passes a buff on to the living of the same side.</summary>
    public void Share(Condition.BuffShareData shareData)
    {
        foreach (var ally in Scenes.FindAllWithTag(m_body.sceneObject.tag))
            if (ally != m_body.sceneObject && Blackboard.instance.IsAliveObject(ally.id))
                ally.Find<IConditionable>()?.ApplyCondition(new Condition.ApplyConditionArguments
                {
                    dataID = shareData.dataID,
                    activeRatio = 1,
                    isForce = true,
                    isReceiveShare = true,
                    attackValue = shareData.attackValue,
                    buffShareTime = shareData.time,
                    buffSharePercent = shareData.buffSharePercent,
                });
    }

    private void Refresh()
    {
        m_body.UpdateNavMeshSpeed();
        m_gauge.ChangeIcons(condition.GetActiveTypes());
        m_onChange.OnNext(condition.GetActiveTypes());
    }
}
