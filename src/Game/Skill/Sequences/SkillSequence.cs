namespace Kelvo.Battle.Skill;

/// <summary>
/// One skill of one body. A use runs the skill's three sequences one after another, and all of them again as often as the
/// user's stones say.
/// </summary>
public sealed class SkillSequence
{
    /// <summary>Leaves room between the ids of two passes.</summary>
    private const int ROOT_ID_STEP = 256;

    private readonly SkillCommandSequence[] m_commandSequences = new SkillCommandSequence[SkillDataParser.SEQUENCE_NUM];
    private readonly IAttackable m_attackable;
    private readonly SkillDataResource m_dataResource;
    private readonly Subject<float> m_skillFinishedSubject = new();
    private readonly Subject<Unit> m_onMoveEnabled = new();
    private readonly int m_loopNum;
    private int m_loopCount;
    private int m_current;

    public SkillSequence(Description desc)
    {
        index = desc.index;
        m_attackable = desc.attackable;
        m_loopNum = desc.potentialResult.passivePotentialParameter.skillLoopNum + desc.potentialResult.skillLinkPotentialParameters[index].skillLoopNum;

        var offset = 0;
        SkillDataParser.ParseSkillDataHeader(out var parsed, desc.skillData, ref offset);
        header = parsed;
        m_dataResource = desc.skillDataResourceSet.datas[(int)header.id];
        for (byte i = 0; i < SkillDataParser.SEQUENCE_NUM; i++)
            m_commandSequences[i] = new(desc, header, m_dataResource, i, ref offset, () => m_onMoveEnabled.OnNext(Unit.Default));
    }

    /// <summary>The skill's slot.</summary>
    public int index { get; }

    public SkillDataHeader header { get; }

    /// <summary>The skill does nothing but heal its user.</summary>
    public bool isHeal => m_dataResource.isHeal;

    /// <summary>The share of its HP that the skill costs its user.</summary>
    public float cost => m_dataResource.cost;

    /// <summary>The skill is in use.</summary>
    public bool isStarted { get; private set; }

    /// <summary>A use has come to its end; the value is the skill's rest in seconds without any stones.</summary>
    public Observable<float> OnSkillFinished => m_skillFinishedSubject;

    /// <summary>The user may walk while the rest of the skill goes on.</summary>
    public Observable<Unit> onMoveEnabled => m_onMoveEnabled;

    /// <summary>Begins a pass. <see cref="Clear"/> first for a new use.</summary>
    public void Start()
    {
        ResetSequences();
        m_current = 0;
        isStarted = true;
    }

    /// <summary>Breaks the use off. Nobody is told.</summary>
    public void Clear()
    {
        ResetSequences();
        m_loopCount = m_current = 0;
        isStarted = false;
    }

    /// <summary>One frame. True when the use is over, or when there is none.</summary>
    public bool Execute()
    {
        if (!isStarted)
            return true;
        if (!m_commandSequences[m_current].Execute(m_loopCount * ROOT_ID_STEP, isLastPass: m_loopCount == m_loopNum))
            return false;

        if (GetMotion(header.attackAnimeType, m_current) is { } motion)
            m_attackable.RequestMotion(motion);
        if (++m_current < m_commandSequences.Length)
            return false;
        if (m_loopCount < m_loopNum)
        {
            m_loopCount++;
            Start();
            return false;
        }

        m_loopCount = 0;
        isStarted = false;
        m_attackable.RequestMotion(Motion.Idle);
        m_skillFinishedSubject.OnNext(m_dataResource.chargeSecond);
        return true;
    }

    /// <summary>What the body does once a sequence is over. The motion of the blow belongs between start and main.</summary>
    private static Motion? GetMotion(AttackAnimeType type, int finishedSequence) => (type, finishedSequence) switch
    {
        (AttackAnimeType.OneTime, 0) => Motion.Attack,
        (AttackAnimeType.OneTimeJoy, 0) => Motion.Joy,
        (AttackAnimeType.OneTimeSuffer, 0) => Motion.Suffer,
        (AttackAnimeType.Loop, 0) => Motion.AttackStart,
        (AttackAnimeType.Loop, 1) => Motion.AttackEnd,
        (AttackAnimeType.LoopDash, 0) => Motion.DashStart,
        (AttackAnimeType.LoopDash, 1) => Motion.DashEnd,
        (AttackAnimeType.LoopJump, 0) => Motion.JumpStart,
        (AttackAnimeType.LoopJump, 1) => Motion.JumpEnd,
        (AttackAnimeType.LoopSmall, 0) => Motion.SmallStart,
        (AttackAnimeType.LoopSmall, 1) => Motion.SmallEnd,
        (AttackAnimeType.LoopTurm360, 0) => Motion.Turn360Start,
        (AttackAnimeType.LoopTurm360, 1) => Motion.Turn360End,
        _ => null,
    };

    private void ResetSequences()
    {
        foreach (var sequence in m_commandSequences)
            sequence.Reset();
    }

    /// <summary>Who uses the skill, and in which slot it lies.</summary>
    public sealed class Description
    {
        public required int index;
        public required SkillDataResourceSet skillDataResourceSet;
        public required SceneObject owner;
        public required IAttackable attackable;
        public required IAdditionalEffectable additionalEffectable;
        public required SkillCommandFactory commandFactory;
        public required byte[] skillData;
        public required PotentialCalculator.Result potentialResult;
        public required Parameter parameter;
        public required MiscData.Battle.Damage damageSettings;
        public required EffectDataSet effects;
    }
}
