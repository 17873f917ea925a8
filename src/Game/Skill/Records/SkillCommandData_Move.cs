namespace Kelvo.Battle.Skill.Command;

/// <summary>Moves the linked hit objects straight ahead. Turn rates are degrees in a thirtieth of a second.</summary>
public sealed class SkillCommandData_Move : ISkillCommandData
{
    [Key(0)] public float distance { get; init; }
    [Key(2)] public EasingType easing { get; init; }
    [Key(3)] public float angularSpeedY { get; init; }
    [Key(4)] public float angularSpeedYRandomRange { get; init; }

    /// <summary>The objects end with the movement.</summary>
    [Key(5)] public bool isDelete { get; init; } = true;

    [Key(6)] public float homingAngularSpeedY { get; init; }

    /// <summary>The turn rate grows by its starting value each frame until it reaches this.</summary>
    [Key(7)] public float angularSpeedYMax { get; init; }
}
