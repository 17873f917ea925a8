namespace Kelvo.Potential;

/// <summary>How many properties a board stone has: more of them at higher stage levels.</summary>
public sealed class PropertyNumSet : DataAsset
{
    public PropertyNum[] m_datas = [];

    private int[] m_weights = [];

    public void Initialize(int stageRank, MiscData.Battle.PropertyNum tuning) => m_weights = [.. m_datas.Select(data => data.CalculateWeight(stageRank, tuning))];

    public int Lottery() => Lots.Draw(m_weights) is var index and >= 0 ? m_datas[index].num : 1;
}

public sealed class PropertyNum
{
    public int m_num;

    // How common this number is at low, middle and high stage levels.
    public int m_weightMin;
    public int m_weightMedian;
    public int m_weightMax;

    public int num => m_num;

    internal int CalculateWeight(float stageRank, MiscData.Battle.PropertyNum tuning)
    {
        var median = tuning.medianStageRankThreshold;
        if (median >= stageRank)
            return m_weightMin + (int)((m_weightMedian - m_weightMin) / median * stageRank);

        var fading = MathF.Pow(MathF.Pow(tuning.maxStageRankThreshold, tuning.valueB) / stageRank, tuning.valueB);
        return m_weightMedian + (int)((m_weightMax - m_weightMedian) / tuning.valueA * (stageRank - median) * fading);
    }
}
