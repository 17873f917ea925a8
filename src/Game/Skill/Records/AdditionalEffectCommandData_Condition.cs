namespace Kelvo.Battle.Skill.Command;

using Glimble.Condition;

/// <summary>Brings the body that was hit into a state.</summary>
public sealed class AdditionalEffectCommandData_Condition : IAdditionalEffectCommandData
{
    public ConditionID dataID { get; init; }
    public float activeRatio { get; init; } = 1;
    public bool isForce { get; init; }
    /// <summary>Not stored: only effects made in code are meant for the user.</summary>
    public EffectTarget effectTarget { get; init; } = EffectTarget.Other;
}
