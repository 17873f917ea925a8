namespace Kelvo.Battle.Character;

/// <summary>
/// The body of a creature that fights. Skills, trees, controllers and the HUD act on it through its behaviours; it follows the
/// tree that it is given and tells what happens to it. It decides nothing itself. A controller adds it to a creature's model,
/// calls <see cref="Initialize"/> at once and adds a condition to <see cref="onTargetingCondition"/>.
/// </summary>
public sealed partial class CharacterComponent : KvMonoBehaviour, IAttackable, IDamageable, IRecoverable, IAdditionalEffectable, IDieable,
    IMovable, IParameterChangeable, ITargetingable, IConditionable, IKnockBackable
{
    public const int TWEEN_UNUSE_ID = -1;
    private const string NodeName_RootJT = "rootJT";
    private const string NodeName_Effect = "effect00";
    private const string NodeName_Center = "effect01";
    private const float ShadowAnimationTime = 1;
    private const float SLEEP_ANIMATION_SPEED = 0.2f;

    // A little shorter than a tenth of a second, so that no tick slips into the frame after it.
    private static readonly TimeSpan s_thinkInterval = TimeSpan.FromMilliseconds(99.6);
    private static readonly TimeSpan s_damageInterval = TimeSpan.FromSeconds(1);

    private CharacterTargeting m_targeting;
    private CharacterHealth m_health;
    private CharacterConditions m_conditions;
    private CharacterGauge m_gauge;
    private CharacterSettingParameter m_characterSettingParameter;
    private PotentialCalculator.Result m_potentialResult;
    private AIStatus m_AIStatus;
    private Transform m_rootNode;
    private Transform m_effectNode;
    private Transform m_centerNode;
    private Transform? m_shadow;
    private Vector3 m_shadowScale;
    private float m_knockbackCoef;
    private Action? m_intructFunc;

    /// <summary>Whether the body takes an object as its target. It takes none as long as nobody answers.</summary>
    public event Func<Target, bool>? onTargetingCondition;

    public bool isInitialized { get; private set; }

    /// <summary>While it is off, the body neither thinks nor sees, and its skills and states stand still. It can be hit and die.</summary>
    public bool isActive { get; set; }

    public bool isAlive => m_AIStatus.IsAlive();

    /// <summary>Hits do nothing.</summary>
    public bool isIgnoreDamage { get; set; }

    /// <summary>Whatever hits it now does nothing at all.</summary>
    internal bool isUntouchable => isIgnoreDamage || skill.isSteppingBack;

    /// <summary>It takes no targets.</summary>
    public bool isIgnoreTargetting { get; set; }

    /// <summary>A boss, or one that waits beside it, before the team has met them: whoever went for it would fight in vain for ever.</summary>
    public bool isUnmet { get; set; }

    /// <summary>The movement that a skill runs on the body; -1 for none.</summary>
    public int moveTweenID { get; set; } = TWEEN_UNUSE_ID;

    public RootNode? btRootNode { get; set; }
    public Parameter parameter { get; private set; }
    public CharacterSkill skill { get; private set; }
    public Condition condition => m_conditions.condition;
    public GlimbleAnimationComponent glimbleAnimation { get; private set; }
    public NavigationAgent navMeshAgent { get; private set; }

    /// <summary>None where content has no gauge.</summary>
    public Gauge? hpGauge => m_gauge.gauge;

    /// <summary>It has started to die.</summary>
    public Observable<Unit> onDeadReserve => m_health.onDeadReserve;

    /// <summary>It has died: its last motion is over.</summary>
    public Observable<Unit> onDead => m_health.onDead;

    public Observable<Target> onTargetting => m_targeting.onTargetting;
    public Observable<Blow> onDamage => m_health.onDamage;

    /// <summary>The life it was given.</summary>
    public Observable<int> onRecover => m_health.onRecover;

    /// <summary>The life with which it is back.</summary>
    public Observable<int> onRevival => m_health.onRevival;

    /// <summary>The states it is in now. The list is used again: copy what you keep.</summary>
    public Observable<List<ConditionType>> onConditionChange => m_conditions.onChange;

    /// <summary>Its states have gone on by a frame.</summary>
    public Observable<Unit> onConditionUpdate => m_conditions.onUpdate;

    /// <summary>Around the model at rest, before it is enlarged.</summary>
    internal (Vector3 min, Vector3 max) box { get; private set; }

    /// <summary>The ground that the body is seen to take up: its middle, and half its size along x and z.</summary>
    internal (Vector2 middle, Vector2 half) ground
    {
        get
        {
            var (size, right, front) = (transform.localScale.X / 2, transform.right, transform.forward);
            var middle = transform.position + size * ((box.min.X + box.max.X) * right + (box.min.Z + box.max.Z) * front);
            var (x, z) = (size * (box.max.X - box.min.X), size * (box.max.Z - box.min.Z));
            return (new(middle.X, middle.Z), new(MathF.Abs(right.X) * x + MathF.Abs(front.X) * z, MathF.Abs(right.Z) * x + MathF.Abs(front.Z) * z));
        }
    }

    internal float height => transform.localScale.Y * box.max.Y;

    internal AIStatus status => m_AIStatus;

    /// <summary>What others find of it on the blackboard, and the numbers that its mind keeps there.</summary>
    internal BlackboardObjectData entry { get; private set; }
    internal PotentialParameter passivePotential => m_potentialResult.passivePotentialParameter;

    /// <summary>Its mind can do something.</summary>
    internal bool isAwake => isWorking && condition.GetActiveSpecialStatusType() is not (ConditionType.Sleep or ConditionType.Freeze);

    private bool isWorking => isActive && isAlive && sceneObject.isActiveInHierarchy;

    public void Initialize(Description desc)
    {
        var common = desc.common;
        m_AIStatus = desc.aiStatus;
        parameter = desc.parameter;
        m_potentialResult = parameter.GetPotential();
        m_characterSettingParameter = desc.characterSettingParameter;
        btRootNode = desc.btRootNode;
        m_knockbackCoef = sceneObject.tag == "Self" ? common.settings.knockbackCoefSelf : common.settings.knockbackCoefEnemy;
        glimbleAnimation = Get<GlimbleAnimationComponent>();
        navMeshAgent = Get<NavigationAgent>();
        FindNodes();
        entry = new ObjectComponent(sceneObject, m_AIStatus, transform.localScale.X * navMeshAgent.radius).data;

        skill = new(new()
        {
            owner = this,
            skillDataManager = common.skillDataManager,
            skillCommandFactory = common.skillCommandFactory,
            potentialResult = m_potentialResult,
            damageSettings = common.settings.damage,
            effects = common.effects,
        });
        skill.onSkillFinished.Subscribe(OnSkillFinished).AddTo(this);

        var volume = common.glimbleDataManager.GetGlimbleVolume(parameter.monsterNo);
        box = sceneObject.FindInChildren<ModelRenderer>(includeInactive: true) is { geometry: { } shape } model
            ? (shape.min * shape.scale * model.size, shape.max * shape.scale * model.size)
            : (new(-volume.navMeshAgentRadius, 0, -volume.navMeshAgentRadius), new(volume.navMeshAgentRadius, volume.navMeshAgentHeight, volume.navMeshAgentRadius));
        var isSelf = sceneObject.layer == LayerIndex.Self;
        m_gauge = new(this, desc.usePrefabGauge ?? (isSelf ? common.prefabGaugeSelf : common.prefabGauge), common);
        m_gauge.isIgnoreOut = desc.isIgnoreHPGaugeOut;
        m_conditions = new(this, m_gauge, common);
        m_health = new(this, m_gauge, m_conditions, common, desc.isIgnoreDead) { isIgnoreDeadMotion = desc.isIgnoreDeadMotion };
        m_targeting = new(this, volume);
        CreateEye(m_characterSettingParameter.eye.radius);
        PrepareNumbers(isSelf);
        UpdateNavMeshSpeed();
        isInitialized = isActive = true;
    }

    protected override void OnStart()
    {
        Observable.Interval(s_thinkInterval).Subscribe(_ => Think()).AddTo(this);
        var regeneration = m_characterSettingParameter.regeneration;
        if (passivePotential.regenerationPercent + regeneration.hpPercent > 0 && regeneration.intervalSecond > 0)
            Observable.Interval(TimeSpan.FromSeconds(regeneration.intervalSecond)).Subscribe(_ =>
            {
                if (isWorking && !parameter.IsFullHP())
                    m_health.Regenerate(regeneration.hpPercent);
            }).AddTo(this);
        Observable.Interval(s_damageInterval).Subscribe(_ =>
        {
            if (isWorking && parameter.calc.damageOfTimeValue > 0)
                m_health.ApplyDamageOverTime();
        }).AddTo(this);
        condition.onBuffShare.Subscribe(m_conditions.Share).AddTo(this);
    }

    protected override void OnUpdate()
    {
        if (!isWorking)
            return;
        UpdateTarget();
        skill.Update();
    }

    protected override void OnLateUpdate()
    {
        if (!isInitialized)
            return;
        if (isActive)
            m_conditions.Update();
        m_health.CompleteDeath();
        glimbleAnimation.ChangeMove(navMeshAgent.velocity.LengthSquared());
    }

    protected override void OnDestroyed()
    {
        if (!isInitialized)
            return;
        ObjectComponent.Destroy(sceneObject);
        m_gauge.Destroy();
    }

    public void SetupBehaviourTree(RootNode rootNode) => btRootNode = rootNode;

    /// <summary>Called once when the next skill really starts; ordinary attacks don't count.</summary>
    public void SetIntructFunc(Action? func) => m_intructFunc = func;

    public void SetIgnoreDeadMotion(bool isIgnore) => m_health.isIgnoreDeadMotion = isIgnore;
    public void SetIgnoreHPGaugeOut(bool isIgnore) => m_gauge.isIgnoreOut = isIgnore;
    public void SetAnimationMode(AnimatorUpdateMode mode) => glimbleAnimation.SetUpdateMode(mode);

    private void FindNodes()
    {
        m_rootNode = transform.FindChild(NodeName_RootJT) ?? transform;
        m_effectNode = m_rootNode.FindChild(NodeName_Effect) ?? transform;
        m_centerNode = m_rootNode.FindChild(NodeName_Center) ?? transform;
        m_shadow = transform.children.FirstOrDefault(static child => child.sceneObject.name.Contains("shadow", StringComparison.Ordinal));
        m_shadowScale = m_shadow?.localScale ?? Vector3.One;
    }

    private void CreateEye(float radius)
    {
        var eyeObject = new SceneObject("EyeObject", transform) { layer = LayerIndex.Eye };
        eyeObject.transform.SetScaleNotAffectedByParent(Vector3.One);
        var eye = eyeObject.Add<CharacterEye>();
        eye.radius = radius;
        eye.onTargetingObservable.Subscribe(other =>
        {
            if (isWorking)
                m_targeting.See(other.sceneObject);
        }).AddTo(this);
    }

    /// <summary>So that no hit has to build one: enemies show what they lose, the team what it gets.</summary>
    private static void PrepareNumbers(bool isSelf)
    {
        if (!DamageObjectManager.instance.IsAlive())
            return;
        foreach (var type in isSelf ? (ReadOnlySpan<NumberKind>)[NumberKind.Heal] : [NumberKind.Normal, NumberKind.NormalRare])
            DamageObjectManager.instance.PreCreateOneCharacter(type);
    }

    private void Think()
    {
        if (isAwake)
            btRootNode?.Tick();
    }

    /// <summary>Walks as fast as its states let it, and lies still while it sleeps or is frozen.</summary>
    public void UpdateNavMeshSpeed()
    {
        UpdateAnimationSpeed();
        if (!condition.CanMove())
            navMeshAgent.velocity = Vector3.Zero;
        var agent = m_characterSettingParameter.navMeshAgent;
        var moveSpeed = parameter.calc.moveSpeed;
        navMeshAgent.speed = moveSpeed * agent.speed;
        navMeshAgent.angularSpeed = moveSpeed * agent.angularSpeed;
        navMeshAgent.acceleration = moveSpeed * agent.acceleration;
    }

    private void UpdateAnimationSpeed() =>
        glimbleAnimation.SetAnimationSpeed(condition.IsActive(ConditionType.Sleep) ? SLEEP_ANIMATION_SPEED : condition.IsActive(ConditionType.Freeze) ? 0 : 1);

    public void RequestShadowDeath(bool isIgnoreTimeScale)
    {
        if (m_shadow != null)
            Tweens.Scale(m_shadow, Vector3.Zero, ShadowAnimationTime, isUnscaled: isIgnoreTimeScale);
    }

    public void RequestShadowRevival()
    {
        if (m_shadow != null)
            Tweens.Scale(m_shadow, m_shadowScale, ShadowAnimationTime);
    }

    /// <summary>Gives back all effects that hang on the body, but for those that somebody keeps and plays again.</summary>
    public void DeleteChildEffects()
    {
        foreach (var effect in sceneObject.FindAll<EffectBase>())
            if (effect.isAutoDelete)
                effects.Delete(effect);
    }

    /// <summary>Ends all hit objects that hang on the body.</summary>
    public void DeleteChildSkill()
    {
        foreach (var skillObject in sceneObject.FindAll<SkillObjectBase>())
            skillObject.OnFinish(immediately: true);
    }

    // Skills

    /// <summary>Ends the movement that a skill runs on the body, wherever that has come to.</summary>
    public void StopMove()
    {
        if (moveTweenID == TWEEN_UNUSE_ID)
            return;
        Tweens.Cancel(moveTweenID);
        moveTweenID = TWEEN_UNUSE_ID;
        navMeshAgent.Warp(transform.position);
    }

    public void RunSkill(int index)
    {
        // An ordinary attack is nobody's order: that may still be waiting.
        Action? order = null;
        if (index != (int)SkillIndex.Normal)
            (order, m_intructFunc) = (m_intructFunc, null);
        if (!condition.CanSkill(index))
            return;
        var slot = condition.TrySkillChange(index);
        if (skill.GetSkillSequence(slot) == null)
            return;
        m_AIStatus.actionState = AIStatus.ActionState.Attack;
        navMeshAgent.updateRotation = false;
        // A skill may lead into the midst of others, and they stay where it hits them.
        navMeshAgent.isSolid = slot == (int)SkillIndex.Normal;
        navMeshAgent.ResetPath();
        order?.Invoke();
        skill.RunSkill(slot);
    }

    private void OnSkillFinished(int index)
    {
        m_AIStatus.actionState = m_AIStatus.targetGameObjectID == AIStatus.TARGET_ID_NONE ? AIStatus.ActionState.Idle : AIStatus.ActionState.Targeting;
        if (index > (int)SkillIndex.Normal)
            ClearTarget();
        navMeshAgent.updateRotation = navMeshAgent.isSolid = true;
    }

    public bool CanRunSkill(int index) => isAlive && skill.CanRunSkill(index, isIgnoreReserve: false);
    public void ReserveSkill(int index) => skill.ReserveSkill(index);
    public bool CanReserveSkill(int index) => isAlive && skill.CanReserveSkill(index);

    public void RequestMotion(Motion type)
    {
        glimbleAnimation.Change(type);
        // Every new motion starts at full speed.
        if (!condition.CanMove())
            UpdateAnimationSpeed();
    }

    public bool IsFinishedMotion(Motion type) => glimbleAnimation.IsStateFinisehd(type);

    public void PlayVoice(SoundManager.VoiceType type)
    {
        SoundManager.instance.PlayGlimbleVoice(sceneObject, (int)parameter.monsterNo, parameter.formNo, type);
    }

    public Transform GetEffectNode() => m_effectNode;
    public Transform GetRootNode() => m_rootNode;
    public Transform GetCenterNode() => m_centerNode;
    public Transform GetFootNode() => transform;
    public int GetAttackValue() => parameter.calc.attack;
    public float GetBuffProbPercent(int skillIndex) => 1 + passivePotential.buffProbPercent + GetSkillPotential(skillIndex).buffProbPercent;
    public float GetDebuffProbPercent(int skillIndex) => 1 + passivePotential.debuffProbPercent + GetSkillPotential(skillIndex).debuffProbPercent;
    public float GetBuffTimePercent(int skillIndex) => 1 + passivePotential.buffTimePercent + GetSkillPotential(skillIndex).buffTimePercent;
    public float GetDebuffTimePercent(int skillIndex) => 1 + passivePotential.debuffTimePercent + GetSkillPotential(skillIndex).debuffTimePercent;

    /// <summary>What the stones beside one of its skills add.</summary>
    internal PotentialParameter GetSkillPotential(int skillIndex) => m_potentialResult.skillLinkPotentialParameters[skillIndex];

    // Life

    public int ApplyUseHP(float nowHPRatio) => this.ApplyUseHP(nowHPRatio, parameter.calc.hp, transform);
    public void ApplyDamage(float hpRatio, bool isTrueDamage) => m_health.ApplyDamage(hpRatio);
    public void ApplyDamage(Blow damage) => m_health.ApplyDamage(damage);

    /// <summary>Takes the life that was lost before a stored battle was broken off. True when none is left.</summary>
    public bool ApplyDamageForResume(int damage) => m_health.ApplyDamageForResume(damage);

    public void ApplyRecover(float healRatio, int skillIndex) => m_health.ApplyRecover((int)MathF.Floor(parameter.max.hp * healRatio), skillIndex);
    public void ApplyRecover(int value, int skillIndex) => m_health.ApplyRecover(value, skillIndex);
    public void ApplyRevival(int hp) => m_health.ApplyRevival(hp);

    public void ApplyLifeGainOnHit(int damage) =>
        m_health.RecoverBitByBit(passivePotential.lifeGainOnHitValue + passivePotential.lifeGainOnHitPercent * damage);

    public void ApplyLifeGainOnKill() =>
        m_health.ApplyRecover(passivePotential.lifeGainOnKillValue + (int)(passivePotential.lifeGainOnKillPercent * parameter.max.hp), CharacterHealth.NO_SKILL);

    public void ApplyDeath() => m_health.ApplyDeath();

    /// <summary>Brings the body into the state of a dying one, without the show around it.</summary>
    public void ApplyDeathForParameter(bool isCallDeadReserveOnNext, bool isCallConditionChangeOnNext, bool isOutHpGauge) =>
        m_health.ApplyDeathForParameter(isCallDeadReserveOnNext, isCallConditionChangeOnNext, isOutHpGauge);

    // Targets

    public bool ApplyTarget(Target target) => m_targeting.ApplyTarget(target);
    public void ReserveTarget(Target target) => m_targeting.ReserveTarget(target);
    public void UpdateTarget() => m_targeting.UpdateTarget();
    public void ClearTarget() => m_targeting.ClearTarget();

    /// <summary>Whether a skill reaches another object, from edge to edge.</summary>
    public bool IsNearSkillDistance(int targetInstanceID, int skillIndex) =>
        m_targeting.IsNearSkillDistance(out _, targetInstanceID, skillIndex, isAddSelfPos: false);

    /// <param name="targetPosition">The edge of the other object, or the place where this body would touch it.</param>
    public bool IsNearSkillDistance(out Vector3 targetPosition, int targetInstanceID, int skillIndex, bool isAddSelfPos) =>
        m_targeting.IsNearSkillDistance(out targetPosition, targetInstanceID, skillIndex, isAddSelfPos);

    internal bool IsTargetWanted(Target target) => onTargetingCondition?.Invoke(target) == true;

    // What others do to it

    public void ApplyCondition(ConditionID dataID, float activeRatio, bool isForce, SceneObject? kicker, int skillIndex, int attackValue) =>
        m_conditions.ApplyCondition(dataID, activeRatio, isForce, kicker, skillIndex, attackValue);

    public void ApplyCondition(Condition.ApplyConditionArguments args) => m_conditions.ApplyCondition(args);

    public void ApplyAdditionalEffect(ObjectBehavior.AdditionalEffect additionalEffect)
    {
        var effect = additionalEffect.effect;
        if (isUntouchable && additionalEffect.kicker != sceneObject || !effect.isDuplicate && skill.HasAdditionalEffect(effect))
            return;
        effect.Start(sceneObject, additionalEffect);
        skill.AddAdditionalEffect(effect);
    }

    public float CalculateKnockBackDistance(float distance) => m_knockbackCoef * (1 + passivePotential.knockBackDistancePercent) * distance;

    public void ApplyChangeAIStatus(AIStatus status)
    {
        m_AIStatus.lifeState = status.lifeState;
        m_AIStatus.actionState = status.actionState;
        m_AIStatus.targetGameObjectID = status.targetGameObjectID;
    }

    // Nobody asks bodies for these.
    public void ApplyMove(Move move) { }
    public void ApplyChangeParameter(ParameterVariable percents) { }
}
