namespace Kelvo.Battle.Skill.Command;

/// <summary>Brings the linked hit objects to the height of the user's feet.</summary>
public sealed class SkillCommandData_GroundSkillObject : ISkillCommandData
{
    [Key(0)] public float offsetY { get; init; }
}
