namespace Kelvo.Battle.Skill;

/// <summary>What a hit can do beside its damage.</summary>
public enum AdditionalEffectID { Knockback, Attention, Condition }
