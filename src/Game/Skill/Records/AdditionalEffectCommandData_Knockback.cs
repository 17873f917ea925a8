namespace Kelvo.Battle.Skill.Command;

/// <summary>Pushes the body that was hit. The turn rate is degrees in a sixtieth of a second.</summary>
public sealed class AdditionalEffectCommandData_Knockback : IAdditionalEffectCommandData
{
    [Key(0)] public float distance { get; set; }
    [Key(1)] public float second { get; set; }
    [Key(2)] public EffectTarget effectTarget { get; init; } = EffectTarget.Other;
    [Key(3)] public EasingType easing { get; init; } = EasingType.easeOutQuart;
    [Key(4)] public float angularSpeedY { get; init; }
    [Key(5)] public float angularSpeedYRandomRange { get; init; }

    /// <summary>The pushed body looks where it is pushed.</summary>
    [Key(6)] public bool isRotate { get; init; }

    /// <summary>Turns the push away from the straight line between attacker and body.</summary>
    [Key(7)] public float angleY { get; init; }
}
