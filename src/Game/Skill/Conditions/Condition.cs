namespace Kelvo.Glimble.Condition;

/// <summary>
/// The states that a body is in: which take hold, how long they last, what they do to its stats, and which skills and
/// movements they forbid. Each state can be there up to four times; their values add up.
/// </summary>
/// <param name="playEffect">Plays a visual effect once on the given place; the effect pool does unless told otherwise.</param>
public sealed class Condition(Action<Types, Transform?>? playEffect = null)
{
    public const int PARAMETER_MAX = 4;
    private const int TYPE_MAX = (int)ConditionType.Max;
    private const int SKILL_CHANGE_PERCENT = 50;

    // Chances are sums of decimal fractions. Without this, 0.5 - 0.2 would hold in 31 of 100 draws.
    private const float CHANCE_TOLERANCE = 0.001f;

    private readonly Parameter[,] m_datas = new Parameter[TYPE_MAX, PARAMETER_MAX];
    private readonly List<ConditionType> m_activeTypes = new(TYPE_MAX);
    private readonly ParameterVariable m_stats = new();
    private readonly ConditionEffect m_reminder = new();
    private readonly Subject<BuffShareData> m_buffShareSubject = new();
    private readonly Action<Types, Transform?> m_playEffect = playEffect ?? PlayEffect;

    private ConditionDataSet m_conditionDataSet = null!;
    private ConditionTypeDataSet m_conditionTypeDataSet = null!;
    private ConditionParameter m_conditionParameter = null!;
    private Glimble.Parameter m_glimbleParameter = null!;

    public enum ValueType { A, B }

    /// <summary>Buffs of this body that its whole side shall receive.</summary>
    public Observable<BuffShareData> onBuffShare => m_buffShareSubject;

    public void Initialize(ConditionDataSet dataSet, ConditionTypeDataSet typeDataSet, ConditionParameter conditionParameter, Glimble.Parameter glimbleParameter)
    {
        m_conditionDataSet = dataSet;
        m_conditionTypeDataSet = typeDataSet;
        m_conditionParameter = conditionParameter;
        m_glimbleParameter = glimbleParameter;
        for (var type = 0; type < TYPE_MAX; type++)
            for (var index = 0; index < PARAMETER_MAX; index++)
                m_datas[type, index] = new();
    }

    /// <summary>Once a frame. True when a state has ended.</summary>
    public bool UpdateCondition()
    {
        var hasEnded = false;
        foreach (var data in m_datas)
        {
            if (!data.isActive)
                continue;
            data.time -= Time.delta;
            if (data.isActive)
                continue;
            data.Clear();
            hasEnded = true;
        }
        if (hasEnded)
            ApplyGlimbleParameter();

        if (m_reminder.Update(Time.delta))
            m_playEffect(m_conditionTypeDataSet.GetData(m_reminder.type).m_effectType, m_reminder.parent);
        return hasEnded;
    }

    public void ApplyCondition(ApplyConditionArguments args)
    {
        if (m_conditionDataSet.GetData(args.dataID) is not { } data)
            return;
        var typeData = m_conditionTypeDataSet.GetData(data.m_type);
        var (chance, time) = CalculateChanceAndTime(data, typeData.m_category, args);

        // Drawn before the other tests, so that the generator goes on alike whether they refuse or not.
        if (!args.isForce && chance * 100 <= Rng.Range(0, 100) + CHANCE_TOLERANCE)
            return;
        // Stones can leave nothing of it. What never begins would never end either.
        if (time <= 0)
            return;
        if (typeData.IsResistFromGlimbleType(m_glimbleParameter.type1, m_glimbleParameter.type2))
            return;
        if (!typeData.m_force && IsGroupActive(typeData.m_groupID))
            return;
        if (typeData is { m_force: true, m_category: ConditionTypeData.Category.BadStatus })
            Clear(ConditionTypeData.Category.BadStatus);

        AddConditionParameter(data, time, args);
        m_playEffect(typeData.m_effectType, args.parent);
        if (HasReminder(data.m_type))
            m_reminder.Start(data.m_type, args.parent);
        ApplyGlimbleParameter();

        if (typeData.m_category == ConditionTypeData.Category.Buff && !args.isReceiveShare && args.buffSharePercent > 0)
            m_buffShareSubject.OnNext(new(args.dataID, args.attackValue, time, args.buffSharePercent));
    }

