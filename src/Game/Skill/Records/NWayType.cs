namespace Kelvo.Battle.Skill;

/// <summary>The shape of a fan: its width, and how much each fan stone widens it.</summary>
public enum NWayType
{
    All20 = 0, All45 = 1, All60 = 2, All90 = 3, All120 = 4, All140 = 5, All180 = 6, All270 = 7, All360 = 8,
    S0_PLUS10 = 9, S0_PLUS15 = 10, S0_PLUS30 = 11, S0_PLUS45 = 12, S20_PLUS15 = 13, S45_PLUS15 = 14,
    S60_PLUS15 = 15, S90_PLUS15 = 16, S120_PLUS15 = 17, S20_PLUS30 = 18, S45_PLUS30 = 19, S60_PLUS30 = 20,
    S90_PLUS30 = 21, S120_PLUS30 = 22, S0_PLUS60 = 23, S0_PLUS70 = 24, S0_PLUS80 = 25, S0_PLUS90 = 26,
    S140_PLUS30 = 27, S160_PLUS30 = 28, Max = 29,
}
