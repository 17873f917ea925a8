namespace Kelvo.Battle.Skill.Command;

using Kelvo.Glimble;
using Kelvo.Save;

/// <summary>Asks the user's body for a motion.</summary>
public sealed class SkillCommandData_ChangeAnimation : ISkillCommandData
{
    [Key(0)] public GlimbleAnimationComponent.Type changeType { get; init; }
}
