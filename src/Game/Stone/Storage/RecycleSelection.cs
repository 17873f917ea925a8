namespace Kelvo.CustomMonster;

/// <summary>The stones that are to be recycled, in the order in which they were chosen.</summary>
public sealed class RecycleSelection
{
    public const int RECYCLE_MAX_COUNT = 9;

    private readonly List<int> m_stones = [];

    public IReadOnlyList<int> stones => m_stones;

    public bool Contains(int stoneStorageID) => m_stones.Contains(stoneStorageID);
    public void Clear() => m_stones.Clear();

    /// <summary>Chooses a stone or lets it go again. False if nothing changed: a creature wears it, or there is no room.</summary>
    public bool TryToggle(int stoneStorageID, int monsterStorageIndex)
    {
        if (stoneStorageID == -1 || monsterStorageIndex != -1)
            return false;
        if (m_stones.Remove(stoneStorageID))
            return true;
        if (m_stones.Count >= RECYCLE_MAX_COUNT)
            return false;
        m_stones.Add(stoneStorageID);
        return true;
    }
}
