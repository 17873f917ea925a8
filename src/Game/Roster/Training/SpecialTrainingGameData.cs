namespace Kelvo.GameSystem;

/// <summary>Who trains and who helps, by their keys in the creature storage; -1 is nobody.</summary>
public sealed class SpecialTrainingGameData
{
    public int m_trainingStorageID = -1;
    public readonly int[] m_supportStorageIDs = [-1, -1, -1, -1];
    public SpecialTrainingManager.TabID m_currentTabID;

    public void Clear()
    {
        m_trainingStorageID = -1;
        Array.Fill(m_supportStorageIDs, -1);
    }
}
