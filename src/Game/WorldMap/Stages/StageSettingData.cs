namespace Kelvo.Stage;

using SceneType = Kelvo.Battle.Scene.SceneType;

/// <summary>A stage of a dungeon, or one of the looks that a stage can have.</summary>
public sealed class StageSettingData
{
    public DungeonID m_dungeonID;
    public int m_stageNo; // from 0; looks of one stage share it
    public int m_localID; // together with the dungeon the row's key
    public SceneType m_sceneType;
    public int m_mapDataID;
    public int m_enemyPackID;
    public int m_stageLevel = 1; // the different levels of a dungeon, in row order, are its stages
    public int m_enemyRate;
    public int m_expRate;
    public EventID m_stageBgmEventID = EventID.Play_BGM_Grassland_1;
    public EventID m_bossBgmEventID = EventID.Play_BGM_Boss_Stage;
    public int m_timeLimitSecond; // 0 is no limit
    public float m_weight; // chance among the rows of one stage
    public float m_duplicate; // factor on the weight for what was played last
    public int m_itemDropWeightID;
    public int m_enemyPower;
    public int m_dropStoneMax;
    public bool m_edgeWallFlag;

    public DungeonID dungeonID => m_dungeonID;
    public int stageNo => m_stageNo;
    public int localID => m_localID;
    public int stageLevel => m_stageLevel;
    public int enemyRate => m_enemyRate;
    public int expRate => m_expRate;
    public float weight => m_weight;
    public float duplicate => m_duplicate;
    public int itemDropWeightID => m_itemDropWeightID;
    public int enemyPower => m_enemyPower;
    public int dropStoneMax => m_dropStoneMax;
    public bool edgeWallFlag => m_edgeWallFlag;

    /// <summary>Loads the field and the enemies.</summary>
    public static async Flow<StageData> CreateStageDataCoroutine(StageSettingData settingData, int plusStageLevel)
    {
        var mapBundle = $"mapdata_{settingData.dungeonID}";
        var map = resources.LoadAssetBundleAsync<MapData>(mapBundle, $"MapData_{settingData.dungeonID}_{settingData.m_mapDataID:D3}", loadType: AssetBundleLoadType.Retention);
        var enemies = resources.LoadAssetBundleAsync<EnemyPack>(
            StageData.ENEMY_BUNDLE, $"EnemyPack_{settingData.dungeonID}_{settingData.m_enemyPackID:D3}", loadType: AssetBundleLoadType.Retention);
        await Step.Until(() => map.isDone && enemies.isDone);

        return new StageData(settingData, plusStageLevel, mapBundle, Find<MapData>(map, "field"), Find<EnemyPack>(enemies, "enemies"));

        T Find<T>(ResourceManager.LoadAsyncRequest request, string what) where T : DataAsset => request.asset as T ?? throw new InvalidDataException(
            $"Stage {settingData.localID} of '{settingData.dungeonID}' has no {what}. Add the table that its row names, or correct the row.");
    }
}
