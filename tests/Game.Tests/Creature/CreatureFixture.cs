/*
 * Sets up the global game objects and fills the creature and stone tables with uniform rows, so
 * that a test changes just the values it is about. The constructor must run before anything that
 * reaches the game through hub or save. After that, Species and OpenSlots adjust the tables,
 * Creature builds a creature on them, and Stone puts stones into the storage that Calculate reads.
 */
namespace Kelvo.Glimble;

/// <summary>
/// A game with plain tables: every species has the same stats and skills and may be changed by the test. Stones may add as much
/// as they like.
/// </summary>
internal sealed class CreatureFixture
{
    public readonly GlimbleDataManager creatures = new();
    public readonly PotentialDataManager stones = new();
    public readonly PotentialStorage storage;

    public CreatureFixture()
    {
        // The session comes first because the scene objects below are created in it, and the
        // managers are assigned once GameData exists.
        Session.Begin();
        new SceneObject("Resources").Add<ResourceManager>();
        new SceneObject("Messages").Add<MessageManager>();
        var game = new SceneObject("GameData").Add<GameData>();
        game.savedata.serializeData.Format();
        storage = game.savedata.potentialStorage;
        game.glimbleDataManager = creatures;
        game.potentialDataManager = stones;
        stones.Tune(game.miscData);
        game.skillDataResourceSet = new() { datas = [.. Enumerable.Range(0, (int)SkillID.Max).Select(_ => new SkillDataResource())] };

        // Rows are looked up by position, so they must stay in the order of MonsterNo. Attack is
        // the one slot weight set here; a test that wants other slot types has to add weights.
        creatures.m_glimbleDataSet.m_datas = [.. Enumerable.Range(0, (int)MonsterNo.Max).Select(number => new GlimbleData
        {
            m_monsterNo = (MonsterNo)number,
            m_hpBasis = 100,
            m_attackBasis = 50,
            m_hpGrow = 10,
            m_attackGrow = 5,
            m_slotTypeWeightAttack = 1,
            m_skillIDs = [.. Enumerable.Range(40, GlimbleData.SKILL_ID_NUM).Select(id => (SkillID)id)],
        })];
        creatures.m_bingoDataSet.m_datas = [.. Enumerable.Range(1, 151).Select(_ => new BingoData())];
        creatures.m_potentialGrowDataSet.m_datas = [.. Enumerable.Range(1, 100).Select(_ => new PotentialGrowData { m_progresses = [1, 1, 1, 1, 1] })];
        creatures.m_talentDataSet.m_datas = [new()];

        // Set has to be a class for this to work: with a struct, the assignment would change a
        // copy. The ranges for each element lie one level deeper and need the second loop.
        foreach (var field in typeof(PotentialParameterRangeData).GetFields())
            if (field.GetValue(stones.parameterRangeData) is PotentialParameterRangeData.Set set)
                (set.m_min, set.m_max) = (-9999, 9999);
        foreach (var field in typeof(PotentialParameterRangeData.GlimTypeValues).GetFields())
            if (field.GetValue(stones.parameterRangeData.m_glimTypeValues) is PotentialParameterRangeData.Set set)
                (set.m_min, set.m_max) = (-9999, 9999);
    }

    public GlimbleData Species(MonsterNo number) => creatures.m_glimbleDataSet.m_datas[(int)number];

    /// <summary>
    /// Rows start at level 1, hence the - 1. The whole part of progress is the number of open
    /// slots, and the fraction counts towards the next one.
    /// </summary>
    public void OpenSlots(int level, float progress) => creatures.m_potentialGrowDataSet.m_datas[level - 1].m_progresses[0] = progress;

    public Parameter Creature(MonsterNo number = MonsterNo.Needlet, int level = 1, Action<SaveCharacterData>? change = null, bool isClamped = true)
    {
        var data = SaveCharacterData.CreateEmptyCharacterData();
        (data.monsterNo, data.level, data.hp, data.attack) = ((ushort)number, (ushort)level, 100, 50);
        data.SetName(creatures.GetMonsterName(number));
        // Runs after the defaults and before the Parameter is built, so a test can override
        // whatever was set above.
        change?.Invoke(data);
        return new(new Parameter.Description { characterData = data, glimbleDataManager = creatures, isParameterClamp = isClamped });
    }

    /// <summary>Puts a stone with these properties into the storage.</summary>
    public short Stone(PotentialType type, params (CommandID id, float value)[] properties)
    {
        CommandFactory.CreateHeader(out var header, type, 1, StoneGraphicType.Attack, 0, 1, 0);
        var commands = properties.Select(property =>
        {
            CommandFactory.CreateCommand(out var command, property.id, new(property.value, 0, 1, true));
            return command;
        });
        // The returned index is what AttachStone expects; it points into this fixture's storage.
        return (short)storage.AddData(PotentialStoneCreator.CreatePotentialData(header, [.. commands]));
    }

    public PotentialCalculator.Result Calculate(PotentialConnectMap map, BingoData? bingoData = null) =>
        hub.potentialCalculator.Calculate(storage, map, bingoData ?? new());
}
