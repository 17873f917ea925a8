namespace Kelvo.Battle.Skill.Command;

/// <summary>Makes the body that was hit turn on the attacker.</summary>
public sealed class AdditionalEffectCommandData_Attention : IAdditionalEffectCommandData
{
    [Key(1)] public float life { get; init; }

    public EffectTarget effectTarget => EffectTarget.Other;
}
