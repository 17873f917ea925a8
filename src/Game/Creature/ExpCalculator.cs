namespace Kelvo.Glimble;

/// <summary>How much experience a level takes and a stage gives.</summary>
public static class ExpCalculator
{
    private const float CURVE = 2.5f;

    /// <summary>What it takes from one level to the next; 0 at the last one.</summary>
    public static int CalculateNextExp(int level) => Calculator.IsMaxLevel(level) ? 0 : (int)MathF.Pow(level + 1, CURVE);

    /// <summary>What is still missing to the next level.</summary>
    public static int CalculateNeedExp(int level, int exp)
    {
        var next = CalculateNextExp(level);
        return Math.Clamp(next - exp, 0, next);
    }

    /// <summary>The experience of a stage.</summary>
    /// <param name="goodsPercent">What the goods at the camp make of it.</param>
    public static int CalculateStageExp(int stageRank, MiscData.Battle.Result tuning, float goodsPercent)
    {
        var rate = tuning.expCalclateRate_A - tuning.expCalclateRate_B * (stageRank - 1);
        return (int)(MathF.Pow(stageRank + 1, CURVE) * rate * goodsPercent);
    }
}
