namespace Kelvo.Potential;

using Engine;
using Kelvo.Save;

/// <summary>
/// Makes stones and changes them. Stored battles draw their stones again from a seed, so the order of draws is fixed: number
/// of properties, group, order of its properties, main property, then value by value.
/// </summary>
public sealed class PotentialStoneCreator
{
    private const int RARE_DROP_PROPERTY_NUM = 4;

    // Enemies with the same stone in one battle share its drawn elements, too.
    private readonly Dictionary<int, byte[]> m_enemyStoneCache = [];

    public void Initialize(PotentialDataManager manager) => Terminate();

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
    /// <param name="manager">The tables, initialized for the stage level.</param>
    /// <param name="factory">Makes the properties.</param>
    public void Create(
        out byte[]? stone, out int stoneRank, out StoneGraphicType graphicType, out int rarity, out float mainPropValue,
        int stageRank, PotentialType type, bool isRareDrop, PotentialDataManager manager, CommandFactory factory)
    {
        (stone, stoneRank, graphicType, rarity, mainPropValue) = (null, 1, StoneGraphicType.Attack, 0, 0);
        switch (type)
        {
            case PotentialType.Passive:
                var header = CreatePassive(out var commands, stageRank, isRareDrop, manager, factory);
                stone = CreatePotentialData(header, commands);
                (stoneRank, graphicType, rarity, mainPropValue) = (header.rank, header.graphicType, header.rarity, commands[0].GetValue());
                break;
            case PotentialType.SkillLink:
                if (manager.skillPropertyGroupSet.Lottery() is { } group)
                    CreateSkillLink(out stone, out stoneRank, out graphicType, out rarity, group, stageRank, manager, factory);
                else
                    (graphicType, rarity) = (StoneGraphicType.SkillCharge, 1);
                break;
        }
    }

    /// <summary>A stone that changes a skill, just as its row says.</summary>
    public void CreateSkillLink(
        out byte[] stone, out int stoneRank, out StoneGraphicType graphicType, out int rarity, SkillPropertyGroup data, int stageRank,
        PotentialDataManager manager, CommandFactory factory)
    {
        (stoneRank, graphicType, rarity) = (data.openRank, data.stoneGraphicType, 1);
        var commands = CreateCommands(data.commandIDs, index => new(data.values[index], -1, 1, true), factory);
        factory.CreateHeader(out var header, PotentialType.SkillLink, stoneRank, graphicType, 0, data.openRank, rarity);
        stone = CreatePotentialData(header, commands);
    }

    /// <summary>An enemy's stone; none if it has no row, or one for another kind of stone.</summary>
    public byte[]? CreateEnemyStone(int id, PotentialType type, PotentialDataManager manager, CommandFactory factory)
    {
        if (m_enemyStoneCache.TryGetValue(id, out var cached))
            return cached;
        if (manager.enemyStoneSet.GetData(id) is not { } data || data.type != type)
            return null;

        factory.CreateHeader(out var header, type, 0, StoneGraphicType.Attack, 0, 0, 0);
        var commands = CreateCommands(data.commandIDs, index => new(data.valuesA[index], data.valuesB[index], 1, true), factory);
        return m_enemyStoneCache[id] = CreatePotentialData(header, commands);
    }

    /// <summary>Draws the values of all properties anew. What cannot be changed comes back as it was.</summary>
    public byte[] ChangePropertyValue(byte[] stone, PotentialDataManager manager, PotentialCommandManager commandManager)
    {
        if (!TryOpen(stone, manager, commandManager, _ => true, out var header, out var commands))
            return stone;

        foreach (var command in commands)
            command.Initialize(DrawValue(command.id, header.stageRank, isFirst: false, manager));
        return CreatePotentialData(header, commands);
    }

    /// <summary>Adds properties of the stone's group that it does not have yet. None left, or no room: it comes back as it was.</summary>
    public byte[] AddProperty(
        byte[] stone, PotentialDataManager manager, PotentialCommandManager commandManager, CommandFactory factory, int addNum)
    {
        if (!TryOpen(stone, manager, commandManager, count => count + addNum <= Constants.PropertyMax, out var header, out var commands))
            return stone;

        var ids = manager.passivePropertyGroupSet.CreateTargetCommandsWithRandomSort(
            [.. commands.Select(command => command.id)], header.groupIndex, header.stageRank, ref addNum);
        if (addNum < 1)
            return stone;

        foreach (var id in ids.Take(addNum))
        {
            factory.CreateCommand(out var command, id, DrawValue(id, header.stageRank, isFirst: true, manager));
            commands.Add(command);
        }
        return WithNewLook(header, commands, manager);
    }

