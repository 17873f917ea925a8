namespace Kelvo.Glimble;

/// <summary>
/// A creature in memory: who it is, its level, and the stats that follow from its level (original), its stones (potential),
/// the stage (max) and the fight so far (calc). It is made from a stored record and written back into a new one.
/// </summary>
public sealed class Parameter
{
    private const int LEVELS_AT_ONCE = 100;

    public int m_level;

    /// <summary>Collected toward the next level.</summary>
    public int m_exp;
    public int m_expNext;

    public MonsterNo m_monsterNo;
    public byte m_formNo;
    public string m_name = "";

    /// <summary>Both are the same for a creature of one element.</summary>
    public Element m_type1;
    public Element m_type2;

    public Seikaku m_seikaku;

    /// <summary>Tells it from all others; together with the random value it decides the colour.</summary>
    public uint m_id;
    public uint m_rareRandom;

    /// <summary>How many skills it has learnt in training.</summary>
    public int m_skillLearnCount;

    /// <summary>Its place in the creature storage; -1 when it has none.</summary>
    public int m_storageIndex = -1;

    /// <summary>The player lets it evolve.</summary>
    public bool m_isEvolve = true;

    // What each level adds.
    public int m_hpGrow;
    public int m_attackGrow;

    /// <summary>Life and attack keep to the limits of the player's creatures. Enemies may pass them.</summary>
    public bool m_isParameterClamp = true;

    public readonly ParameterVariable m_original = new();
    public readonly ParameterVariable m_potential = new();
    public readonly ParameterVariable m_max = new();
    public readonly ParameterVariable m_calc = new();

    /// <summary>What the stones add to the creature's own values, for display.</summary>
    public readonly ParameterVariable m_stoneOnly = new();

    public PotentialConnectMap m_potentialConnectMap = null!;
    public PotentialCalculator.Result? m_potentialResult;

    /// <summary>An empty creature, without a board.</summary>
    public Parameter()
    {
    }

    public Parameter(Description desc)
    {
        m_isParameterClamp = desc.isParameterClamp;
        Deserialize(desc.characterData, desc.glimbleDataManager);
    }

    public Parameter(Parameter copy)
    {
        m_level = copy.m_level;
        m_exp = copy.m_exp;
        m_expNext = copy.m_expNext;
        m_monsterNo = copy.m_monsterNo;
        m_formNo = copy.m_formNo;
        m_name = copy.m_name;
        m_type1 = copy.m_type1;
        m_type2 = copy.m_type2;
        m_seikaku = copy.m_seikaku;
        m_id = copy.m_id;
        m_rareRandom = copy.m_rareRandom;
        m_skillLearnCount = copy.m_skillLearnCount;
        m_storageIndex = copy.m_storageIndex;
        m_isEvolve = copy.m_isEvolve;
        m_hpGrow = copy.m_hpGrow;
        m_attackGrow = copy.m_attackGrow;
        m_isParameterClamp = copy.m_isParameterClamp;
        m_original.Set(copy.m_original);
        m_potential.Set(copy.m_potential);
        m_max.Set(copy.m_max);
        m_calc.Set(copy.m_calc);
        m_stoneOnly.Set(copy.m_stoneOnly);
        m_potentialConnectMap = new(copy.m_potentialConnectMap);
        m_potentialResult = copy.m_potentialResult == null ? null : new(copy.m_potentialResult);
    }

    public int level => m_level;
    public int exp => m_exp;
    public int expNext => Calculator.IsMaxLevel(m_level) ? 0 : m_expNext;
    public float expProgress => Calculator.IsMaxLevel(m_level) ? 0 : Math.Clamp((float)m_exp / m_expNext, 0, 1);
    public int expNeed => ExpCalculator.CalculateNeedExp(m_level, m_exp);
    public MonsterNo monsterNo => m_monsterNo;
    public byte formNo => m_formNo;
    public string name => m_name;
    public Element type1 => m_type1;
    public Element type2 => m_type2;
    public Seikaku seikaku { get => m_seikaku; set => m_seikaku = value; }
    public uint id => m_id;
    public int skillLearnCount { get => m_skillLearnCount; set => m_skillLearnCount = value; }
    public bool isRare => Calculator.IsRareColor(m_id, m_rareRandom);
    public bool isEvolve { get => m_isEvolve; set => m_isEvolve = value; }
    public int storageID => m_storageIndex;
    public int hpGrow => m_hpGrow;
    public int attackGrow => m_attackGrow;
    public ParameterVariable original => m_original;
    public ParameterVariable potential => m_potential;
    public ParameterVariable max => m_max;
    public ParameterVariable calc => m_calc;
    public ParameterVariable stoneOnly => m_stoneOnly;
    public PotentialConnectMap potentialConnectMap => m_potentialConnectMap;
    public PotentialCalculator.Result? potentialResult => m_potentialResult;

