namespace Kelvo.Battle.Skill.Command;

/// <summary>Grows or shrinks what is seen of the linked hit objects.</summary>
public sealed class SkillCommandData_EffectScale : ISkillCommandData
{
    [Key(0)] public float toX { get; init; } = 1;
    [Key(1)] public float toY { get; init; } = 1;
    [Key(2)] public float toZ { get; init; } = 1;
    [Key(3)] public EasingType easing { get; init; }
}
