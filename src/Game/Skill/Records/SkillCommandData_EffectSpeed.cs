namespace Kelvo.Battle.Skill.Command;

/// <summary>Plays what is seen of the linked hit objects faster or slower.</summary>
public sealed class SkillCommandData_EffectSpeed : ISkillCommandData
{
    [Key(0)] public float speed { get; init; } = 1;
    [Key(1)] public EasingType easing { get; init; }
}
