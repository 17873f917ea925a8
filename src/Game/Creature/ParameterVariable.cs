/*
 * Holds the numbers of one set of stats and lets sets be copied, added and taken away field by
 * field. Add and Sub share one private method that differs only by a sign and keeps each result
 * from falling below 0.
 */
namespace Kelvo.Glimble;

/// <summary>One set of a creature's stats.</summary>
public sealed class ParameterVariable
{
    private const float INT_LIMIT = int.MaxValue;

    public int hp;
    public int attack;
    public float attackRatio = 1;
    public float damageRatio = 1;
    public float moveSpeed = 1;

    /// <summary>Damage that status conditions do at every tick.</summary>
    public int damageOfTimeValue;

    /// <summary>Resistance to ailments, as a fraction.</summary>
    public float resistPercent;

    public void Set(ParameterVariable v)
    {
        hp = v.hp;
        attack = v.attack;
        attackRatio = v.attackRatio;
        damageRatio = v.damageRatio;
        moveSpeed = v.moveSpeed;
        damageOfTimeValue = v.damageOfTimeValue;
        resistPercent = v.resistPercent;
    }

    /// <summary>
    /// The ratios and the speed go back to 1, not 0.
    /// </summary>
    public void Clear() => Set(new());

    public void Add(ParameterVariable v) => Add(v, 1);

    /// <summary>
    /// Does not always undo Add: 5 hp less 8 stops at 0, and adding 8 again gives 8.
    /// </summary>
    public void Sub(ParameterVariable v) => Add(v, -1);

    private void Add(ParameterVariable v, int sign)
    {
        // Summed as long, since two large ints would overflow before the clamp.
        hp = Clamp((long)hp + sign * (long)v.hp);
        attack = Clamp((long)attack + sign * (long)v.attack);
        attackRatio = Math.Clamp(attackRatio + sign * v.attackRatio, 0, float.MaxValue);
        damageRatio = Math.Clamp(damageRatio + sign * v.damageRatio, 0, float.MaxValue);
        moveSpeed = Math.Clamp(moveSpeed + sign * v.moveSpeed, 0, float.MaxValue);
        damageOfTimeValue = Clamp((long)damageOfTimeValue + sign * (long)v.damageOfTimeValue);
        resistPercent = Math.Clamp(resistPercent + sign * v.resistPercent, 0, INT_LIMIT);
    }

    private static int Clamp(long sum) => (int)Math.Clamp(sum, 0, int.MaxValue);
}
