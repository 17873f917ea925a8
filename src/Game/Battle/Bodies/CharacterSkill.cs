namespace Kelvo.Battle.Character;

/// <summary>
/// The skills of one body: which may start, how long it rests after them, and the one that waits for its turn. The ordinary
/// attack has a rest of its own; all others share one, and hold the body while they run.
/// </summary>
public sealed class CharacterSkill
{
    /// <summary>Seconds that remain of the rest after a skill, whatever stones say: its button needs them to come up again.</summary>
    public const float REST_MIN = 1;

    private const int NONE = -1;

    /// <summary>Who has as much of its life needs no healing.</summary>
    private const float NEARLY_WHOLE = 0.7f;

    /// <summary>Others strike between the choice of a skill and its price: so much life has to be left.</summary>
    private const float RESERVE = 0.1f;

    /// <summary>What every body has besides the skills of its board, from slot 4 on.</summary>
    private static readonly SkillID[] SpecialSkillIDs = [SkillID.Panic, SkillID.Paralysis, SkillID.BackStep_0, SkillID.BackStep_1, SkillID.BackStep_2];

    private static readonly Predicate<ISkillAdditionalEffect> s_isFinished = static effect => effect.IsFinished();

    private readonly CharacterComponent m_owner;
    private readonly PotentialCalculator.Result m_potentialResult;
    private readonly List<SkillSequence> m_skillSequences = new((int)SkillIndex.SpecialMax);
    private readonly List<ISkillAdditionalEffect> m_additionalEffects = [];
    private readonly ReactiveProperty<float> m_chargeSecondCount = new();
    private readonly ReactiveProperty<float> m_chargeProgress = new();
    private readonly ReactiveProperty<float> m_chargeSecondCountNormal = new();
    private readonly Subject<int> m_skillFinishedSubject = new();
    private readonly Subject<int> m_skillStartedSubject = new();
    private float m_chargeSecond;
    private int m_reserveSkillIndex = NONE;

    public CharacterSkill(Desctiption desc)
    {
        m_owner = desc.owner;
        m_potentialResult = desc.potentialResult;

        // Empty places of the board leave no gap: the next skill takes their slot.
        for (var place = SkillIndex.Normal; place <= SkillIndex.UniqMax; place++)
            if (m_owner.parameter.potentialConnectMap.GetSkillID(place) is not SkillID.Invalid and var skillID)
                Add(m_skillSequences.Count, skillID);
        for (var i = 0; i < SpecialSkillIDs.Length; i++)
            Add((int)SkillIndex.SpecialStart + i, SpecialSkillIDs[i]);

        void Add(int index, SkillID skillID) => m_skillSequences.Add(CreateSkillSequence(index, skillID, desc));
    }

    /// <summary>A skill other than the ordinary attack holds the body.</summary>
    public bool isSkillRunningBind { get; private set; }

    /// <summary>As long as it lasts, nothing hurts: whoever sees a strong blow coming can get out of its way.</summary>
    public bool isSteppingBack
    {
        get
        {
            foreach (var sequence in m_skillSequences)
                if (sequence.index >= (int)SkillIndex.BackStep_0 && sequence.isStarted)
                    return true;
            return false;
        }
    }

    /// <summary>Seconds of rest left for all skills but the ordinary attack.</summary>
    public ReadOnlyReactiveProperty<float> chargeSecondCount => m_chargeSecondCount;

    /// <summary>The same from 0 to 1.</summary>
    public ReadOnlyReactiveProperty<float> chargeProgress => m_chargeProgress;

    public ReadOnlyReactiveProperty<float> chargeSecondCountNormal => m_chargeSecondCountNormal;

    public bool isChargeTime => m_chargeSecondCount.Value > 0;

    /// <summary>The skills that the creature has from its board.</summary>
    public int skillCount => m_skillSequences.Count - SpecialSkillIDs.Length;

    // Both tell the slot.
    public Observable<int> onSkillFinished => m_skillFinishedSubject;
    public Observable<int> onSkillStarted => m_skillStartedSubject;

