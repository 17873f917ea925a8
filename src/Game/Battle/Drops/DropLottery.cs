namespace Kelvo.Battle.Drop;

/// <summary>The draws that decide what an enemy leaves behind.</summary>
public static class DropLottery
{
    private const float PERCENT_MAX = 99;

    /// <summary>Whether one roll brings anything.</summary>
    public static bool LotteryEnemy(DropProbDataSet.Enemy data) => LotteryCore(data.prob, 0, PERCENT_MAX);

    /// <param name="stoneHitNum">Stones that this enemy has given already.</param>
    public static Group LotteryObjectType(DropProbDataSet.Enemy data, int stoneHitNum) => data.LotteryGroup(stoneHitNum);

    public static bool LotteryCore(float prob, float min, float max) => Rng.Range(min, max) < prob;
}
