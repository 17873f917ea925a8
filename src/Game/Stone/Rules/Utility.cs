namespace Kelvo.Potential;

public static class Utility
{
    /// <summary>How precious a stone looks when it drops.</summary>
    public static LotteryResultType GetLotteryResultType(PotentialType type, Rarity rarity) => type == PotentialType.SkillLink
        ? LotteryResultType.Rare4
        : rarity is >= Rarity.Normal and < Rarity.Max ? LotteryResultType.Rare1 + (int)rarity : LotteryResultType.None;
}