    /// <summary>Whether the skill in a slot may start at all.</summary>
    public bool CanSkill(int index) => FindObstacle(index) == ConditionType.None;

    /// <summary>The state that forbids the skill in a slot, if one does.</summary>
    public ConditionType FindObstacle(int index)
    {
        foreach (var type in (ReadOnlySpan<ConditionType>)[ConditionType.Freeze, ConditionType.Sleep, ConditionType.Sleep_Force])
            if (IsActive(type))
                return type;
        if (index != (int)SkillIndex.Normal)
            for (var i = 0; i < PARAMETER_MAX; i++)
                if (m_datas[(int)ConditionType.Stillbind, i].value_A == index)
                    return ConditionType.Stillbind;
        return ConditionType.None;
    }

    /// <summary>The slot that runs when one is asked for: states may put another skill in its place.</summary>
    public int TrySkillChange(int index)
    {
        if (IsActive(ConditionType.Panic) && Rng.Range(0, 100) < SKILL_CHANGE_PERCENT)
            return (int)SkillIndex.Condition_Panic;
        if (IsActive(ConditionType.Paralysis) && Rng.Range(0, 100) < SKILL_CHANGE_PERCENT)
            return (int)SkillIndex.Condition_Paralysis;
        return index;
    }

    public bool CanMove() => !IsActive(ConditionType.Freeze) && !IsActive(ConditionType.Sleep);

    /// <summary>The state that stops the body altogether, if it is in one.</summary>
    public ConditionType GetActiveSpecialStatusType()
    {
        for (var type = ConditionType.None + 1; type < ConditionType.Max; type++)
            if (m_conditionTypeDataSet.GetData(type).m_groupID == ConditionTypeData.SPECIAL_GROUP && IsActive(type))
                return type;
        return ConditionType.None;
    }

    public bool IsActive(ConditionType type)
    {
        for (var i = 0; i < PARAMETER_MAX; i++)
            if (m_datas[(int)type, i].isActive)
                return true;
        return false;
    }

    public bool IsActive(ConditionID id) => m_conditionDataSet.GetData(id) is { } data && IsActive(data.m_type);

    public bool IsActive(ConditionTypeData.Category category)
    {
        for (var type = ConditionType.None + 1; type < ConditionType.Max; type++)
            if (m_conditionTypeDataSet.GetData(type).m_category == category && IsActive(type))
                return true;
        return false;
    }

    public bool IsActive()
    {
        for (var type = ConditionType.None + 1; type < ConditionType.Max; type++)
            if (IsActive(type))
                return true;
        return false;
    }

    /// <summary>In ascending order. The list is used again by the next call.</summary>
    public List<ConditionType> GetActiveTypes()
    {
        m_activeTypes.Clear();
        for (var type = ConditionType.None + 1; type < ConditionType.Max; type++)
            if (IsActive(type))
                m_activeTypes.Add(type);
        return m_activeTypes;
    }

    /// <summary>How much is left of the state, from 1 down to 0.</summary>
    public float GetActiveTimeRatio(ConditionType type)
    {
        var ratio = 0f;
        for (var i = 0; i < PARAMETER_MAX; i++)
            if (m_datas[(int)type, i] is { isActive: true } data)
                ratio = Math.Max(ratio, data.time / data.timeMax);
        return ratio;
    }

    public float GetDataSum(ConditionType type, ValueType valueType)
    {
        var sum = 0f;
        for (var i = 0; i < PARAMETER_MAX; i++)
            sum += valueType == ValueType.A ? m_datas[(int)type, i].value_A : m_datas[(int)type, i].value_B;
        return sum;
    }

    public void Clear(ConditionTypeData.Category category)
    {
        for (var type = ConditionType.None + 1; type < ConditionType.Max; type++)
            if (m_conditionTypeDataSet.GetData(type).m_category == category)
                for (var i = 0; i < PARAMETER_MAX; i++)
                    m_datas[(int)type, i].Clear();
        ApplyGlimbleParameter();
    }

