namespace Kelvo.Battle.Skill.Command;

/// <summary>Moves the user's own body. Turn rates are degrees in a thirtieth of a second.</summary>
public sealed class SkillCommandData_CharaMove : ISkillCommandData
{
    [Key(0)] public float distance { get; init; }
    [Key(1)] public EasingType easing { get; init; } = EasingType.linear;
    [Key(2)] public float angleY { get; init; }
    [Key(3)] public float angularSpeedY { get; init; }
    [Key(4)] public float angularSpeedYRandomRange { get; init; }
    [Key(5)] public float homingAngularSpeedY { get; init; }
    [Key(6)] public float randomRangeAngleY { get; init; }
}
