namespace Kelvo.Battle.Skill.Command;

/// <summary>Creates objects that hit bodies again and again while they stay inside.</summary>
public sealed class SkillCommandData_CreateSkillObject_Continue : SkillCommandData_CreateSkillObject
{
    /// <summary>Seconds between two hits on the same body.</summary>
    public float damageInterval { get; init; }
}
