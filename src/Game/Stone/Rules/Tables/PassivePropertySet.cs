namespace Kelvo.Potential;

/// <summary>What each property of a board stone is worth, from the first stage level to the last.</summary>
public sealed class PassivePropertySet : DataAsset
{
    public PassiveProperty[] m_datas = [];

    internal MiscData misc { get; set; } = new();

    private MiscData.Battle.PassiveProperty tuning => misc.battle.drop.passiveProperty;

    public PassiveProperty? GetData(CommandID commandID) => Array.Find(m_datas, data => data.commandID == commandID);

    /// <summary>Draws a value; 0 for a property without a row.</summary>
    public float LotteryValue(CommandID commandID, int stageRank)
    {
        if (GetData(commandID) is not { } data)
            return 0;
        var (low, high) = GetRange(data, stageRank);
        return Cut(Rng.Range(low, high), low, high, data.increment);
    }

    /// <summary>Whether there is more than one value to draw: at the lowest stage levels there may not be.</summary>
    public bool CanVary(CommandID commandID, int stageRank)
    {
        if (GetData(commandID) is not { } data)
            return false;
        var (low, high) = GetRange(data, stageRank);
        return Cut(low, low, high, data.increment) != Cut(high, low, high, data.increment);
    }

    private (float low, float high) GetRange(PassiveProperty data, int stageRank)
    {
        var rank = Math.Clamp(stageRank, 1, (int)tuning.stageRankThreshold);
        var best = rank >= 2
            ? data.rankMin + MathF.Pow(rank, tuning.calcMaxValueA) / MathF.Pow(tuning.stageRankThreshold, tuning.calcMaxValueA) * (data.rankMax - data.rankMin)
            : data.rankMin;
        var step = Array.FindIndex(tuning.calcMinRatioStagelevels, level => rank >= level);
        var worst = best * (step >= 0 ? tuning.calcMinRatios[step] : 0);
        worst = data.rankMin >= 0 ? MathF.Max(worst, data.rankMin) : MathF.Min(worst, data.rankMin);
        // Some properties are the better the lower they are.
        return (MathF.Min(worst, best), MathF.Max(worst, best));
    }

    private static float Cut(float value, float low, float high, float increment) => Math.Clamp(value - value % increment, low, high);

    /// <summary>How good a value is, on the scale of stage levels; 1 for a property without a row.</summary>
    public int CalculateRank(CommandID commandID, float value)
    {
        if (GetData(commandID) is not { } data)
            return 1;

        var rank = 1;
        if (MathF.Abs(value - data.rankMin) > float.Epsilon)
        {
            var share = (value - data.rankMin) / (data.rankMax - data.rankMin) * MathF.Pow(tuning.stageRankThreshold, tuning.calcMaxValueA);
            rank = (int)MathF.Pow(share, tuning.calcRankdValueA / tuning.calcRankdValueB);
        }
        return Math.Clamp(rank - rank % tuning.rankIncrement, 1, (int)tuning.stageRankThreshold);
    }

    public PropertyType GetPropertyType(CommandID commandID) => GetData(commandID)?.propertyType ?? PropertyType.None;
    public int GetRarity(CommandID commandID) => GetData(commandID)?.rarity ?? 0;
}

public sealed class PassiveProperty
{
    public CommandID m_commandID;
    public float m_rankMin; // at the first stage level
    public float m_rankMax; // at the last one
    public float m_increment; // the value is a multiple of it
    public PropertyType m_propertyType;
    public int m_rarity;

    public CommandID commandID => m_commandID;
    public float rankMin => m_rankMin;
    public float rankMax => m_rankMax;
    public float increment => m_increment;
    public PropertyType propertyType => m_propertyType;
    public int rarity => m_rarity;
}
