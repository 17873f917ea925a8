namespace Kelvo.Battle.Character;

using static Kelvo.Battle.AI.BehaviourTree.Nodes;

/// <summary>
/// A member of the player's team: keeps its place while nobody fights, fights by itself, and comes back some time after a defeat.
/// </summary>
public sealed class FormationMember : Component
{
    public const string UserDataKey_FormationManagerDistance = "FormationManagerDistance";
    private const float RING_SECOND = 1;
    private const float REVIVAL_SECOND = 1;

    /// <summary>By the member's place in the team.</summary>
    private static readonly Types[] IntructEffectTypes = [Types.E_EF_instructRed, Types.E_EF_instructGreen, Types.E_EF_instructBlue];

    private readonly AIStatus m_AIStatus = new();
    private readonly ReactiveProperty<float> m_revivalProgress = new();
    private readonly Subject<Unit> m_onRevival = new();
    private readonly Subject<bool> m_onChangeLeave = new();
    private readonly Subject<FormationMember> m_onSkillFinished = new();
    private readonly Subject<int> m_onAutoRunUniqueSkill = new();
    private readonly Dictionary<int, int> m_useSkillCountDictionary = new((int)SkillIndex.UniqMax);
    private Description m_desc;
    private FallenMark m_fallenMark;
    private MimicReveal? m_mimicReveal;
    private EffectBase? m_intructEffect;
    private Vector3 m_ringScale;
    private float m_revivalSecond;
    private bool m_isLeave;

    public CharacterComponent characterComponent { get; private set; }

    /// <summary>With which it fights.</summary>
    public Parameter parameter => characterComponent.parameter;

    /// <summary>The stored creature.</summary>
    public Parameter originalParameter => m_desc.originalParameter;

    /// <summary>Its place in the saved team.</summary>
    public int formationIndex => m_desc.formationIndex;

    public int storageIndex => m_desc.storageIndex;

    /// <summary>What lies on the ground while it is defeated.</summary>
    public SceneObject capsphere => m_fallenMark.sceneObject;

    /// <summary>None where content has no rings.</summary>
    public GlimbleRing? glimbleRing { get; private set; }

    /// <summary>The unique skills it has used.</summary>
    public IReadOnlyCollection<int> useSkillIndices => m_useSkillCountDictionary.Keys;

    /// <summary>How often it has used them.</summary>
    public IReadOnlyDictionary<int, int> useSkillCountDictionary => m_useSkillCountDictionary;

    /// <summary>From 0 at its defeat to 1 when it comes back.</summary>
    public ReadOnlyReactiveProperty<float> revivalProgress => m_revivalProgress;

    /// <summary>Seconds until it comes back. They count while the team is active.</summary>
    public float revivalSecondCount { get; private set; }

    public Observable<Unit> onRevival => m_onRevival;

    /// <summary>Whether it has lost the team.</summary>
    public Observable<bool> onChangeLeave => m_onChangeLeave;

    public Observable<FormationMember> onSkillFinished => m_onSkillFinished;

    /// <summary>It wants to use a unique skill by itself. Whoever listens starts it, as if the player had.</summary>
    public Observable<int> onAutoRunUniqueSkill => m_onAutoRunUniqueSkill;

    /// <summary>Whether the player could ask for a unique skill now, by its slot: its button may be off although the body could use it.</summary>
    public Func<int, bool> isSkillOffered { get; set; } = static _ => true;

    private PotentialParameter stones => m_desc.potentialResult.passivePotentialParameter;

    public void Initialize(Description desc)
    {
        m_desc = desc;
        glimbleRing = sceneObject.FindInChildren<GlimbleRing>(includeInactive: true);
        m_ringScale = glimbleRing?.transform.localScale ?? Vector3.One;
        m_intructEffect = CreateHiddenEffect(IntructEffectTypes[formationIndex], transform);

        transform.localScale = new(stones.bodyScale);
        characterComponent = sceneObject.Add<CharacterComponent>();
        characterComponent.Initialize(new()
        {
            common = desc.common,
            parameter = desc.parameter,
            aiStatus = m_AIStatus,
            characterSettingParameter = desc.characterSettingParameter,
            isIgnoreDead = desc.isIgnoreDead,
        });
        characterComponent.entry.userData[UserDataKey_FormationManagerDistance] = 0;
        characterComponent.SetupBehaviourTree(CreateAIRootNode());

        m_fallenMark = FallenMark.Create();
        if (originalParameter.monsterNo == MemberParameters.MIMIC && !desc.isIgnoreMimic)
            m_mimicReveal = new(this, desc.common.glimbleObjectFactory);
        m_revivalSecond = desc.owner.revivalData.revivalSecond * MathF.Max(1 + stones.revivalTimePercent, 0);
        Subscribe();
    }

