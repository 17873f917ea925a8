namespace Kelvo.Battle.Skill;

/// <summary>What a skill file says about the skill as a whole.</summary>
public sealed class SkillDataHeader
{
    [Key(0)] public SkillID id { get; init; }

    /// <summary>How far the skill reaches before stones lengthen it.</summary>
    [Key(2)] public float distance { get; init; }

    [Key(3)] public Element type { get; init; }

    /// <summary>How the user's body moves while the skill runs.</summary>
    [Key(6)] public AttackAnimeType attackAnimeType { get; init; }

    /// <summary>The radius in which homing movements look for a target.</summary>
    [Key(7)] public float homingRange { get; init; } = 40;
}

public enum AttackAnimeType
{
    OneTime = 0, Loop = 1, Custom = 2, LoopDash = 3, LoopJump = 4, LoopSmall = 5, LoopTurm360 = 6, OneTimeJoy = 7,
    OneTimeSuffer = 8,
}
