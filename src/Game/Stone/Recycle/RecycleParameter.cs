namespace Kelvo.Recycle;

using Engine;
using Kelvo.Item;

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

    public sealed class RecycleData
    {
        public Item item;
        public int weight;
    }

    public sealed class RecycleCountData
    {
        public CalcType calcType;
        public int minCountWeight = 1;
        public int maxCountWeight = 1;
    }
}