    public void Clear()
    {
        foreach (var data in m_datas)
            data.Clear();
        ApplyGlimbleParameter();
    }

    /// <summary>Gives each icon the picture of the next active type and hides those that are left.</summary>
    /// <param name="activeTypes">What to show, in this order.</param>
    /// <param name="conditionSprites">By type.</param>
    /// <param name="conditionIcons">They empty while the state lasts.</param>
    /// <param name="conditionBGIcons">They stay full behind them.</param>
    public static void ChangeIcons(
        List<ConditionType> activeTypes, IReadOnlyList<Sprite?> conditionSprites, IReadOnlyList<Image> conditionIcons, IReadOnlyList<Image> conditionBGIcons)
    {
        for (var i = 0; i < conditionIcons.Count; i++)
        {
            var isShown = i < activeTypes.Count;
            conditionBGIcons[i].sceneObject.SetActive(isShown);
            if (isShown)
                conditionIcons[i].sprite = conditionBGIcons[i].sprite = conditionSprites[(int)activeTypes[i]];
        }
    }

    /// <summary>Lets the icons show how much is left, in the order that <see cref="GetActiveTypes"/> gives.</summary>
    public void UpdateIcons(IReadOnlyList<Image> conditionIcons)
    {
        var icon = 0;
        for (var type = ConditionType.None + 1; type < ConditionType.Max && icon < conditionIcons.Count; type++)
            if (GetActiveTimeRatio(type) is > 0 and var ratio)
                conditionIcons[icon++].fillAmount = ratio;
    }

    private (float chance, float time) CalculateChanceAndTime(ConditionData data, ConditionTypeData.Category category, ApplyConditionArguments args)
    {
        var conditionPercent = args.potentialResult?.passivePotentialParameter.conditionPercent[(int)data.m_type] ?? 0;
        var chance = data.m_ratio * args.activeRatio * Math.Max(0, 1 + conditionPercent);
        return category == ConditionTypeData.Category.Buff
            ? (chance * args.buffProbPercent, data.m_time * args.buffTimePercent)
            : (Math.Clamp(chance * args.debuffProbPercent, 0, 1) - m_glimbleParameter.calc.resistPercent, data.m_time * args.debuffTimePercent);
    }

    private bool IsGroupActive(int groupID)
    {
        if (groupID == 0)
            return false;
        for (var type = ConditionType.None; type < ConditionType.Max; type++)
            if (m_conditionTypeDataSet.GetData(type).m_groupID == groupID && IsActive(type))
                return true;
        return false;
    }

    /// <summary>Into a free place, or in place of what ends first.</summary>
    private void AddConditionParameter(ConditionData data, float time, ApplyConditionArguments args)
    {
        var place = m_datas[(int)data.m_type, 0];
        for (var i = 1; i < PARAMETER_MAX && place.isActive; i++)
            if (m_datas[(int)data.m_type, i] is var other && other.time < place.time)
                place = other;

        place.timeMax = place.time = time;
        place.value_A = data.m_Value_A;
        place.value_B = data.m_Value_B;
        if (data.m_type is ConditionType.Poison or ConditionType.Burn)
            place.value_A *= args.attackValue;
        else if (data.m_type == ConditionType.Stillbind)
            place.value_A = (int)SkillIndex.UniqStart + Rng.Range(0, args.skillNum);
        else if (args.isReceiveShare)
        {
            place.timeMax = place.time = args.buffShareTime;
            place.value_A *= args.buffSharePercent;
        }
    }

