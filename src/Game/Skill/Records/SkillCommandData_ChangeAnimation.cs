namespace Kelvo.Battle.Skill.Command;

using Glimble;

/// <summary>Asks the user's body for a motion.</summary>
public sealed class SkillCommandData_ChangeAnimation : ISkillCommandData
{
    public GlimbleAnimationComponent.Type changeType { get; init; }
}
