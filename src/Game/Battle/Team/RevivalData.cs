namespace Kelvo.Battle.Character;

/// <summary>How a defeated member of the team comes back: each time with less life.</summary>
public sealed class RevivalData : DataAsset
{
    public float m_revivalSecond = 30;
    public float m_recoverHpPercent = 0.5f;
    public float m_recoverHpSubPercent = 0.1f;
    public float m_recoverHpMinPercent = 0.1f;

    public float revivalSecond => m_revivalSecond;

    public int CalculateRecoverHp(int hpMax, int revivalCount, float addCoef)
    {
        var percent = Math.Clamp(m_recoverHpPercent - m_recoverHpSubPercent * revivalCount, m_recoverHpMinPercent, m_recoverHpPercent);
        return (int)((addCoef + 1) * (percent * hpMax));
    }
}
