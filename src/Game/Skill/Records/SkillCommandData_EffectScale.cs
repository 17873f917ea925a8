namespace Kelvo.Battle.Skill.Command;

using Engine;

/// <summary>Grows or shrinks what is seen of the linked hit objects.</summary>
public sealed class SkillCommandData_EffectScale : ISkillCommandData
{
    public float toX { get; init; } = 1;
    public float toY { get; init; } = 1;
    public float toZ { get; init; } = 1;
    public EasingType easing { get; init; }
}
