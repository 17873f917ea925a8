namespace Kelvo.Potential;

/// <summary>The stones that change a skill, each with fixed properties.</summary>
public sealed class SkillPropertyGroupSet : DataAsset
{
    public SkillPropertyGroup[] m_datas = [];

    private SkillPropertyGroup[] m_currentStageList = [];

    public void Initialize(int stageRank) =>
        m_currentStageList = [.. m_datas.Where(data => data.openRank >= 0 && stageRank >= data.openRank)];

    /// <summary>None when no such stone drops at the stage level.</summary>
    public SkillPropertyGroup? Lottery() =>
        Lots.Draw([.. m_currentStageList.Select(data => data.weight)]) is var index and >= 0 ? m_currentStageList[index] : null;

    public SkillPropertyGroup? GetData(int id) => Array.Find(m_datas, data => data.id == id);
}

public sealed class SkillPropertyGroup
{
    public int m_id;
    public int m_weight;
    public int m_openRank; // -1: never drops, only given as a present
    public CommandID[] m_commandIDs = [];
    public float[] m_values = [];
    public StoneGraphicType m_stoneGraphicType;

    public int id => m_id;
    public int weight => m_weight;
    public int openRank => m_openRank;
    public CommandID[] commandIDs => m_commandIDs;
    public float[] values => m_values;
    public StoneGraphicType stoneGraphicType => m_stoneGraphicType;
}
