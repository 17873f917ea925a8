namespace Kelvo.Battle.ObjectBehavior;

/// <summary>A body that can be hit.</summary>
public interface IDamageable
{
    /// <summary>Spends a share of the life that is left, as the price of a skill. Returns how much it was.</summary>
    int ApplyUseHP(float nowHPRatio);

    /// <summary>A hit for a share of the full life.</summary>
    void ApplyDamage(float hpRatio, bool isTrueDamage);

    void ApplyDamage(Blow damage);
}
