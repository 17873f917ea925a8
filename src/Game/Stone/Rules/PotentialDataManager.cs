/*
 * Holds the stone tables, the creator that draws stones from them, and the code that turns a
 * stone's properties into text for players. The fields start as empty tables; Load swaps in the
 * loaded ones, Tune then gives two of them the game's tuning, and Initialize needs that tuning
 * when it narrows the tables to a stage level. The text methods share one pattern: they first
 * register numbers and words in numbered places of the shared messages, then read the text that
 * goes with them.
 */
namespace Kelvo.Potential;

/// <summary>The tables of the stones. Loaded once; <see cref="Initialize"/> narrows them to a stage level before stones are drawn.</summary>
public sealed class PotentialDataManager
{
    public StoneTypeSet m_stoneTypeSet = new();
    public PropertyNumSet m_propertyNumSet = new();
    public PassivePropertyGroupSet m_passivePropertyGroupSet = new();
    public PassivePropertySet m_passivePropertySet = new();
    public SkillPropertyGroupSet m_skillPropertyGroupSet = new();
    public StoneGraphicPatternSet m_stoneGraphicPatternSet = new();
    public StoneGraphicDataSet m_stoneGraphicDataSet = new();
    public EnemyStoneSet m_enemyStoneSet = new();
    public StoneColorDataSet m_stoneColorDataSet = new();
    public PotentialParameterRangeData m_parameterRangeData = new();

    /// <summary>
    /// The properties look up their field on each read, so they give the loaded table once Load has
    /// replaced the empty one. A table fetched earlier and kept elsewhere stays the old object.
    /// </summary>
    public StoneTypeSet stoneTypeSet => m_stoneTypeSet;
    public PropertyNumSet propertyNumSet => m_propertyNumSet;
    public PassivePropertyGroupSet passivePropertyGroupSet => m_passivePropertyGroupSet;
    public PassivePropertySet passivePropertySet => m_passivePropertySet;
    public SkillPropertyGroupSet skillPropertyGroupSet => m_skillPropertyGroupSet;
    public StoneGraphicPatternSet stoneGraphicPatternSet => m_stoneGraphicPatternSet;
    public StoneGraphicDataSet stoneGraphicDataSet => m_stoneGraphicDataSet;
    public EnemyStoneSet enemyStoneSet => m_enemyStoneSet;
    public StoneColorDataSet stoneColorDataSet => m_stoneColorDataSet;
    public PotentialParameterRangeData parameterRangeData => m_parameterRangeData;
    /// <summary>
    /// Made on first use and then kept, so later reads give the same creator. It receives this
    /// manager rather than single tables.
    /// </summary>
    public PotentialStoneCreator stoneCreator => field ??= new(this);

    /// <summary>
    /// Each entry ties a table's name to the field that takes it. Loading replaces the table
    /// objects, so tuning set on the earlier ones does not carry over.
    /// </summary>
    public Flow Load() => new TableLoader("datas_potential")
        .Add<StoneTypeSet>("PotentialStoneTypeSet", table => m_stoneTypeSet = table)
        .Add<PropertyNumSet>("PotentialPropertyNumSet", table => m_propertyNumSet = table)
        .Add<PassivePropertyGroupSet>("PotentialPassivePropertyGroupSet", table => m_passivePropertyGroupSet = table)
        .Add<PassivePropertySet>("PotentialPassivePropertySet", table => m_passivePropertySet = table)
        .Add<SkillPropertyGroupSet>("PotentialSkillPropertyGroupSet", table => m_skillPropertyGroupSet = table)
        .Add<StoneGraphicPatternSet>("PotentialStoneGraphicPatternSet", table => m_stoneGraphicPatternSet = table)
        .Add<StoneGraphicDataSet>("PotentialStoneGraphicDataSet", table => m_stoneGraphicDataSet = table)
        .Add<EnemyStoneSet>("PotentialEnemyStoneSet", table => m_enemyStoneSet = table)
        .Add<StoneColorDataSet>("PotentialStoneColorDataSet", table => m_stoneColorDataSet = table)
        .Add<PotentialParameterRangeData>("PotentialParameterRangeData", table => m_parameterRangeData = table)
        .Load();

    /// <summary>Hands the loaded tables the game's tuning, by which they grade and draw.</summary>
    public void Tune(MiscData misc) => m_stoneGraphicDataSet.misc = m_passivePropertySet.misc = misc;

    /// <summary>Keeps to the stones of a stage level, and forgets the enemy stones made so far.</summary>
    public void Initialize(int stageRank, bool isTutorial)
    {
        m_stoneTypeSet.Initialize(stageRank, isTutorial);
        // Reads the tuning through the passive property table, so Tune must have run on the loaded
        // tables by now.
        m_propertyNumSet.Initialize(stageRank, m_passivePropertySet.misc.battle.drop.propertyNum);
        m_passivePropertyGroupSet.Initialize(stageRank, isTutorial);
        m_skillPropertyGroupSet.Initialize(stageRank);
        stoneCreator.Terminate();
    }

    public void Terminate() => stoneCreator.Terminate();

