namespace Kelvo.Battle.Skill.Command;

using Glimble.Condition;

/// <summary>Brings the user into a state.</summary>
public sealed class SkillCommandData_ConditionSelf : ISkillCommandData
{
    public ConditionID dataID { get; init; }
    public float activeRatio { get; init; } = 1;
    public bool isForce { get; init; }
}
