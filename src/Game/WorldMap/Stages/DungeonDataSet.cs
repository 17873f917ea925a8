namespace Kelvo.Stage;

/// <summary>The dungeons, in the order of <see cref="DungeonID"/>.</summary>
public sealed class DungeonDataSet : DataAsset
{
    public DungeonData[] m_datas = [];

    public DungeonData? GetData(int dungeonID) => (uint)dungeonID < (uint)m_datas.Length ? m_datas[dungeonID] : null;
}
