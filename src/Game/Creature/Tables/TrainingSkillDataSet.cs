namespace Kelvo.Glimble;

/// <summary>What a supporter of each level (row) and rate (column) adds to the chance of a bright idea.</summary>
public sealed class TrainingSkillDataSet : DataAsset
{
    public TrainingSkillData[] m_datas = [];

    public float GetSkillLearnRatio(int level, int rate) => TrainingTable.Get(m_datas, data => data.m_ratio, level, rate);
}

public sealed class TrainingSkillData
{
    public float[] m_ratio = new float[TrainingTable.RATE_NUM];
}
