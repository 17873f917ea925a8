namespace Kelvo.Glimble;

/// <summary>How many places of a board are open at each level; the first row is level 1.</summary>
public sealed class PotentialGrowDataSet : DataAsset
{
    public PotentialGrowData[] m_datas = [];
}

public sealed class PotentialGrowData
{
    public const int ArrayMax = 5;

    /// <summary>By <see cref="GrowType"/>: open places, and as a fraction the way to the next one.</summary>
    public float[] m_progresses = new float[ArrayMax];

    public void GetData(out int openSlotNum, out float nextProgress, GrowType type)
    {
        if ((uint)type >= m_progresses.Length)
        {
            (openSlotNum, nextProgress) = (1, 0.1f);
            return;
        }

        openSlotNum = (int)m_progresses[(int)type];
        nextProgress = m_progresses[(int)type] - openSlotNum;
    }

    public int GetOpenSlotNum(GrowType type)
    {
        GetData(out var openSlotNum, out _, type);
        return openSlotNum;
    }

    public float GetNextProgress(GrowType type)
    {
        GetData(out _, out var nextProgress, type);
        return nextProgress;
    }
}
