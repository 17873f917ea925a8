namespace Kelvo.Battle.ObjectBehavior;

public static class ExtentionIDamageable
{
    /// <summary>Spends a share of the life that is left, but never the last point of it.</summary>
    public static int ApplyUseHP(this IDamageable target, float nowHPRatio, int nowHP, Transform transform)
    {
        var use = Math.Min((int)MathF.Floor(Math.Clamp(nowHPRatio, 0, 1) * nowHP), nowHP - 1);
        target.ApplyDamage(Blow.Plain(use, transform));
        return use;
    }

    /// <summary>Shows a hit where it lands. The switch goes first: the effect's own sound follows it.</summary>
    public static void CreateHitEffect(this IDamageable target, Types effectTypeHit, bool isCritical, Vector3 position, Quaternion rotation)
    {
        if (effectTypeHit == Types.Unknown)
            return;
        SoundManager.instance.SetSwitch("Damage", isCritical ? "Critical" : "Normal");
        effects.Create(effectTypeHit, position, rotation);
    }
}