    /// <summary>The battle begins.</summary>
    public void Ready()
    {
        if (m_mimicReveal != null)
            Run(m_mimicReveal.PlayTransformEffect());
        else
            characterComponent.glimbleAnimation.ChangeMove(1);
    }

    public void Terminate()
    {
        effects.Delete(m_intructEffect);
        m_mimicReveal?.Terminate();
        Destroy(capsphere);
    }

    public void NotifyLeave(bool isLeave)
    {
        if (m_isLeave == isLeave)
            return;
        m_isLeave = isLeave;
        m_onChangeLeave.OnNext(isLeave);
    }

    /// <summary>Has it fight somebody.</summary>
    public void ReserveTargetting(SceneObject targetObject) =>
        characterComponent.ReserveTarget(new() { target = targetObject, priority = (int)TargetingPriority.Force, life = -1 });

    public bool IsSkillRunningBind() => characterComponent.skill.isSkillRunningBind;

    /// <summary>Shows that it does what the player wants.</summary>
    public void PlayIntructEffect()
    {
        if (m_intructEffect is not EffectSimple effect)
            return;
        effect.sceneObject.SetActive(true);
        effect.Play();
    }

    public void OnDeadReserve(float revivalSecondCount, bool isPlaySE) => OnDeadReserve(revivalSecondCount, transform.position, isPlaySE);

    /// <summary>It begins to fall. A resumed battle calls this for those who were down.</summary>
    public void OnDeadReserve(float revivalSecondCount, Vector3 position, bool isPlaySE)
    {
        this.revivalSecondCount = revivalSecondCount;
        capsphere.transform.position = position + Vector3.UnitY;
        characterComponent.navMeshAgent.isSolid = false;
        ScaleRing(0);
        if (!isPlaySE)
            return;
        characterComponent.PlayVoice(SoundManager.VoiceType.Dead);
        EventID.Play_SE_BATTLE_DEAD.Post(sceneObject);
    }

    /// <summary>It has fallen.</summary>
    public void OnDead()
    {
        m_fallenMark.Throw(transform.position);
        m_revivalProgress.Value = CalculateRevivalProgress();
        m_isLeave = false;
    }

    public float CalculateRevivalProgress() => m_revivalSecond > 0 ? 1 - revivalSecondCount / m_revivalSecond : 1;

    protected override void OnUpdate()
    {
        if (!characterComponent.isActive)
            return;
        if (m_AIStatus.lifeState == AIStatus.LifeState.Dead)
            CountRevival();
        else if (m_AIStatus is { lifeState: AIStatus.LifeState.Alive, actionState: AIStatus.ActionState.Idle } && !IsSkillRunningBind())
            characterComponent.navMeshAgent.SetDestination(m_desc.formationData.CalculateFormationPosition(m_desc.owner.transform, formationIndex));
    }

    private void Subscribe()
    {
        characterComponent.onTargetingCondition += target =>
            characterComponent.isAlive && !IsSkillRunningBind() && target.target!.layer != LayerIndex.Self;
        characterComponent.skill.onSkillStarted.Subscribe(OnSkillStarted).AddTo(this);
        characterComponent.skill.onSkillFinished.Subscribe(_ => m_onSkillFinished.OnNext(this)).AddTo(this);
        characterComponent.onDeadReserve.Subscribe(_ => OnDeadReserve(m_revivalSecond, isPlaySE: true)).AddTo(this);
        characterComponent.onDead.Subscribe(_ => OnDead()).AddTo(this);
    }

