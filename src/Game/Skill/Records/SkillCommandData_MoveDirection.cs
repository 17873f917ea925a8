namespace Kelvo.Battle.Skill.Command;

using Engine;

/// <summary>Turns the linked hit objects to a direction and moves them there, in an arc if they jump. Rates are those of a thirtieth of a second.</summary>
public sealed class SkillCommandData_MoveDirection : ISkillCommandData
{
    public float distance { get; init; }
    public EasingType easing { get; init; }
    public DirectionType directionType { get; init; }
    public float angle { get; init; }
    public float angularSpeedY { get; init; }
    public float angularSpeedYRandomRange { get; init; }
    public bool isDelete { get; init; } = true;
    public float homingAngularSpeedY { get; init; }
    public float jumpSpeed { get; init; }
    public float gravity { get; init; }

    public enum DirectionType
    {
        /// <summary>Turned from where the object looks.</summary>
        Relative,

        /// <summary>The same for all objects, wherever they look.</summary>
        Absolute,
    }
}