    /// <summary>The totals of its stones, for whoever has applied them.</summary>
    public PotentialCalculator.Result GetPotential() => m_potentialResult
        ?? throw new InvalidOperationException($"'{name}' has no stone totals. Call its ApplyPotential first.");

    public void SetName(string name) => m_name = name;

    public void Deserialize(SaveCharacterData data, GlimbleDataManager manager)
    {
        m_monsterNo = (MonsterNo)data.monsterNo;
        SetSpecies(manager.GetSpecies(m_monsterNo));
        m_exp = (int)data.exp;
        m_formNo = data.formNo;
        m_level = data.level;
        m_name = data.GetName();
        m_seikaku = (Seikaku)data.seikaku;
        m_id = data.id;
        m_rareRandom = data.rareRandom;
        m_skillLearnCount = data.trainingSkillCount;
        m_storageIndex = data.storageIndex;
        m_isEvolve = data.isEvolve;

        SetOriginal(data.hp, data.attack);
        m_potential.Set(m_original);
        m_max.Set(m_original);
        m_calc.Set(m_original);
        m_expNext = ExpCalculator.CalculateNextExp(m_level);
        m_potentialConnectMap = new(data.potential);
    }

    public SaveCharacterData SerializeSaveCharacterData()
    {
        var data = SaveCharacterData.CreateEmptyCharacterData();
        data.exp = (uint)m_exp;
        data.monsterNo = (ushort)m_monsterNo;
        data.formNo = m_formNo;
        data.level = (ushort)m_level;
        data.hp = Calculator.CalculateSaveParameter(m_original.hp, m_hpGrow, m_level);
        data.attack = Calculator.CalculateSaveParameter(m_original.attack, m_attackGrow, m_level);
        data.SetName(m_name);
        data.seikaku = (byte)m_seikaku;
        data.id = m_id;
        data.rareRandom = m_rareRandom;
        data.trainingSkillCount = m_skillLearnCount;
        data.storageIndex = m_storageIndex;
        data.isEvolve = m_isEvolve;
        data.potential = m_potentialConnectMap.Serialize();
        return data;
    }

    public byte[] Serialize() => Serializer.Serialize(SerializeSaveCharacterData());

    public void ClampParameter(ParameterVariable set)
    {
        if (!m_isParameterClamp)
            return;
        set.hp = Calculator.ClampHp(set.hp);
        set.attack = Calculator.ClampAtk(set.attack);
    }

    public void ClearCalc() => m_calc.Set(m_original);

    /// <summary>Whether the creature is worn out.</summary>
    public bool ApplyDamage(int damage)
    {
        m_calc.hp -= damage;
        if (m_calc.hp > 0)
            return false;
        m_calc.hp = 0;
        return true;
    }

    /// <summary>Whether the creature is as well as it can be.</summary>
    public bool ApplyRecover(int value)
    {
        m_calc.hp += value;
        if (m_calc.hp < m_max.hp)
            return false;
        m_calc.hp = m_max.hp;
        return true;
    }

    public void ApplyCondition(ParameterVariable set) => m_calc.Set(set);

    /// <summary>Applies the totals of the stones, and keeps them: a new level or species applies them again.</summary>
    public void ApplyPotential(PotentialCalculator.Result result)
    {
        Calculator.CalculatePotentialForVariable(
            m_potential, m_original, m_type1, m_type2, result.passivePotentialParameter, result.skillLinkPotentialParameters);
        ClampParameter(m_potential);
        m_calc.Set(m_potential);
        m_max.Set(m_potential);
        Calculator.CalculatePotentialForVariable(m_stoneOnly, m_original, m_type1, m_type2, result.stonePotentialParameter, result.skillLinkPotentialParameters);
        (m_stoneOnly.hp, m_stoneOnly.attack) = (m_stoneOnly.hp - m_original.hp, m_stoneOnly.attack - m_original.attack);
        m_potentialResult = result;
    }

    public void ApplyPotential(PotentialCalculator calculator, PotentialStorage storage, BingoData bingoData) =>
        ApplyPotential(calculator.Calculate(storage, m_potentialConnectMap, bingoData));

    /// <summary>Scales life and attack for a stage.</summary>
    public void ApplyRatio(float hpRatio, float attackRatio)
    {
        m_max.hp = (int)(m_potential.hp * hpRatio);
        m_max.attack = (int)(m_potential.attack * attackRatio);
        ClampParameter(m_max);
        m_calc.Set(m_max);
    }

