namespace Kelvo.Potential.Command;

/// <summary>What a property affects. Each skill says which of these apply to it.</summary>
public enum EffectType
{
    None, Nway, Distance, Extend, Homing, Continue, Rapid, Charge, ConditionDuration, BuffProbUp, DebuffProbUp,
    BuffTimeUp, DebuffTimeUp, Knockback, Damage, Regenertation, BuffShare, Block, Regist,
}
