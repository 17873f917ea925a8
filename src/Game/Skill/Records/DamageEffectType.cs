namespace Kelvo.Battle.Skill;

/// <summary>What a hit does to the attacker.</summary>
public enum DamageEffectType { Normal, LifeSteal, Recoil }
