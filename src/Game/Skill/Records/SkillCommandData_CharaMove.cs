namespace Kelvo.Battle.Skill.Command;

using Engine;

/// <summary>Moves the user's own body. Turn rates are degrees in a thirtieth of a second.</summary>
public sealed class SkillCommandData_CharaMove : ISkillCommandData
{
    public float distance { get; init; }
    public EasingType easing { get; init; } = EasingType.linear;
    public float angleY { get; init; }
    public float angularSpeedY { get; init; }
    public float angularSpeedYRandomRange { get; init; }
    public float homingAngularSpeedY { get; init; }
    public float randomRangeAngleY { get; init; }
}
