namespace Kelvo.Glimble;

/// <summary>What full rows on its board give a creature. The first row is species 1.</summary>
public sealed class BingoDataSet : DataAsset
{
    public BingoData[] m_datas = [];

    public BingoData GetData(MonsterNo monsterNo)
    {
        var index = (uint)(monsterNo - 1);
        return m_datas[index < m_datas.Length ? index : 0];
    }
}

/// <summary>
/// The bonuses of one species: for the first, second and third full row three choices each, of which every creature has
/// one. A row is counted by how many are full before it: 0 is the first.
/// </summary>
public sealed class BingoData
{
    public CommandID[] m_commandIDs_1 = None();
    public float[] m_values_1_1 = new float[CreatureLimits.BingoPropertyMax];
    public float[] m_values_1_2 = new float[CreatureLimits.BingoPropertyMax];
    public int[] m_weights_1 = new int[CreatureLimits.BingoPropertyMax];

    public CommandID[] m_commandIDs_2 = None();
    public float[] m_values_2_1 = new float[CreatureLimits.BingoPropertyMax];
    public float[] m_values_2_2 = new float[CreatureLimits.BingoPropertyMax];
    public int[] m_weights_2 = new int[CreatureLimits.BingoPropertyMax];

    public CommandID[] m_commandIDs_3 = None();
    public float[] m_values_3_1 = new float[CreatureLimits.BingoPropertyMax];
    public float[] m_values_3_2 = new float[CreatureLimits.BingoPropertyMax];
    public int[] m_weights_3 = new int[CreatureLimits.BingoPropertyMax];

    public int[] GetWeights(int bingoCount) => bingoCount switch { 1 => m_weights_2, 2 => m_weights_3, _ => m_weights_1 };

    public CommandID[] GetCommandIDs(int bingoCount) =>
        bingoCount switch { 1 => m_commandIDs_2, 2 => m_commandIDs_3, _ => m_commandIDs_1 };

    /// <param name="index">0 for the values of the bonuses, 1 for the element or condition they are about.</param>
    /// <param name="bingoCount">Which row.</param>
    public float[] GetValues(int index, int bingoCount) => (index, bingoCount) switch
    {
        (0, 1) => m_values_2_1,
        (0, 2) => m_values_3_1,
        (1, 0) => m_values_1_2,
        (1, 1) => m_values_2_2,
        (1, 2) => m_values_3_2,
        _ => m_values_1_1,
    };

    /// <summary>Draws one of the three choices for a row.</summary>
    public int LotteryIndex(int bingoCount) => Math.Max(0, Lots.Draw(GetWeights(bingoCount)));

    /// <summary>The bonuses of all three rows. A row without one leaves no gap.</summary>
    public List<ICommand> CreateCommands(uint propertyIndices)
    {
        var commands = new List<ICommand>(CreatureLimits.BingoMax);
        for (var row = 0; row < CreatureLimits.BingoMax; row++)
        {
            var choice = Calculator.GetBingoPropertyIndex(propertyIndices, row);
            var id = GetCommandIDs(row)[choice];
            if (id == CommandID.Invalid)
                continue;
            CommandFactory.CreateCommand(out var command, id, new(GetValues(0, row)[choice], GetValues(1, row)[choice], 1, true));
            commands.Add(command);
        }
        return commands;
    }

    /// <summary>The first bonuses, as many as there are full rows.</summary>
    public List<ICommand> CreateCommands(int bingoCount, uint propertyIndices) =>
        [.. CreateCommands(propertyIndices).Take(bingoCount)];

    /// <summary>The chosen property of each row, Invalid included.</summary>
    public List<CommandID> GetBingoCommandIDs(uint propertyIndices) => GetBingoCommandIDs(CreatureLimits.BingoMax, propertyIndices);

    public List<CommandID> GetBingoCommandIDs(int bingoCount, uint propertyIndices) =>
        [.. Enumerable.Range(0, Math.Min(bingoCount, CreatureLimits.BingoMax))
            .Select(row => GetCommandIDs(row)[Calculator.GetBingoPropertyIndex(propertyIndices, row)])];

    private static CommandID[] None() => Enumerable.Repeat(CommandID.Invalid, CreatureLimits.BingoPropertyMax).ToArray();
}
