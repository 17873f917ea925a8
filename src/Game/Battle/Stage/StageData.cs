namespace Kelvo.Stage;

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

    /// <summary>
    /// Builds the field with the places of its enemies, over two frames. It hangs on nothing but the seeds of the stored battle, so a
    /// resumed battle stands on the same field.
    /// </summary>
    public async Flow<Result> Create(CharacterComponent.CommonDescription common)
    {
        var stored = common.save.battleData.battleBreakData;
        stored.SetInitSeed((int)BattleManager.SeedIndex.Stage_000);
        mapData.CreateMapChips();
        mapData.CreateMapOuts();
        stored.ResetInitSeed();
        var enemyParameter = new Asset<EnemyParameter>("datas_battle/EnemyParameter").Load();
        await Step.nextFrame;

        stored.SetInitSeed((int)BattleManager.SeedIndex.Stage_100);
        foreach (var chip in mapData.createdMapChips)
            chip.breakableObjectList?.Create();
        var neighbours = LotteryEnemySpawnPoint.FindNeighbours(mapData);
        var places = LotteryEnemySpawnPoint.Lottery(mapData, enemyPack, neighbours);
        var enemies = new EnemySpawnObjectCreator(this, enemyParameter, common).Create(places);
        var start = LotteryPlayerStartPosition(places[0], neighbours[places[0].mapChipIndex]);
        stored.ResetInitSeed();
        return new(enemies, start);
    }

    /// <summary>Closes what the stage had opened.</summary>
    public void Delete()
    {
        resources.UnloadAssetBundle(ENEMY_BUNDLE, true);
        resources.UnloadAssetBundle(mapBundleName, true);
    }

    /// <summary>The team starts on a chip beside that of the first enemies.</summary>
    private Vector3 LotteryPlayerStartPosition(LotteryEnemySpawnPoint.Result first, int[] neighbours)
    {
        var chip = mapData.playerMapChipIndex >= 0 ? mapData.playerMapChipIndex : neighbours[Rng.Range(0, neighbours.Length)];
        return mapData.createdMapChips[chip].GetSpawnPoint(first.enemySpanwMode, first.enemySpawnPointType).transform.position;
    }

    public sealed record Result(EnemySpawnObjectManager enemySpawnObjectManager, Vector3 playerStartPosition);
}
