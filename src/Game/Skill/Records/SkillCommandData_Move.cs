namespace Kelvo.Battle.Skill.Command;

using Engine;

/// <summary>Moves the linked hit objects straight ahead. Turn rates are degrees in a thirtieth of a second.</summary>
public sealed class SkillCommandData_Move : ISkillCommandData
{
    public float distance { get; init; }
    public EasingType easing { get; init; }
    public float angularSpeedY { get; init; }
    public float angularSpeedYRandomRange { get; init; }
    /// <summary>The objects end with the movement.</summary>
    public bool isDelete { get; init; } = true;
    public float homingAngularSpeedY { get; init; }
    /// <summary>The turn rate grows by its starting value each frame until it reaches this.</summary>
    public float angularSpeedYMax { get; init; }
}
