namespace Kelvo.Glimble;

/// <summary>The species that grow into others. A species without a row stays what it is.</summary>
public sealed class EvolutionDataSet : DataAsset
{
    public EvolutionData[] m_datas = [];

    public EvolutionData? GetData(MonsterNo monsterNo) => Array.Find(m_datas, data => data.m_monsterNo == monsterNo);
}

public sealed class EvolutionData
{
    public const int EvolveMax = 8;

    public MonsterNo m_monsterNo;

    /// <summary>Filled from the front; what is left is Null.</summary>
    public MonsterNo[] m_nextMonsterNos = new MonsterNo[EvolveMax];

    public int m_evolveLevel = 1;

    public int nextEvolveNum => m_nextMonsterNos.Count(next => next != MonsterNo.Null);
    public bool isEvolve => nextEvolveNum > 0;

    /// <summary>The species at the end of a branch; its own if there is no such branch.</summary>
    public MonsterNo GetEvolveMonsterNo(int branchIndex) =>
        branchIndex < nextEvolveNum ? m_nextMonsterNos[branchIndex] : m_monsterNo;
}
