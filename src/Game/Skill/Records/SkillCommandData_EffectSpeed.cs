namespace Kelvo.Battle.Skill.Command;

using Engine;

/// <summary>Plays what is seen of the linked hit objects faster or slower.</summary>
public sealed class SkillCommandData_EffectSpeed : ISkillCommandData
{
    public float speed { get; init; } = 1;
    public EasingType easing { get; init; }
}
