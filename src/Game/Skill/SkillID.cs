namespace Kelvo.Battle.Skill;

/// <summary>
/// The number of a skill: its row in the skill tables and its label in the skill texts. Skills have no names in code; the
/// few that rules refer to are given here.
/// </summary>
public enum SkillID
{
    /// <summary>What a flustered creature does instead of the skill it was told to use.</summary>
    Panic = 175,

    /// <summary>The only skill that leaves a decoy behind.</summary>
    Decoy = 182,

    /// <summary>What a tingly creature does instead of the skill it was told to use.</summary>
    Paralysis = 214,

    BackStep_0 = 244,
    BackStep_1 = 245,
    BackStep_2 = 246,

    /// <summary>The number of skills.</summary>
    Max = 247,

    /// <summary>An empty skill slot.</summary>
    Invalid = 0xFFFF,
}
