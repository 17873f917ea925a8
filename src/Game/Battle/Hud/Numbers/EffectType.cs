namespace Kelvo.Battle.Damage;

/// <summary>The kinds of numbers that pop up over bodies.</summary>
public enum EffectType
{
    Normal,

    /// <summary>A critical hit.</summary>
    NormalRare,
    Heal,
    Max,
}
