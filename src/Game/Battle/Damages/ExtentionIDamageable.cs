namespace Kelvo.Battle.ObjectBehavior;

using Engine;

public static class ExtentionIDamageable
{
    /// <summary>Spends a share of the life that is left, but never the last point of it.</summary>
    public static int ApplyUseHP(this IDamageable target, float nowHPRatio, int nowHP, Transform transform)
    {
        var use = Math.Min((int)MathF.Floor(Math.Clamp(nowHPRatio, 0, 1) * nowHP), nowHP - 1);
        target.ApplyDamage(new Damage { value = use, positon = transform.position, direction = transform.up, isTrueDamage = true });
        return use;
    }
}