    private void OnSkillStarted(int index)
    {
        if (index is < (int)SkillIndex.UniqStart or > (int)SkillIndex.UniqMax)
            return;
        CountSkill(index, 1);
        PlayIntructEffect();
    }

    /// <summary>For awards. A battle that goes on counts what was used before it was broken off.</summary>
    internal void CountSkill(int index, int uses)
    {
        if (uses > 0)
            m_useSkillCountDictionary[index] = m_useSkillCountDictionary.GetValueOrDefault(index) + uses;
    }

    private void CountRevival()
    {
        revivalSecondCount = MathF.Max(revivalSecondCount - Time.delta, 0);
        m_revivalProgress.Value = CalculateRevivalProgress();
        if (revivalSecondCount == 0)
            Run(Revive());
    }

    private async Flow Revive()
    {
        m_AIStatus.lifeState = AIStatus.LifeState.Revival;
        characterComponent.navMeshAgent.Warp(capsphere.transform.position);
        characterComponent.navMeshAgent.isSolid = true;
        characterComponent.RequestMotion(Motion.Return);
        effects.Create(Types.E_EF_Return, transform.position, transform.rotation);
        characterComponent.PlayVoice(SoundManager.VoiceType.Resurrect);
        capsphere.SetActive(false);
        characterComponent.RequestShadowRevival();
        ScaleRing(1);
        await Step.Seconds(REVIVAL_SECOND);

        characterComponent.ApplyRevival(
            m_desc.owner.revivalData.CalculateRecoverHp(parameter.max.hp, m_desc.owner.revivalCount, stones.revivalRecoverPercent));
        m_onRevival.OnNext(Unit.Default);
    }

    private void ScaleRing(float share)
    {
        if (glimbleRing != null)
            Tweens.Scale(glimbleRing.transform, share * m_ringScale, RING_SECOND);
    }

    /// <summary>Fights whoever is its target, goes back to the team when it has lost it, or does nothing.</summary>
    private RootNode CreateAIRootNode()
    {
        var id = sceneObject.id;
        var turn = new ActionNode_TurnToSmooth(id, 0.5f);
        var limit = m_desc.leaveDistanceLimit * m_desc.leaveDistanceLimit;
        return new(Selector(
            If(() => characterComponent.IsAlive() && m_AIStatus.IsInAction() && !IsSkillRunningBind(), Selector(
                If(() => characterComponent.IsAlive() && characterComponent.IsNearSkillDistance(m_AIStatus.targetGameObjectID, (int)SkillIndex.Normal),
                    Sequence(turn, new ActionNode_TurnTo(id), new ActionNode_SkillAttackSelf(id, m_desc.common, slot => isSkillOffered(slot), m_onAutoRunUniqueSkill))),
                Sequence(new ActionNode_MoveTo(id, SkillIndex.Normal), turn))),
            If(() => characterComponent.IsAlive() && !IsSkillRunningBind() && characterComponent.entry.userData[UserDataKey_FormationManagerDistance] >= limit,
                new ActionNode_MoveTarget(id, m_desc.owner.sceneObject, limit)),
            new ActionNode_Wait(id, 0)));
    }

    /// <summary>One that it plays again and again by itself.</summary>
    internal static EffectBase? CreateHiddenEffect(Types type, Transform parent)
    {
        if (effects.Create(type, Vector3.Zero, Quaternion.Identity, isAutoDelete: false) is not { } effect)
            return null;
        effect.sceneObject.SetActive(false);
        effect.transform.SetParentClean(parent);
        return effect;
    }

    public sealed class Description
    {
        public required CharacterComponent.CommonDescription common;
        public required Parameter parameter;
        public required Parameter originalParameter;
        public required FormationManager owner;
        public required PotentialCalculator.Result potentialResult;
        public required CharacterSettingParameter characterSettingParameter;

        /// <summary>From here on it runs back to the team.</summary>
        public float leaveDistanceLimit;

        public int storageIndex = -1;
        public bool isIgnoreDead;
        public int formationIndex = -1;
        public required TeamFormation formationData;

        /// <summary>The mimic has changed its shape already.</summary>
        public bool isIgnoreMimic;
    }
}