    /// <summary>Removes drawn properties. One has to stay, or the stone comes back as it was.</summary>
    public byte[] RemoveProperty(byte[] stone, PotentialDataManager manager, PotentialCommandManager commandManager, int removeNum)
    {
        if (!TryOpen(stone, manager, commandManager, count => count - removeNum >= Constants.PropertyMin, out var header, out var commands))
            return stone;

        var targets = Lots.Shuffle(commands.Select(command => command.id)).Take(removeNum).ToList();
        commands.RemoveAll(command => targets.Contains(command.id));
        return WithNewLook(header, commands, manager);
    }

    /// <summary>Removes the last property. One has to stay, or the stone comes back as it was.</summary>
    public byte[] RemoveLastProperty(byte[] stone, PotentialDataManager manager, PotentialCommandManager commandManager)
    {
        if (!TryOpen(stone, manager, commandManager, count => count > Constants.PropertyMin, out var header, out var commands))
            return stone;

        commands.RemoveAt(commands.Count - 1);
        return WithNewLook(header, commands, manager);
    }

    public StoneGraphicType CalculateGraphicType(List<ICommand> commands, PotentialDataManager manager) =>
        manager.stoneGraphicPatternSet.FindMathType(manager.passivePropertySet.GetPropertyType(commands[0].id));

    public int CalculateRarity(List<ICommand> commands, PotentialDataManager manager) =>
        commands.Sum(command => manager.passivePropertySet.GetRarity(command.id));

    /// <summary>Writes a stone. <see cref="CreatePotentialExecutor"/> reads it.</summary>
    public byte[] CreatePotentialData(CommandHeader header, List<ICommand> commands)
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

    private CommandHeader CreatePassive(
        out List<ICommand> commands, int stageRank, bool isRareDrop, PotentialDataManager manager, CommandFactory factory)
    {
        var num = isRareDrop ? RARE_DROP_PROPERTY_NUM : manager.propertyNumSet.Lottery();
        var ids = manager.passivePropertyGroupSet.Lottery(out var groupIndex, stageRank, num);
        if (ids.Count == 0)
            ids.Add(CommandID.Parameter_AttackValue);

        commands = [];
        foreach (var id in ids)
        {
            factory.CreateCommand(out var command, id, DrawValue(id, stageRank, isFirst: true, manager));
            commands.Add(command);
        }
        factory.CreateHeader(
            out var header, PotentialType.Passive, commands.Max(command => command.rank), CalculateGraphicType(commands, manager),
            groupIndex, stageRank, CalculateRarity(commands, manager));
        return header;
    }

    private static List<ICommand> CreateCommands(CommandID[] ids, Func<int, ICommandDescription> describe, CommandFactory factory)
    {
        var commands = new List<ICommand>();
        for (var i = 0; i < ids.Length; i++)
        {
            if (ids[i] == CommandID.Invalid)
                continue;
            factory.CreateCommand(out var command, ids[i], describe(i));
            commands.Add(command);
        }
        return commands;
    }

    private static ICommandDescription DrawValue(CommandID id, int stageRank, bool isFirst, PotentialDataManager manager)
    {
        var value = manager.passivePropertySet.LotteryValue(id, stageRank);
        return new(value, -1, manager.passivePropertySet.CalculateRank(id, value), isFirst);
    }

    /// <summary>Unpacks a stone that is to be changed. Only board stones with a fitting number of properties can be.</summary>
    private static bool TryOpen(
        byte[] stone, PotentialDataManager manager, PotentialCommandManager commandManager, Func<int, bool> isPossible,
        out CommandHeader header, out List<ICommand> commands)
    {
        var executor = new CreatePotentialExecutor().CreatePotentialCommandsExecutor(commandManager, stone);
        (header, commands) = (executor.GetHeader(), executor.commands);
        if (header.potentialType != PotentialType.Passive || !isPossible(commands.Count))
            return false;
        manager.Initialize(header.stageRank, isTutorial: false);
        return true;
    }

    /// <summary>Writes a stone whose properties are others than before. Its rank stays.</summary>
    private byte[] WithNewLook(CommandHeader header, List<ICommand> commands, PotentialDataManager manager)
    {
        header.graphicType = CalculateGraphicType(commands, manager);
        header.rarity = CalculateRarity(commands, manager);
        return CreatePotentialData(header, commands);
    }
}