    public bool IsFullHP() => m_calc.hp >= m_max.hp;
    public float CalculateHPRatio() => (float)m_calc.hp / m_max.hp;
    public bool IsOrMoreHP(float percent) => percent <= CalculateHPRatio();

    /// <summary>Whether the experience was enough for a new level.</summary>
    public bool ApplyExp(int exp, GlimbleDataManager manager)
    {
        var isLevelUp = false;
        for (var i = 0; i < LEVELS_AT_ONCE && exp > 0; i++)
            isLevelUp |= ApplyExpOnceLevel(ref exp, manager);
        return isLevelUp;
    }

    /// <summary>Takes as much of the experience as the next level needs. True when that was enough for it.</summary>
    public bool ApplyExpOnceLevel(ref int exp, GlimbleDataManager manager)
    {
        if (Calculator.IsMaxLevel(m_level))
        {
            exp = 0;
            return false;
        }

        var total = (long)m_exp + exp;
        if (total < m_expNext)
        {
            m_exp = (int)total;
            exp = 0;
            return false;
        }

        var savedHp = Calculator.CalculateSaveParameter(m_original.hp, m_hpGrow, m_level);
        var savedAttack = Calculator.CalculateSaveParameter(m_original.attack, m_attackGrow, m_level);
        m_level++;
        SetOriginal(savedHp, savedAttack);
        ReapplyPotential();

        exp = Calculator.IsMaxLevel(m_level) ? 0 : (int)(total - m_expNext);
        m_exp = 0;
        m_expNext = ExpCalculator.CalculateNextExp(m_level);
        OpenSlots(manager.GetSpecies(m_monsterNo), manager);
        return true;
    }

    /// <summary>
    /// Turns the creature into another species. What sets it apart from others of its kind stays, and so does a name of its
    /// own. <see cref="EvolutionExecutor"/> says whether and into what it evolves.
    /// </summary>
    public void Evolve(MonsterNo next, GlimbleDataManager manager)
    {
        if (manager.GetEvolutionData(m_monsterNo) is not { isEvolve: true })
            return;

        var hpVariable = CalculateHpBasisVariable(manager);
        var attackVariable = CalculateAttackBasisVariable(manager);
        var species = manager.GetSpecies(next);
        SetSpecies(species);
        SetOriginal(hpVariable + species.hpBasis, attackVariable + species.attackBasis);
        ReapplyPotential();

        if (m_name == manager.GetMonsterName(m_monsterNo))
            m_name = manager.GetMonsterName(next);
        m_monsterNo = next;
        OpenSlots(species, manager);

        var normalSkill = m_potentialConnectMap.GetSkillID(SkillIndex.Normal);
        var skillType = SkillUtility.GetNormalSkillType(normalSkill);
        if (skillType != m_type1 && skillType != m_type2)
            m_potentialConnectMap.AttachNormalSkill(
                SkillUtility.GetNormalSkill(SkillUtility.GetSkillRangeType(normalSkill), m_type1, m_type2));
    }

    /// <summary>How much more life the creature was born with than its species has.</summary>
    public int CalculateHpBasisVariable(GlimbleDataManager manager) =>
        Calculator.CalculateSaveParameter(m_original.hp, m_hpGrow, m_level) - manager.GetSpecies(m_monsterNo).hpBasis;

    /// <summary>How much more attack the creature was born with than its species has.</summary>
    public int CalculateAttackBasisVariable(GlimbleDataManager manager) =>
        Calculator.CalculateSaveParameter(m_original.attack, m_attackGrow, m_level) - manager.GetSpecies(m_monsterNo).attackBasis;

    private void SetSpecies(GlimbleData species)
    {
        m_type1 = species.type1;
        m_type2 = species.type2;
        m_hpGrow = species.hpGrow;
        m_attackGrow = species.attackGrow;
    }

    private void SetOriginal(int savedHp, int savedAttack)
    {
        m_original.hp = Calculator.CalculateParameter(savedHp, m_hpGrow, m_level);
        m_original.attack = Calculator.CalculateParameter(savedAttack, m_attackGrow, m_level);
        ClampParameter(m_original);
    }

    private void ReapplyPotential()
    {
        if (m_potentialResult != null)
            ApplyPotential(m_potentialResult);
    }

    private void OpenSlots(GlimbleData species, GlimbleDataManager manager) =>
        Lottery.LotteryPotentialSlot(m_potentialConnectMap, species, manager.GetPotentialGrowData(m_level));

    public sealed class Description
    {
        public required SaveCharacterData characterData;
        public required GlimbleDataManager glimbleDataManager;
        public bool isParameterClamp = true;
    }
}