    /// <summary>A new skill stone that the game hands out, such as a reward.</summary>
    /// <param name="id">Of its row in the table of skill stones.</param>
    public byte[] CreateSkillStone(int id)
    {
        // An unknown id ends here with an exception, before the creator is asked for anything.
        var row = m_skillPropertyGroupSet.GetData(id) ??
            throw new InvalidDataException($"The stone {id} is to be handed out, but the table of skill stones lacks it. Add it or correct the number.");
        // Only the bytes of the stone are kept. Nothing here puts them into a storage; that is
        // left to the caller.
        stoneCreator.CreateSkillLink(out var stone, out _, out _, out _, row, 0);
        return stone;
    }

    /// <summary>The rarity class of a board stone with that many rarity points.</summary>
    public int GetStoneRarity(int rarity) => m_stoneGraphicDataSet.GetRarityClass(rarity);

    public string GetStoneName(StoneGraphicType type) => DataPath.P_STONE_NAME.At((int)type).text;

    /// <summary>
    /// Place 0 takes the element or, failing that, the condition, and place 1 the rank. They are
    /// registered before the text is read.
    /// </summary>
    public string GetPropertyName(ICommand command)
    {
        // An element wins over a condition, since both would go to place 0. ConditionType.Max
        // stands for no condition.
        if (command.glimType != Element.None)
            messages.RegisterGlimType(0, command.glimType);
        else if (command.conditionType != ConditionType.Max)
            messages.RegisterGlimbleConditionType(0, command.conditionType);
        if (command.rank != 0)
            messages.RegisterNumber(1, command.rank, 2, NumberDispType.NUM_DISP_LEFT, NumberCodeType.NUM_CODE_HANKAKU);

        // Additional effects have their own table, counted from zero: the id
        // AdditionalEffectStartIndex + 3 reads entry 3. Lower ids index the ordinary names
        // directly.
        if (command.id >= CommandID.AdditionalEffectStartIndex)
            return DataPath.P_STONE_ADD_EFFECT_NAME.At((int)(command.id - CommandID.AdditionalEffectStartIndex)).text;
        // A charge time change of zero or more takes the cooldown wording; a negative one keeps
        // the ordinary name.
        var isLongerWait = command.id == CommandID.Parameter_ChargeSecondPercent && command.GetValue() >= 0;
        return (isLongerWait ? Words.PStoneEffectName_Cooldown : DataPath.P_STONE_EFFECT_NAME.At((int)command.id)).text;
    }

    public string GetPropertyValueString(ICommand command, bool isPlusMinus) =>
        GetPropertyValueString(command.GetValue(), command.valueType, command.effectType, command.type, command.id, isPlusMinus);

    /// <summary>A value as players read it. A sign stands before it only if asked for; protection always counts as a plus.</summary>
    public string GetPropertyValueString(
        float value, ValueUnit valueType, StoneEffect effectType, CommandType commandType, CommandID commandID, bool isPlusMinus)
    {
        // Percents arrive as fractions and are rounded to tenths of a percent: 0.125 becomes 125,
        // which is shown as 12 and 5. Other values are rounded to whole numbers, with halves going
        // to the even neighbour, so 2.5 gives 2.
        var isPercent = valueType == ValueUnit.Percent;
        var rounded = (int)MathF.Round(isPercent ? value * 1000 : value);
        // The sign is registered separately, so the digits go in without it: -125 splits into -12
        // and -5, registered as 12 and 5.
        messages.RegisterNumber(0, Math.Abs(isPercent ? rounded / 10 : rounded), 4, NumberDispType.NUM_DISP_LEFT, NumberCodeType.NUM_CODE_HANKAKU);
        messages.RegisterNumber(1, Math.Abs(rounded % 10), 1, NumberDispType.NUM_DISP_ZERO, NumberCodeType.NUM_CODE_HANKAKU);

        // Zero gets no sign unless the effect always counts as a plus. For such an effect even
        // -0.1 is shown with a plus.
        var sign = !isPlusMinus || (value == 0 && !IsAlwaysPlus(effectType)) ? Words.MiscSystem_NoSign
            : value > 0 || IsAlwaysPlus(effectType) ? Words.MiscSystem_Plus : Words.MiscSystem_Minus;
        messages.RegisterWord(2, sign.file, sign.label);

        // An additional effect is described by its own id, anything else by its unit alone, so
        // parameters with the same unit share one text.
        return commandType == CommandType.AdditionalEffect
            ? DataPath.P_STONE_ADD_EFFECT_DESC.At((int)(commandID - CommandID.AdditionalEffectStartIndex)).text
            : DataPath.P_STONE_EFFECT_DESC.At((int)valueType).text;
    }

    /// <summary>The number that a stone shows first of all.</summary>
    public string GetMainPropertyValueString(float value) => GetPropertyValueString(
        value, ValueUnit.Integer, StoneEffect.Damage, CommandType.Parameter, CommandID.Parameter_AttackValue, isPlusMinus: false);

    public bool IsAlwaysPlus(StoneEffect effectType) => effectType == StoneEffect.Regist;
}
