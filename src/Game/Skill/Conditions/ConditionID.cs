namespace Kelvo.Glimble.Condition;

/// <summary>The states that skills can cause. Each is a row of the condition table, which names its <see cref="ConditionType"/>.</summary>
public enum ConditionID
{
    None = 0,
    DamageUp = 1, DefenseUp = 2, SpeedUp = 3, ResistUp = 4,
    DamageUp2 = 5, DefenseUp2 = 6, SpeedUp2 = 7, ResistUp2 = 8,
    DamageDown = 51, DefenseDown = 52, SpeedDown = 53, ResistDown = 54,
    DamageDown2 = 55, DefenseDown2 = 56, SpeedDown2 = 57, ResistDown2 = 58,
    Poison = 101, Paralysis = 102, Sleep = 103, Freeze = 104, Burn = 105, Panic = 106, Stillbind = 107, Sleep_Force = 108,
}