    /// <summary>One frame of all that runs.</summary>
    public void Update()
    {
        foreach (var sequence in m_skillSequences)
            if (sequence.isStarted)
                sequence.Execute();
        RunReservedSkill();
        UpdateCharge();
        UpdateAdditionalEffects();
    }

    /// <summary>Starts a skill, whatever else runs. Ask <see cref="CharacterComponent.RunSkill"/>: it prepares the body, too.</summary>
    public void RunSkill(int index)
    {
        if (GetSkillSequence(index) is not { } sequence)
            return;
        if (index != (int)SkillIndex.Normal)
        {
            isSkillRunningBind = true;
            GetSkillSequence((int)SkillIndex.Normal)?.Clear();
        }
        sequence.Clear();
        sequence.Start();
        m_skillStartedSubject.OnNext(index);
    }

    public bool CanRunSkill(int index, bool isIgnoreReserve)
    {
        var isNormal = index == (int)SkillIndex.Normal;
        var charge = isNormal ? m_chargeSecondCountNormal : m_chargeSecondCount;
        if (charge.Value > 0 || isSkillRunningBind)
            return false;
        var isBusy = isNormal ? GetSkillSequence(index) is { isStarted: true } : IsRunningAnySkill();
        // Until the skill that waits has rested, its user goes on striking.
        return !isBusy && (isIgnoreReserve || m_reserveSkillIndex == NONE || isNormal && isChargeTime);
    }

    /// <summary>For those who choose by themselves: a skill that only heals can wait until its user has lost something, and none may knock its user out.</summary>
    public bool IsWorthwhile(int index) => GetSkillSequence(index) is not { } skill
        || (skill.cost == 0 || skill.cost + RESERVE < m_owner.parameter.CalculateHPRatio()) && !(skill.isHeal && m_owner.parameter.IsOrMoreHP(NEARLY_WHOLE));

    public void ReserveSkill(int index) => m_reserveSkillIndex = index;
    public bool CanReserveSkill(int index) => m_reserveSkillIndex == NONE && !isChargeTime;

    /// <summary>Breaks everything off and has the body rested. What others have done to it goes on.</summary>
    public void Clear()
    {
        foreach (var sequence in m_skillSequences)
            if (sequence.isStarted)
                sequence.Clear();
        m_chargeSecond = m_chargeSecondCount.Value = m_chargeProgress.Value = m_chargeSecondCountNormal.Value = 0;
        isSkillRunningBind = false;
        m_reserveSkillIndex = NONE;
    }

    public SkillSequence? GetSkillSequence(int index)
    {
        foreach (var sequence in m_skillSequences)
            if (sequence.index == index)
                return sequence;
        return null;
    }

    public int GetUniqSkillCount() => skillCount - 1;

    public bool IsRunningAnySkill()
    {
        foreach (var sequence in m_skillSequences)
            if (sequence.isStarted)
                return true;
        return false;
    }

    /// <summary>How far a skill reaches.</summary>
    public float GetDistance(int index)
    {
        if (GetSkillSequence(index) is not { } sequence)
            return 0;
        var (passive, link) = (m_potentialResult.passivePotentialParameter, m_potentialResult.skillLinkPotentialParameters[index]);
        return PotentialCalculator.CalculateValue(
            sequence.header.distance, passive.distance, link.distance, passive.distancePercent, link.distancePercent);
    }

    /// <summary>How long the body rests after a skill.</summary>
    public float CalculateChargeSecond(SkillSequence sequence, float baseSecond)
    {
        var (passive, link) = (m_potentialResult.passivePotentialParameter, m_potentialResult.skillLinkPotentialParameters[sequence.index]);
        var skillType = (int)sequence.header.type;
        var (type1, type2) = ((int)m_owner.parameter.type1, (int)m_owner.parameter.type2);

        var second = passive.chargeSecond + passive.glimTypeValues[type1].chargeSecond;
        var percent = passive.chargeSecondPercent + passive.glimTypeValues[type1].chargeSecondPercent + passive.glimTypeValues[skillType].chargeSecondPercentSkillType;
        if (type2 != type1)
        {
            second += passive.glimTypeValues[type2].chargeSecond;
            percent += passive.glimTypeValues[type2].chargeSecondPercent;
        }
        if (sequence.index == (int)SkillIndex.Normal)
            percent += passive.chargeSecondPercentNormalSkill;
        var rest = PotentialCalculator.CalculateValue(
            baseSecond, second, link.chargeSecond, percent, link.chargeSecondPercent + link.glimTypeValues[skillType].chargeSecondPercentSkillType);
        return sequence.index == (int)SkillIndex.Normal ? rest : MathF.Max(REST_MIN, rest);
    }

