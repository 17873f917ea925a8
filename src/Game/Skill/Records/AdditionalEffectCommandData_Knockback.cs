namespace Kelvo.Battle.Skill.Command;

using Engine;

/// <summary>Pushes the body that was hit. The turn rate is degrees in a sixtieth of a second.</summary>
public sealed class AdditionalEffectCommandData_Knockback : IAdditionalEffectCommandData
{
    public float distance { get; init; }
    public float second { get; init; }
    public EffectTarget effectTarget { get; init; } = EffectTarget.Other;
    public EasingType easing { get; init; } = EasingType.easeOutQuart;
    public float angularSpeedY { get; init; }
    public float angularSpeedYRandomRange { get; init; }
    /// <summary>The pushed body looks where it is pushed.</summary>
    public bool isRotate { get; init; }
    /// <summary>Turns the push away from the straight line between attacker and body.</summary>
    public float angleY { get; init; }
}
