namespace Kelvo.Glimble;

/// <summary>How likely a creature in training has a bright idea, by the number of unique skills it has.</summary>
public sealed class HiramekiDataSet : DataAsset
{
    public HiramekiData[] m_datas = [];

    public HiramekiData? GetData(int uniqSkillNum) => Array.Find(m_datas, data => data.m_uniqSkillNum == uniqSkillNum);

    public float CalculateProb(int level, int uniqSkillNum) => GetData(uniqSkillNum)?.CalculateProb(level) ?? 0;
}

public sealed class HiramekiData
{
    public int m_uniqSkillNum;
    public int m_limitLevel = 1;
    public float m_probMax;
    public float m_factor_A = 0.9f;

    /// <summary>The same at every level.</summary>
    public float CalculateProb(int level) => m_probMax;
}
