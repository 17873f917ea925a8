namespace Kelvo.Battle.Skill.Command;

/// <summary>Turns the linked hit objects to a direction and moves them there, in an arc if they jump. Rates are those of a thirtieth of a second.</summary>
public sealed class SkillCommandData_MoveDirection : ISkillCommandData
{
    [Key(0)] public float distance { get; init; }
    [Key(2)] public EasingType easing { get; init; }
    [Key(3)] public DirectionType directionType { get; init; }
    [Key(4)] public float angle { get; init; }
    [Key(5)] public float angularSpeedY { get; init; }
    [Key(6)] public float angularSpeedYRandomRange { get; init; }
    [Key(7)] public bool isDelete { get; init; } = true;
    [Key(8)] public float homingAngularSpeedY { get; init; }
    [Key(9)] public float jumpSpeed { get; init; }
    [Key(10)] public float gravity { get; init; }

    public enum DirectionType
    {
        /// <summary>Turned from where the object looks.</summary>
        Relative,

        /// <summary>The same for all objects, wherever they look.</summary>
        Absolute,
    }
}