    public bool HasAdditionalEffect(ISkillAdditionalEffect effect)
    {
        foreach (var running in m_additionalEffects)
            if (running.id == effect.id)
                return true;
        return false;
    }

    public void AddAdditionalEffect(ISkillAdditionalEffect effect) => m_additionalEffects.Add(effect);

    private SkillSequence CreateSkillSequence(int index, SkillID skillID, Desctiption desc)
    {
        var sequence = new SkillSequence(new()
        {
            index = index,
            skillDataResourceSet = desc.skillDataManager.resources,
            owner = m_owner.sceneObject,
            attackable = m_owner,
            additionalEffectable = m_owner,
            commandFactory = desc.skillCommandFactory,
            skillData = desc.skillDataManager.Load(skillID),
            potentialResult = m_potentialResult,
            parameter = m_owner.parameter,
            damageSettings = desc.damageSettings,
            effects = desc.effects,
        });
        sequence.OnSkillFinished.Subscribe(second => Finish(sequence, CalculateChargeSecond(sequence, second)));
        sequence.onMoveEnabled.Subscribe(_ => isSkillRunningBind = false);
        return sequence;
    }

    private void Finish(SkillSequence sequence, float chargeSecond)
    {
        switch ((SkillIndex)sequence.index)
        {
            case SkillIndex.Normal:
                m_chargeSecondCountNormal.Value = chargeSecond;
                break;
            // Neither a step aside nor what an ailment makes of an attack shortens the rest, and a step does not delay the skill that waits for it.
            // A skill that goes on by itself brings its own rest, and its user is free meanwhile.
            case >= SkillIndex.SpecialStart when chargeSecond < m_chargeSecondCount.Value:
            case >= SkillIndex.BackStep_0 when m_reserveSkillIndex != NONE || IsRunningAnySkill():
                break;
            default:
                m_chargeSecond = m_chargeSecondCount.Value = chargeSecond;
                break;
        }
        isSkillRunningBind = isSteppingBack; // a lasting skill may end while its user jumps
        m_skillFinishedSubject.OnNext(sequence.index);
    }

    private void RunReservedSkill()
    {
        if (m_reserveSkillIndex == NONE || !CanRunSkill(m_reserveSkillIndex, isIgnoreReserve: true))
            return;
        // If conditions forbid it now, it does not come back by itself.
        var index = m_reserveSkillIndex;
        m_reserveSkillIndex = NONE;
        m_owner.RunSkill(index);
    }

    private void UpdateCharge()
    {
        if (m_chargeSecondCount.Value > 0)
        {
            var left = m_chargeSecondCount.Value - Time.delta;
            m_chargeProgress.Value = left < 0 ? 1 : 1 - left / m_chargeSecond;
            m_chargeSecondCount.Value = MathF.Max(left, 0);
        }
        if (m_chargeSecondCountNormal.Value > 0)
            m_chargeSecondCountNormal.Value = MathF.Max(m_chargeSecondCountNormal.Value - Time.delta, 0);
    }

    private void UpdateAdditionalEffects()
    {
        var hasFinished = false;
        foreach (var effect in m_additionalEffects)
            if (effect.Update())
            {
                effect.Terminate();
                hasFinished = true;
            }
        if (hasFinished)
            m_additionalEffects.RemoveAll(s_isFinished);
    }

    public sealed class Desctiption
    {
        public required CharacterComponent owner;
        public required SkillDataManager skillDataManager;
        public required SkillCommandFactory skillCommandFactory;
        public required PotentialCalculator.Result potentialResult;
        public required MiscData.Battle.Damage damageSettings;
        public required EffectDataSet effects;
    }
}
