namespace Kelvo.Potential;

/// <summary>
/// Makes stones and changes them. Stored battles draw their stones again from a seed, so the order of draws is fixed: number
/// of properties, group, order of its properties, main property, then value by value.
/// </summary>
public sealed class PotentialStoneCreator(PotentialDataManager tables)
{
    private const int RARE_DROP_PROPERTY_NUM = 4;

    // Enemies with the same stone in one battle share its drawn elements, too.
    private readonly Dictionary<int, byte[]> m_enemyStoneCache = [];

    public void Terminate() => m_enemyStoneCache.Clear();

    /// <summary>Draws a stone. There may be none to be had.</summary>
    /// <param name="stone">The stone.</param>
    /// <param name="stoneRank">Its rank.</param>
    /// <param name="graphicType">Its look.</param>
    /// <param name="rarity">Its rarity points.</param>
    /// <param name="mainPropValue">The value of its first property; 0 for a skill stone.</param>
    /// <param name="stageRank">The level of the stage where it is found.</param>
    /// <param name="type">The kind of stone.</param>
    /// <param name="isRareDrop">A board stone gets as many properties as a stone can have.</param>
    public void Create(
        out byte[]? stone, out int stoneRank, out StoneGraphicType graphicType, out int rarity, out float mainPropValue,
        int stageRank, PotentialType type, bool isRareDrop)
    {
        (stone, stoneRank, graphicType, rarity, mainPropValue) = (null, 1, StoneGraphicType.Attack, 0, 0);
        switch (type)
        {
            case PotentialType.Passive:
                var header = CreatePassive(out var commands, stageRank, isRareDrop);
                stone = CreatePotentialData(header, commands);
                (stoneRank, graphicType, rarity, mainPropValue) = (header.rank, header.graphicType, header.rarity, commands[0].GetValue());
                break;
            case PotentialType.SkillLink:
                if (tables.skillPropertyGroupSet.Lottery() is { } group)
                    CreateSkillLink(out stone, out stoneRank, out graphicType, out rarity, group, stageRank);
                else
                    (graphicType, rarity) = (StoneGraphicType.SkillCharge, 1);
                break;
        }
    }

    /// <summary>A stone that changes a skill, just as its row says.</summary>
    public void CreateSkillLink(
        out byte[] stone, out int stoneRank, out StoneGraphicType graphicType, out int rarity, SkillPropertyGroup data, int stageRank)
    {
        (stoneRank, graphicType, rarity) = (data.openRank, data.stoneGraphicType, 1);
        var commands = CreateCommands(data.commandIDs, index => new(data.values[index], -1, 1, true));
        CommandFactory.CreateHeader(out var header, PotentialType.SkillLink, stoneRank, graphicType, 0, data.openRank, rarity);
        stone = CreatePotentialData(header, commands);
    }

    /// <summary>An enemy's stone; none if it has no row, or one for another kind of stone.</summary>
    public byte[]? CreateEnemyStone(int id, PotentialType type)
    {
        if (m_enemyStoneCache.TryGetValue(id, out var cached))
            return cached;
        if (tables.enemyStoneSet.GetData(id) is not { } data || data.type != type)
            return null;

        CommandFactory.CreateHeader(out var header, type, 0, StoneGraphicType.Attack, 0, 0, 0);
        var commands = CreateCommands(data.commandIDs, index => new(data.valuesA[index], data.valuesB[index], 1, true));
        return m_enemyStoneCache[id] = CreatePotentialData(header, commands);
    }

    /// <summary>Draws the values of all properties anew. What cannot be changed comes back as it was.</summary>
    public byte[] ChangePropertyValue(byte[] stone)
    {
        if (!TryOpen(stone, _ => true, out var header, out var commands))
            return stone;

        foreach (var command in commands)
            command.Initialize(DrawValue(command.id, header.stageRank, isFirst: false));
        return CreatePotentialData(header, commands);
    }

    /// <summary>Adds properties of the stone's group that it does not have yet. None left, or no room: it comes back as it was.</summary>
    public byte[] AddProperty(byte[] stone, int addNum)
    {
        if (!TryOpen(stone, count => count + addNum <= StoneLimits.PropertyMax, out var header, out var commands))
            return stone;

        var ids = tables.passivePropertyGroupSet.CreateTargetCommandsWithRandomSort(
            [.. commands.Select(command => command.id)], header.groupIndex, header.stageRank, ref addNum);
        if (addNum < 1)
            return stone;

        foreach (var id in ids.Take(addNum))
        {
            CommandFactory.CreateCommand(out var command, id, DrawValue(id, header.stageRank, isFirst: true));
            commands.Add(command);
        }
        return WithNewLook(header, commands);
    }

