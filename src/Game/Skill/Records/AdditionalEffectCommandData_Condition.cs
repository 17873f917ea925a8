namespace Kelvo.Battle.Skill.Command;

/// <summary>Brings the body that was hit into a state.</summary>
public sealed class AdditionalEffectCommandData_Condition : IAdditionalEffectCommandData
{
    [Key(0)] public ConditionID dataID { get; init; }
    [Key(1)] public float activeRatio { get; init; } = 1;
    [Key(2)] public bool isForce { get; init; }

    /// <summary>Not stored: only effects made in code are meant for the user.</summary>
    public EffectTarget effectTarget { get; init; } = EffectTarget.Other;
}
