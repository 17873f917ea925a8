namespace Kelvo.Stage;

/// <summary>All stages. Their order is that of the stages and of the draw among looks.</summary>
public sealed class StageSettingDataSet : DataAsset
{
    public const int StageLevelMin = 1;
    public const int StageLevelMax = 300;

    public StageSettingData[] m_datas = [];

    public StageSettingData? Find(DungeonID id, int localID) => Array.Find(m_datas, data => data.dungeonID == id && data.localID == localID);

    public StageSettingData GetData(DungeonID id, int localID) => Find(id, localID) ??
        throw new InvalidDataException($"The stage table has no row {localID} for dungeon '{id}'. Rows that players may have saved must stay.");

    /// <summary>The number of rows; stages with several looks count several times.</summary>
    public int GetStageNum(DungeonID id) => m_datas.Count(data => data.dungeonID == id);

    /// <summary>One level for each stage, in the order of the stages.</summary>
    public List<int> GetStageLevelList(DungeonID id) => [.. m_datas.Where(data => data.dungeonID == id).Select(data => data.stageLevel).Distinct()];

    /// <summary>The looks of one stage.</summary>
    public List<StageSettingData> GetStageDataList(DungeonID id, int stageLevel) =>
        [.. m_datas.Where(data => data.dungeonID == id && data.stageLevel == stageLevel)];
}