    /// <summary>Removes drawn properties. One has to stay, or the stone comes back as it was.</summary>
    public byte[] RemoveProperty(byte[] stone, int removeNum)
    {
        if (!TryOpen(stone, count => count - removeNum >= StoneLimits.PropertyMin, out var header, out var commands))
            return stone;

        var targets = Lots.Shuffle(commands.Select(command => command.id)).Take(removeNum).ToList();
        commands.RemoveAll(command => targets.Contains(command.id));
        return WithNewLook(header, commands);
    }

    /// <summary>Removes the last property. One has to stay, or the stone comes back as it was.</summary>
    public byte[] RemoveLastProperty(byte[] stone)
    {
        if (!TryOpen(stone, count => count > StoneLimits.PropertyMin, out var header, out var commands))
            return stone;

        commands.RemoveAt(commands.Count - 1);
        return WithNewLook(header, commands);
    }

    public StoneGraphicType CalculateGraphicType(List<ICommand> commands) =>
        tables.stoneGraphicPatternSet.FindMathType(tables.passivePropertySet.GetPropertyType(commands[0].id));

    public int CalculateRarity(List<ICommand> commands) =>
        commands.Sum(command => tables.passivePropertySet.GetRarity(command.id));

    /// <summary>Writes a stone. <see cref="CreatePotentialExecutor"/> reads it.</summary>
    public static byte[] CreatePotentialData(CommandHeader header, List<ICommand> commands)
    {
        using var stone = new MemoryStream();
        using var writer = new BinaryWriter(stone);
        Write(Serializer.Serialize(header));
        writer.Write(commands.Count);
        foreach (var command in commands)
            Write(Serializer.Serialize((ParameterCommand)command));
        return stone.ToArray();

        void Write(byte[] record)
        {
            writer.Write(record.Length);
            writer.Write(record);
        }
    }

    private CommandHeader CreatePassive(out List<ICommand> commands, int stageRank, bool isRareDrop)
    {
        var num = isRareDrop ? RARE_DROP_PROPERTY_NUM : tables.propertyNumSet.Lottery();
        var ids = tables.passivePropertyGroupSet.Lottery(out var groupIndex, stageRank, num);
        if (ids.Count == 0)
            ids.Add(CommandID.Parameter_AttackValue);

        commands = [];
        foreach (var id in ids)
        {
            CommandFactory.CreateCommand(out var command, id, DrawValue(id, stageRank, isFirst: true));
            commands.Add(command);
        }
        CommandFactory.CreateHeader(
            out var header, PotentialType.Passive, commands.Max(command => command.rank), CalculateGraphicType(commands),
            groupIndex, stageRank, CalculateRarity(commands));
        return header;
    }

    private static List<ICommand> CreateCommands(CommandID[] ids, Func<int, ICommandDescription> describe)
    {
        var commands = new List<ICommand>();
        for (var i = 0; i < ids.Length; i++)
        {
            if (ids[i] == CommandID.Invalid)
                continue;
            CommandFactory.CreateCommand(out var command, ids[i], describe(i));
            commands.Add(command);
        }
        return commands;
    }

    private ICommandDescription DrawValue(CommandID id, int stageRank, bool isFirst)
    {
        var value = tables.passivePropertySet.LotteryValue(id, stageRank);
        return new(value, -1, tables.passivePropertySet.CalculateRank(id, value), isFirst);
    }

    /// <summary>Unpacks a stone that is to be changed. Only board stones with a fitting number of properties can be.</summary>
    private bool TryOpen(byte[] stone, Func<int, bool> isPossible, out CommandHeader header, out List<ICommand> commands)
    {
        var executor = CreatePotentialExecutor.CreatePotentialCommandsExecutor(stone);
        (header, commands) = (executor.GetHeader(), executor.commands);
        if (header.potentialType != PotentialType.Passive || !isPossible(commands.Count))
            return false;
        tables.Initialize(header.stageRank, isTutorial: false);
        return true;
    }

    /// <summary>Writes a stone whose properties are others than before. Its rank stays.</summary>
    private byte[] WithNewLook(CommandHeader header, List<ICommand> commands)
    {
        header.graphicType = CalculateGraphicType(commands);
        header.rarity = CalculateRarity(commands);
        return CreatePotentialData(header, commands);
    }
}
