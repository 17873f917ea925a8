namespace Kelvo.Battle.Skill;

/// <summary>Pushes the body that was hit.</summary>
public sealed class SkillAdditionalEffect_Knockback : ISkillAdditionalEffect;
