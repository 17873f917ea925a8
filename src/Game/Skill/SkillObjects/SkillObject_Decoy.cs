/*
 * Draws opponents onto itself, with HP of its own that they can use up. Initialize pays for that
 * HP out of the owner's, enters the object on the Blackboard and begins the run; from then on
 * OnRunning counts frame time and, span after span, has nearby opponents reserve it as their
 * target. Blows lower hp, and at 0 ApplyDeath asks the base class to finish. The Blackboard's
 * entry shares m_aiStatus, so a change of lifeState here shows there without a new entry.
 */
namespace Kelvo.Battle.Skill;

/// <summary>Hits nobody. It has life of its own, taken from its user, and calls the other side to attack it.</summary>
public sealed class SkillObject_Decoy : SkillObjectBase, IDamageable, IDieable
{
    private readonly AIStatus m_aiStatus = new();
    private Description m_desc;
    private float m_attentionDelayTimer;
    private float m_attentionTimer;

    public int hpMax { get; private set; }
    public int hp { get; private set; }

    public void Initialize(Description desc)
    {
        m_desc = desc;
        m_attentionDelayTimer = m_attentionTimer = 0;
        // Set again on each start, since an earlier run leaves the status at Dead.
        m_aiStatus.lifeState = AIStatus.LifeState.Alive;
        // At least 1 HP, even if the user's share comes to 0.
        if (desc.owner.Find<IDamageable>() is { } user)
            hpMax = hp = Math.Max(user.ApplyUseHP(desc.useHpPercent), 1);
        // Refused when it has been here before: then its entry holds this very status.
        Blackboard.instance.RegistObjectData(sceneObject.id, new(sceneObject, m_aiStatus, GetColliderVolumeSize()));
        Begin();
    }

    public override void OnScaleDownComplete()
    {
        base.OnScaleDownComplete();
        m_aiStatus.lifeState = AIStatus.LifeState.Dead;
    }

    public int ApplyUseHP(float nowHPRatio) => this.ApplyUseHP(nowHPRatio, hp, transform);

    /// <summary>
    /// The share is of hpMax, not of what is left, and is rounded down: 0.5 of 25 gives 12.
    /// </summary>
    public void ApplyDamage(float hpRatio, bool isTrueDamage) => ApplyDamage(Blow.Plain(MathF.Floor(hpMax * hpRatio), transform, isTrueDamage));

    public void ApplyDamage(Blow damage)
    {
        if (damage.effectTypeHit != Types.Unknown)
            effects.Create(damage.effectTypeHit, transform.position, transform.rotation);
        // The cast drops fractions, and hp stops at 0: 3 HP less 5 gives 0.
        hp = Math.Max(hp - (int)DamageCalculator.CalculateAttackerDamage(damage, 0, out _), 0);
        if (hp < 1)
            ApplyDeath();
        damage.hitCount++;
    }

    public void ApplyDeath()
    {
        // Only DeadReserve for now; Dead follows in OnScaleDownComplete.
        m_aiStatus.lifeState = AIStatus.LifeState.DeadReserve;
        OnFinish(immediately: false);
    }

    protected override void OnRunning()
    {
        // Delay and span add up before the first call: with 1 and 3 seconds it comes after about
        // 4, then about every 3, as the span's timer restarts from 0.
        if (m_attentionDelayTimer < m_desc.attentionDelay)
        {
            m_attentionDelayTimer += Time.delta;
            return;
        }
        m_attentionTimer += Time.delta;
        if (m_attentionTimer < m_desc.attentionSpan)
            return;
        m_attentionTimer = 0;
        CallForAttention();
    }

    protected override void OnDestroyed() => ObjectComponent.Destroy(sceneObject);

    private void CallForAttention()
    {
        SoundManager.instance.PlayGlimbleVoice(sceneObject, (int)m_desc.monsterNo, 0, SoundManager.VoiceType.Normal);
        effects.Create(Types.E_SC_decoy, transform.position, transform.rotation);

        var isSelf = sceneObject.layer is LayerIndex.SelfWeapon or LayerIndex.SelfWeaponUnder;
        foreach (var opponent in Scenes.FindAllWithTag(isSelf ? "Enemy" : "Self"))
        {
            // Both sides of the comparison stay squared, which spares the root: a range of 5 lets
            // through up to 25.
            var distance = (opponent.transform.position - transform.position).LengthSquared();
            if (distance <= m_desc.attentionHitRange * m_desc.attentionHitRange && opponent.Find<ITargetingable>() is { } body)
                body.ReserveTarget(new()
                {
                    target = sceneObject,
                    priority = (int)TargetingPriority.Force,
                    life = m_desc.attentionLife,
                    withEffect = true,
                });
        }
    }

    public sealed class Description
    {
        public required SceneObject owner;

        /// <summary>Whose voice calls.</summary>
        public MonsterNo monsterNo;

        /// <summary>The share of the user's life that the decoy takes for itself.</summary>
        public float useHpPercent;

        /// <summary>Seconds before the first span begins.</summary>
        public float attentionDelay;

        /// <summary>Seconds between two calls.</summary>
        public float attentionSpan;

        public float attentionHitRange;

        /// <summary>Seconds for which who heard the call keeps to the decoy.</summary>
        public float attentionLife;
    }
}