    private void ApplyGlimbleParameter()
    {
        var attackRatio = m_conditionParameter.m_attackRatioClamp.Clamp(
            1 + SumA(ConditionType.DamageBuff) - SumA(ConditionType.DamageDebuff) - GetDataSum(ConditionType.Burn, ValueType.B));
        var damageRatio = m_conditionParameter.m_damageRatioClamp.Clamp(1 - SumA(ConditionType.DefenseBuff) + SumA(ConditionType.DefenseDebuff));
        var moveSpeed = m_conditionParameter.m_moveSpeedClamp.Clamp(
            1 + SumA(ConditionType.SpeedBuff) - SumA(ConditionType.SpeedDebuff) - SumA(ConditionType.Paralysis));
        var resistPercent = m_conditionParameter.m_resistBadConditionClamp.Clamp(SumA(ConditionType.ResistBuff) - SumA(ConditionType.ResistDebuff));

        var max = m_glimbleParameter.max;
        m_stats.hp = m_glimbleParameter.calc.hp;
        m_stats.attackRatio = attackRatio * max.attackRatio;
        m_stats.damageRatio = damageRatio * max.damageRatio;
        m_stats.attack = (int)MathF.Floor(m_stats.attackRatio * max.attack);
        m_stats.moveSpeed = CanMove() ? moveSpeed * max.moveSpeed : 0;
        m_stats.damageOfTimeValue = (int)MathF.Floor(SumA(ConditionType.Poison) + SumA(ConditionType.Burn));
        m_stats.resistPercent = resistPercent + max.resistPercent;
        m_glimbleParameter.ApplyCondition(m_stats);

        // The one that came last may be over before others.
        if (!IsActive(m_reminder.type))
            m_reminder.type = GetActiveTypes().Find(HasReminder);

        float SumA(ConditionType type) => GetDataSum(type, ValueType.A);
    }

    private bool HasReminder(ConditionType type) =>
        m_conditionTypeDataSet.GetData(type).m_category == ConditionTypeData.Category.BadStatus && type is not (ConditionType.Panic or ConditionType.Stillbind);

    private static void PlayEffect(Types effectType, Transform? parent)
    {
        if (effectType != Types.Unknown && parent != null && effects.IsAlive())
            effects.Create(effectType, parent.position, parent.rotation, parent);
    }

    /// <summary>One state that a body is in. It is over when its time is, and then holds nothing.</summary>
    public sealed class Parameter
    {
        public float timeMax;
        public float time;
        public float value_A;
        public float value_B;

        public bool isActive => time > 0;

        public void Clear() => timeMax = time = value_A = value_B = 0;
    }

    /// <summary>What reaches a body when somebody wants to bring it into a state.</summary>
    public sealed class ApplyConditionArguments
    {
        public ConditionID dataID;

        /// <summary>What the skill makes of the state's own chance.</summary>
        public float activeRatio;

        /// <summary>Where the visual effects belong.</summary>
        public Transform? parent;

        /// <summary>The stones of the body itself.</summary>
        public PotentialCalculator.Result? potentialResult;

        /// <summary>How many unique skills the body has.</summary>
        public int skillNum;

        /// <summary>The attacker's attack.</summary>
        public int attackValue;

        /// <summary>Leaves nothing to chance.</summary>
        public bool isForce;

        // What the attacker's stones make of chance and time.
        public float buffProbPercent = 1;
        public float buffTimePercent = 1;
        public float debuffProbPercent = 1;
        public float debuffTimePercent = 1;

        /// <summary>The part of a buff that the user's side receives; 0 for none.</summary>
        public float buffSharePercent;

        public float buffShareTime;

        /// <summary>An ally has passed this buff on. It goes no further.</summary>
        public bool isReceiveShare;
    }

    /// <summary>A buff to pass on to the whole side.</summary>
    public sealed record BuffShareData(ConditionID dataID, int attackValue, float time, float buffSharePercent);

    /// <summary>Reminds of an ailment from time to time.</summary>
    private sealed class ConditionEffect
    {
        private const float INTERVAL = 3;

        private float m_timer;

        /// <summary>None when there is nothing to remind of.</summary>
        public ConditionType type { get; set; }
        public Transform? parent { get; private set; }

        public void Start(ConditionType type, Transform? parent)
        {
            this.type = type;
            this.parent = parent;
            m_timer = 0;
        }

        /// <summary>Whether it is time to show the effect again.</summary>
        public bool Update(float delta)
        {
            if (type == ConditionType.None)
                return false;
            m_timer += delta;
            if (m_timer < INTERVAL)
                return false;
            m_timer = 0;
            return true;
        }
    }
}
