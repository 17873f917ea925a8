namespace Kelvo.Battle.Skill.Command;

/// <summary>Heals or hurts the user by a share of its life.</summary>
public sealed class SkillCommandData_ChangeHP : ISkillCommandData
{
    public Type type { get; init; }
    public float valueRatio { get; init; }

    public enum Type { Heal, Damage, TrueDamage }
}
