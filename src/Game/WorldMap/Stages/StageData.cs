namespace Kelvo.Stage;

using Kelvo.Sound;
using SceneType = Kelvo.Battle.Scene.SceneType;

/// <summary>A stage with all that its battle needs. Lives as long as the battle.</summary>
public sealed class StageData(StageSettingData setting, int plusStageLevel, string mapBundleName, MapData mapData, EnemyPack enemyPack)
{
    public const int StageLevelMin = StageSettingDataSet.StageLevelMin;
    public const int StageLevelMax = StageSettingDataSet.StageLevelMax;
    internal const string ENEMY_BUNDLE = "datas_enemy";

    public MapData mapData { get; } = mapData;
    public EnemyPack enemyPack { get; } = enemyPack;
    public SceneType sceneType => setting.m_sceneType;
    public int StageLevel => setting.stageLevel + plusStageLevel;
    public int enemyRate => setting.enemyRate;
    public int expRate => setting.expRate;
    public EventID stageBgmEventID => setting.m_stageBgmEventID;
    public EventID bossBgmEventID => setting.m_bossBgmEventID;
    public int timeLimitSecond => setting.m_timeLimitSecond;
    public int itemDropWeightID => setting.itemDropWeightID;
    public int dropStoneMax => setting.dropStoneMax;

    /// <summary>Closes what the stage had opened.</summary>
    public void Delete()
    {
        ResourceManager.instance.UnloadAssetBundle(ENEMY_BUNDLE, true);
        ResourceManager.instance.UnloadAssetBundle(mapBundleName, true);
    }
}
