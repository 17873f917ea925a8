namespace Kelvo.Battle.Skill.Command;

/// <summary>Asks the user's body for a motion.</summary>
public sealed class SkillCommandData_ChangeAnimation : ISkillCommandData
{
    [Key(0)] public Motion changeType { get; init; }
}
