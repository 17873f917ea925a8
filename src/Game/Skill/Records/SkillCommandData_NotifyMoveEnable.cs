namespace Kelvo.Battle.Skill.Command;

/// <summary>From here on the user may walk again while the skill goes on.</summary>
public sealed class SkillCommandData_NotifyMoveEnable : ISkillCommandData
{
    [Key(0)] public byte dummy { get; init; }
}
