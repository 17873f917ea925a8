namespace Kelvo.Glimble;

/// <summary>The experience that a supporter of each level (row) and rate (column) gives in special training.</summary>
public sealed class TrainingExpDataSet : DataAsset
{
    public TrainingExpData[] m_datas = [];

    public int GetExp(int level, int rate) => TrainingTable.Get(m_datas, data => data.m_exps, level, rate);
}

public sealed class TrainingExpData
{
    public int[] m_exps = new int[TrainingTable.RATE_NUM];
}
