namespace Kelvo.Battle.Skill.Command;

/// <summary>Heals or hurts the user by a share of its life.</summary>
public sealed class SkillCommandData_ChangeHP : ISkillCommandData
{
    [Key(0)] public Type type { get; init; }
    [Key(1)] public float valueRatio { get; init; }

    public enum Type { Heal, Damage, TrueDamage }
}
