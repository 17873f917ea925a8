namespace Kelvo.Recycle;

/// <summary>What a stone is turned into.</summary>
public sealed class RecycleParameter : DataAsset
{
    public RecycleData[] recycleData = [];
    public RecycleCountData[] recycleCountData = [];
    public int rank = 1; // stage levels over which the number grows from its least to its most

    public enum CalcType { Glimble, PassiveNormal, PassiveBronze, PassiveSilver, PassiveGold, SkillStone, Length }

    /// <summary>How many ingredients a stone yields before the bonus of goods. It grows by whole ones only.</summary>
    public int GetCalcCount(CalcType calcType, int stageRank) =>
        Array.Find(recycleCountData, data => data.calcType == calcType) is { } data
            ? data.minCountWeight + stageRank * ((data.maxCountWeight - data.minCountWeight) / rank) : 0;

    /// <summary>Without these, drawing would not end, or the number not be known.</summary>
    [ContentCheck]
    private static void Check(RecycleParameter table, ContentFaults faults)
    {
        if (table.rank < 1)
            faults.Add(table, "The number of ingredients grows over 1 stage level or more: correct 'rank'.");
        if (table.recycleData.Any(static data => data.weight < 0) || !table.recycleData.Any(static data => data.weight > 0))
            faults.Add(table, "No weight may be below 0, and one ingredient needs a weight above 0.");
        if (table.recycleData.DistinctBy(static data => data.item).Count() != table.recycleData.Length)
            faults.Add(table, "An ingredient stands in the table once: add up its weights.");
    }

    public sealed class RecycleData
    {
        public Ingredient item;
        public int weight;
    }

    public sealed class RecycleCountData
    {
        public CalcType calcType;
        public int minCountWeight = 1;
        public int maxCountWeight = 1;
    }
}
