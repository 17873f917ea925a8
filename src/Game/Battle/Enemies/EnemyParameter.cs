namespace Kelvo.Battle;

/// <summary>How the enemy rate of a stage scales its enemies, and how far they look and stray.</summary>
public sealed class EnemyParameter : DataAsset
{
    public float m_hpValue1;
    public float m_hpValue2 = 1;
    public float m_attackValue1;
    public float m_attackValue2 = 1;
    public float m_encountRadius;
    public float m_leaveDistanceRatio;

    public float CalculateHpPercent(int enemyRate) => m_hpValue1 + m_hpValue2 * enemyRate;
    public float CalculateAttackPercent(int enemyRate) => m_attackValue1 + m_attackValue2 * enemyRate;
}
