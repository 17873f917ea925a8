namespace Kelvo.Glimble;

/// <summary>How far new creatures of one species can differ, by talent level.</summary>
public sealed class TalentDataSet : DataAsset
{
    public TalentData[] m_datas = [];
}

public sealed class TalentData
{
    public int m_hpLower;
    public int m_hpHigher;
    public int m_atkLower;
    public int m_atkHigher;

    public int LotteryHp() => Rng.Range(m_hpLower, m_hpHigher + 1);
    public int LotteryAtk() => Rng.Range(m_atkLower, m_atkHigher + 1);
}
