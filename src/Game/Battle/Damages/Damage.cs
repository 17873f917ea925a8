namespace Kelvo.Battle.ObjectBehavior;

/// <summary>One hit on its way from the attacker to the bodies it reaches. The same record may hit several, each for less.</summary>
public sealed class Damage
{
    public int attackerInstanceID = -1; // -1: nobody gains from it
    public int hitCount = 1; // one more than the bodies it has hit
    public float value;

    /// <summary>What the value is made of; none for damage that no skill does.</summary>
    public Kelvo.Battle.Damage.Attack? attack;

    public float criticalDamagePercent = 1;
    public float criticalChancePercent;
    public Element skillType;
    public Seikaku seikaku = Seikaku.None; // None: always the same damage
    public Types effectTypeHit = Types.Unknown;
    public Vector3 direction = Vector3.UnitZ;
    public Vector3 positon;
    public bool isTrueDamage; // no resistance, no affinity
    public DamageEffectType damageEffectType;
    public float damageEffectRatio;
    public SkillIndex skillIndex;

    /// <summary>What no skill does, but somebody's own state, or a blow that falls back on who has dealt it.</summary>
    public static Damage Plain(float value, Transform source, bool isTrueDamage = true) =>
        new() { value = value, positon = source.position, direction = source.up, isTrueDamage = isTrueDamage };
}
