namespace Kelvo.Glimble;

/// <summary>The skill slots of a creature: its ordinary attack, three unique skills, and what a battle adds.</summary>
public enum SkillIndex
{
    Normal = 0,
    Uniq_0 = 1,
    Uniq_1 = 2,
    Uniq_2 = 3,
    Condition_Panic = 4,
    Condition_Paralysis = 5,
    BackStep_0 = 6,
    BackStep_1 = 7,
    BackStep_2 = 8,

    UniqStart = 1,
    UniqMax = 3,
    Max = 4,
    SpecialStart = 4,

    /// <summary>Shares its value with <see cref="Condition_Paralysis"/>: it means "none" only where a board is asked.</summary>
    Invalid = 5,
    ConditionNum = 5,
    SpecialMax = 9,
}
