namespace Kelvo.Glimble.Condition;

/// <summary>The kinds of states that a body can be in, and their rows in the condition type table.</summary>
public enum Type
{
    None,
    DamageBuff, DamageDebuff, DefenseBuff, DefenseDebuff, SpeedBuff, SpeedDebuff, ResistBuff, ResistDebuff,
    Poison, Paralysis, Sleep, Freeze, Burn, Panic, Stillbind, Sleep_Force,
    Max,
}
