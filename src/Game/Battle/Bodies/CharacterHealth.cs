namespace Kelvo.Battle.Character;

/// <summary>How a body loses life and gets it back, dies and returns.</summary>
internal sealed class CharacterHealth(
    CharacterComponent body, CharacterGauge gauge, CharacterConditions conditions, CharacterComponent.CommonDescription common, bool isIgnoreDead)
{
    public const int NO_SKILL = -1;

    /// <summary>Blows burst on the belly, at this share of the middle's height: creatures are mostly head, and their faces stay in view.</summary>
    private const float BELLY = 0.6f;

    private readonly Subject<Blow> m_onDamageSubject = new();
    private readonly Subject<int> m_onRecoverSubject = new();
    private readonly Subject<int> m_onRevivalSubject = new();
    private readonly Subject<Unit> m_deadReserveSubject = new();
    private readonly Subject<Unit> m_deadSubject = new();

    /// <summary>What has come back bit by bit and is no whole point yet.</summary>
    private float m_partOfPoint;

    public bool isIgnoreDeadMotion { get; set; }
    public Observable<Blow> onDamage => m_onDamageSubject;
    public Observable<int> onRecover => m_onRecoverSubject;
    public Observable<int> onRevival => m_onRevivalSubject;
    public Observable<Unit> onDeadReserve => m_deadReserveSubject;
    public Observable<Unit> onDead => m_deadSubject;

    private Parameter parameter => body.parameter;
    private Transform transform => body.transform;

    public void ApplyDamage(Blow damage)
    {
        if (!body.isAlive || body.isUntouchable)
            return;
        var hit = DamageCalculator.CalculateHit(
            damage, parameter, body.passivePotential, common.glimbleDataManager.GetTypeAffinityData(), common.input.damageFluctuationData);
        var (value, isCritical) = (hit.points, hit.isCritical);
        if (Hit.isLogged)
            Log.Info($"{parameter.name} is hit. {hit}");
        if (value < 1)
            return;

        var isDead = DamageCalculator.ApplyDamage(parameter, value);
        if (isDead && isIgnoreDead)
        {
            parameter.ApplyRecover(1);
            isDead = false;
        }
        RewardAttacker(damage, value, isDead);
        damage.hitCount++;

        gauge.SetHp(parameter.calc.hp);
        body.CreateHitEffect(damage.effectTypeHit, isCritical, belly, transform.rotation);
        if (body.sceneObject.layer == LayerIndex.Enemy)
            ShowNumber(isCritical ? NumberKind.NormalRare : NumberKind.Normal, value);
        m_onDamageSubject.OnNext(damage);
        if (isDead)
        {
            ApplyDeath();
            return;
        }
        // A flash that a frozen body could not finish would stay on it.
        if (!conditions.condition.IsActive(ConditionType.Freeze))
            body.RequestMotion(Motion.Damage);
        CreateEffect(isCritical ? Types.E_BD_Critical : Types.E_EF_damage00, belly);
        gauge.ShowDamage();
    }

    /// <summary>A hit for a share of all life, which nothing softens or worsens.</summary>
    public void ApplyDamage(float maxHPRatio) =>
        ApplyDamage(Blow.Plain(MathF.Floor(maxHPRatio * parameter.max.hp), transform));

    /// <summary>What poison and burns do each second.</summary>
    public void ApplyDamageOverTime() => ApplyDamage(Blow.Plain(parameter.calc.damageOfTimeValue, transform, isTrueDamage: false));

    /// <summary>True when no life is left. Whoever resumes the battle then lays the body down.</summary>
    public bool ApplyDamageForResume(int damage)
    {
        if (parameter.ApplyDamage(damage))
            return true;
        if (damage > 0)
        {
            gauge.SetHp(parameter.calc.hp);
            gauge.Enter();
        }
        return false;
    }

    public void ApplyRecover(int value, int skillIndex)
    {
        if (value != 0)
            GiveBack((int)(GetHealRatio(skillIndex) * value));
    }

    public void Regenerate(float hpPercent) =>
        RecoverBitByBit((1 + body.passivePotential.regenerationPercent) * (body.passivePotential.regenerationValue + hpPercent * parameter.max.hp));

    /// <summary>For amounts that come often and may be small: parts of a point add up.</summary>
    public void RecoverBitByBit(float value)
    {
        m_partOfPoint += GetHealRatio(NO_SKILL) * value;
        var whole = (int)m_partOfPoint;
        m_partOfPoint -= whole;
        if (whole != 0)
            GiveBack(whole);
    }

    private float GetHealRatio(int skillIndex) => 1 + body.passivePotential.healPercent + (skillIndex < 0 ? 0 : body.GetSkillPotential(skillIndex).healPercent);

    private void GiveBack(int amount)
    {
        var isFull = parameter.ApplyRecover(amount);
        gauge.SetHp(parameter.calc.hp);
        if (isFull && !conditions.condition.IsActive())
            gauge.Leave();
        if (body.sceneObject.layer == LayerIndex.Self)
            ShowNumber(NumberKind.Heal, amount);
        m_onRecoverSubject.OnNext(amount);
    }

    public void ApplyDeath()
    {
        ApplyDeathForParameter(isCallDeadReserveOnNext: true, isCallConditionChangeOnNext: true, isOutHpGauge: false);
        body.DeleteChildEffects();
        body.DeleteChildSkill();
        EngineCamera.main?.Find<BattleCamera>()?.Shake();
        gauge.Leave();
        CreateEffect(Types.E_EF_damage01, transform.position);
    }

    public void ApplyDeathForParameter(bool isCallDeadReserveOnNext, bool isCallConditionChangeOnNext, bool isOutHpGauge)
    {
        body.ClearTarget();
        body.status.lifeState = AIStatus.LifeState.DeadReserve;
        if (!isIgnoreDeadMotion)
        {
            body.glimbleAnimation.Change(Motion.Dead);
            body.RequestShadowDeath(isIgnoreTimeScale: false);
        }
        body.StopMove();
        body.navMeshAgent.isStopped = true;
        body.skill.Clear();
        body.SetIntructFunc(null);
        if (isCallDeadReserveOnNext)
            m_deadReserveSubject.OnNext(Unit.Default);
        conditions.Clear(isTold: isCallConditionChangeOnNext);
        if (isOutHpGauge)
            gauge.Hide();
    }

    /// <summary>Each frame: whoever is dying has died once the last motion is over.</summary>
    public void CompleteDeath()
    {
        if (body.status.lifeState != AIStatus.LifeState.DeadReserve || !isIgnoreDeadMotion && !body.IsFinishedMotion(Motion.Dead))
            return;
        body.status.lifeState = AIStatus.LifeState.Dead;
        m_deadSubject.OnNext(Unit.Default);
    }

    public void ApplyRevival(int hp)
    {
        body.status.lifeState = AIStatus.LifeState.Alive;
        body.status.actionState = AIStatus.ActionState.Idle;
        parameter.calc.hp = Math.Clamp(hp, 0, parameter.max.hp);
        gauge.SetHp(parameter.calc.hp);
        body.navMeshAgent.isStopped = false;
        body.UpdateNavMeshSpeed();
        gauge.Enter();
        body.skill.Clear();
        body.DeleteChildEffects();
        body.DeleteChildSkill();
        m_onRevivalSubject.OnNext(parameter.calc.hp);
    }

    /// <summary>What the attacker gains, or suffers, from a hit that has struck home.</summary>
    private void RewardAttacker(Blow damage, int value, bool isKill)
    {
        if (Blackboard.instance.GetObjectData(damage.attackerInstanceID) is not { } entry || !entry.IsAlive())
            return;
        var attacker = entry.gameObject;
        var recoverable = attacker.Find<IRecoverable>();
        var share = (int)MathF.Floor(damage.damageEffectRatio * value);
        switch (damage.damageEffectType)
        {
            case DamageEffectType.Recoil:
                attacker.Find<IDamageable>()?.ApplyDamage(Blow.Plain(share, transform));
                break;
            case DamageEffectType.LifeSteal:
                recoverable?.ApplyRecover(share, NO_SKILL);
                break;
        }
        if (!entry.IsAlive())
            return; // its own blow has been too much for it
        recoverable?.ApplyLifeGainOnHit(value);
        if (isKill)
            recoverable?.ApplyLifeGainOnKill();
    }

    private void ShowNumber(NumberKind type, int value)
    {
        if (DamageObjectManager.instance.IsAlive())
            DamageObjectManager.instance.Create(type, value, transform.position, CharacterGauge.OFFSET, gauge.gauge);
    }

    private Vector3 belly
    {
        get
        {
            var middle = body.GetCenterNode().position;
            return middle with { Y = transform.position.Y + BELLY * (middle.Y - transform.position.Y) };
        }
    }

    private void CreateEffect(Types type, Vector3 place) => effects.Create(type, place, transform.rotation);
}
