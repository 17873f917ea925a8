namespace Kelvo.Battle.Skill.Command;

/// <summary>Brings the user into a state.</summary>
public sealed class SkillCommandData_ConditionSelf : ISkillCommandData
{
    [Key(0)] public ConditionID dataID { get; init; }
    [Key(1)] public float activeRatio { get; init; } = 1;
    [Key(2)] public bool isForce { get; init; }
}
