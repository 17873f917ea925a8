namespace Kelvo.Battle.Skill.Command;

/// <summary>Ends the linked hit objects.</summary>
public sealed class SkillCommandData_Delete : ISkillCommandData
{
    [Key(0)] public int dummy { get; init; }
}
