namespace Kelvo.Visit;

/// <summary>How many creatures visit the camp, how often, and how strong they are.</summary>
public sealed class VisitParameter : DataAsset
{
    public int m_CookGlimNumMin;
    public int m_CookGlimNumMax;
    public List<int> m_CookGlimNumWeights = []; // for the least number of guests of a dish, one more, and so on
    public int m_timeVisitNum;
    public int m_timeVisitNumStockMax;
    public int m_HourInterval;
    public int m_TimeRareLotteryCount;
    public int m_CookRareLotteryCount;
    public LevelRange[] m_levelRange = []; // by how far the player has come

    public int timeVisitNumStockMax => m_timeVisitNumStockMax;
    public int HourInterval => m_HourInterval;
    public int TimeRareLotteryCount => m_TimeRareLotteryCount;
    public int CookRareLotteryCount => m_CookRareLotteryCount;

    public int LotteryCookVisitNum(GoodsEffectParameter goods) => LotteryVisitNum(m_CookGlimNumMin, m_CookGlimNumMax, m_CookGlimNumWeights, goods);

    public int LotteryVisitNum(int min, int max, List<int> weights, GoodsEffectParameter goods)
    {
        int[] adjusted = [.. weights.Select((weight, index) => CalculateLotteryVisitNumWeight(index, weight, goods))];
        return Math.Clamp(min + Math.Max(Lots.Draw(adjusted), 0), min, max);
    }

    /// <summary>Goods make any number but the least more likely.</summary>
    public int CalculateLotteryVisitNumWeight(int index, int weight, GoodsEffectParameter goods) =>
        index == 0 ? weight : (int)(weight * goods.visitWeightPercent);

    public int LotteryTimeVisitNum() => m_timeVisitNum;

    public int LotteryLevelTime(int clearLayer)
    {
        var range = m_levelRange[Math.Min(clearLayer, m_levelRange.Length - 1)];
        return Rng.Range(range.min, range.max + 1);
    }

    public int LotteryLevelCook(int minLevel, int maxLevel) =>
        Math.Clamp(Rng.Range(minLevel, maxLevel + 1), CreatureLimits.LevelMin, CreatureLimits.LevelMax);

    public sealed class LevelRange
    {
        public int min;
        public int max;
    }
}
