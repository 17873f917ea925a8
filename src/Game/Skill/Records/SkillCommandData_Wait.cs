namespace Kelvo.Battle.Skill.Command;

/// <summary>Passes time. It stands in for commands that are not known, too.</summary>
public sealed class SkillCommandData_Wait : ISkillCommandData
{
    [Key(0)] public byte dummy { get; init; }
}
