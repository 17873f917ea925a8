namespace Kelvo.Glimble;

/// <summary>Which species belong to one family: those that share a group.</summary>
public sealed class EvolutionGroupDataSet : DataAsset
{
    public int[] m_monsterGroupIDs = [];

    public int GetEvolutionGroupID(MonsterNo monsterNo)
    {
        var index = (uint)(monsterNo - 1);
        return index < m_monsterGroupIDs.Length ? m_monsterGroupIDs[index] : -1;
    }
}
