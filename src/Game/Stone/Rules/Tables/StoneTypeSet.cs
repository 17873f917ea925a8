namespace Kelvo.Potential;

/// <summary>How often each kind of stone drops, and from which stage level on.</summary>
public sealed class StoneTypeSet : DataAsset
{
    public StoneType[] m_datas = [];

    private StoneType[] m_currentStageList = [];

    /// <summary>Keeps to what is open at a stage level. The first lessons know board stones only.</summary>
    public void Initialize(int stageRank, bool isTutorial) => m_currentStageList =
        [.. m_datas.Where(data => stageRank >= data.openRank && (!isTutorial || data.type == PotentialType.Passive))];

    public PotentialType Lottery() => Lots.Draw([.. m_currentStageList.Select(data => data.weight)]) is var index and >= 0
        ? m_currentStageList[index].type
        : PotentialType.Passive;
}

public sealed class StoneType
{
    public PotentialType m_type;
    public int m_weight;
    public int m_openRank;

    public PotentialType type => m_type;
    public int weight => m_weight;
    public int openRank => m_openRank;
}
