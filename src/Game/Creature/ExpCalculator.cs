namespace Kelvo.Glimble;

using Kelvo.GameSystem;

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

    /// <summary>The experience of a stage, raised by the goods at the camp.</summary>
    public static int CalculateStageExp(int stageRank)
    {
        var result = GameData.instance.miscData.battle.result;
        var rate = result.expCalclateRate_A - result.expCalclateRate_B * (stageRank - 1);
        return (int)(MathF.Pow(stageRank + 1, CURVE) * rate * GameData.instance.goodsEffectParameter.expPercent);
    }
}
