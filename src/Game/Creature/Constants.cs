/*
 * Fixes the bounds on a creature's level, strength, board and skills;
 * EvolutionExecutor.GetNextLevel, for one, caps its result at LevelMax.
 */
namespace Kelvo.Glimble;

/// <summary>The limits of a creature.</summary>
public static class Constants
{
    public const int LevelMin = 1;
    public const int LevelMax = 100;
    public const int HpMin = 25;
    public const int HpMax = 9999;
    public const int AtkMin = 25;
    public const int AtkMax = 9999;
    public const int MonsterNameLength = 12;
    /// <summary>
    /// Width times height, 3 * 3 = 9, so these three change together.
    /// </summary>
    public const int PotentialSlotMax = 9;
    public const int PotentialSlotWidth = 3;
    public const int PotentialSlotHeight = 3;
    public const int PotentialSkillSlotMax = 12;
    public const int PotentialSkillSlotLotteryMax = 4;
    public const int PotentialSkillLinkLotteryMax = 3;
    public const int BingoMax = 3;
    public const int BingoPropertyMax = 3;
    public const int SkillIndexMax = 4;
    /// <summary>
    /// Start plus SkillUniqIndexMax, 1 + 3, equals SkillIndexMax.
    /// </summary>
    public const int SkillUniqIndexStart = 1;
    public const int SkillUniqIndexMax = 3;
    public const int SkillUniqIndexLotteryMax = 2;
}
