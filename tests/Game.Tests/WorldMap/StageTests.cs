namespace Kelvo.Stage;

using Xunit;

public class StageTests
{
    private readonly Session m_session = Session.Begin();
    private readonly FlagWork m_progress = SaveFixture.New().flagWork;

    private readonly StageLayerData m_layers = new()
    {
        m_datas =
        [
            new() { m_targetWorks = [Work.Dungeon00_00], m_nextLayerIndex = 1 },
            new() { m_targetWorks = [Work.Dungeon00_01, Work.Dungeon00_02, Work.Invalid], m_nextLayerIndex = 2 },
            new() { m_targetWorks = [Work.Dungeon00_03] },
        ],
    };

    [Fact]
    public void ClearingAGroupOpensTheNext()
    {
        Assert.Equal((0, 0), (m_layers.GetClearLayerID(m_progress), m_layers.GetClearDungeonNum(m_progress)));

        m_progress.SetWork(Work.Dungeon00_00, 99);
        m_progress.SetWork(Work.Dungeon00_02, 5);
        Assert.True(m_layers.IsClear(Work.Dungeon00_00, m_progress));
        m_layers.Open(Work.Dungeon00_00, m_progress);
        Assert.Equal([0, 5, -1], Enumerable.Range(2, 3).Select(work => m_progress.GetWork((Work)work)));

        m_progress.SetWork(Work.Dungeon00_01, 100);
        Assert.False(m_layers.IsClear(Work.Dungeon00_01, m_progress));
        m_progress.SetWork(Work.Dungeon00_02, 99);
        m_progress.SetWork(Work.Dungeon00_03, 99);
        Assert.Equal((2, 4), (m_layers.GetClearLayerID(m_progress), m_layers.GetClearDungeonNum(m_progress)));

        m_layers.Open(Work.Dungeon00_03, m_progress); // nothing follows
        m_layers.Open(Work.Invalid, m_progress);
        Assert.False(m_layers.IsClear(Work.Invalid, m_progress) || m_layers.IsClear(Work.Dungeon00_20, m_progress));
    }

    [Fact]
    public void LevelsMakeTheStagesOfADungeon()
    {
        var stages = new StageSettingDataSet
        {
            m_datas = [.. new[] { 5, 5, 8, 5, 9 }.Select((level, index) => new StageSettingData { m_dungeonID = DungeonID.water1, m_stageLevel = level, m_localID = index }), new()],
        };
        Assert.Equal([5, 8, 9], stages.GetStageLevelList(DungeonID.water1));
        Assert.Equal(5, stages.GetStageNum(DungeonID.water1));
        Assert.Equal([0, 1, 3], stages.GetStageDataList(DungeonID.water1, 5).Select(stage => stage.localID));
        Assert.Equal(2, stages.GetData(DungeonID.water1, 2).localID);
    }

    [Fact]
    public void AFirstClearBringsItsRewards()
    {
        var fixture = new GameFixture();
        var (save, stone) = (fixture.save, fixture.game.potentialDataManager.skillPropertyGroupSet.m_datas[0].id);
        var rewards = new StageRewardDataSet
        {
            m_datas =
            [
                new() { m_dungeonID = DungeonID.forest1, m_stageIndex = 2 },
                new()
                {
                    m_dungeonID = DungeonID.forest1,
                    m_stageIndex = 3,
                    m_rewardType = [StageReward.Item, StageReward.SkillStone, StageReward.Battery],
                    m_rewardID = [(int)Ingredient.Rare, stone, 0],
                    m_rewardNum = [4, 1, 2],
                },
            ],
        };
        var battery = save.misc.battery;
        var store = new RewardStore(save, fixture.game.potentialDataManager, fixture.game.itemDataSet, fixture.game.cookVolumeDataSet);

        Assert.Empty(rewards.CreateDatasAndSave(DungeonID.forest1, 4, store));
        Assert.Empty(rewards.CreateDatasAndSave(DungeonID.forest1, 2, store));
        var results = rewards.CreateDatasAndSave(DungeonID.forest1, 3, store);
        Assert.Equal([4, 1, 2], results.Select(static result => result.num));
        Assert.All(results, static result => Assert.NotNull(result.sprite));
        Assert.Equal((4, 1, battery + 2), (save.itemStorage.GetNum(Ingredient.Rare), save.potentialStorage.GetDataCount(), save.misc.battery));

        while (!save.potentialStorage.IsFullOrOver())
            save.potentialStorage.AddData([1]);
        Assert.Equal([StageReward.Item, StageReward.Battery], rewards.CreateDatasAndSave(DungeonID.forest1, 3, store).Select(static result => result.type));
    }

    [Fact]
    public void TheIslesWearTheLooksOfTheOtherPlaces()
    {
        var stages = Bundle.Open("datas_stage")!.Load<StageSettingDataSet>("StageSettingDataSet")!;
        Assert.Equal([70, 80, 90, 100, 110, 120, 130, 140, 150], stages.GetStageLevelList(DungeonID.extra1));
        Assert.All(stages.m_datas.Where(row => row.dungeonID == DungeonID.extra1), row =>
            Assert.Equal(BattleRenderSettingSet.GetIndexForExtra1(row.stageNo, row.localID), row.m_mapDataID));
        Assert.Equal(30, stages.GetStageDataList(DungeonID.extra1, 100).Count);
    }

    [Fact]
    public void EveryStageHasAFieldWithRoomForItsEnemies()
    {
        var fixture = new GameFixture();
        var battle = fixture.game.battleData;
        foreach (var stage in Bundle.Open("datas_stage")!.Load<StageSettingDataSet>("StageSettingDataSet")!.m_datas.DistinctBy(row => (row.dungeonID, row.m_mapDataID)))
        {
            using var field = Session.Begin();
            new SceneObject("ResourceManager").Add<ResourceManager>();
            battle.Initialize(new() { stageSettingData = stage });
            fixture.Run(battle.CreateStageDataCoroutine());
            battle.stageData.mapData.CreateMapChips();
            GameLoop.Step(1 / 60f);

            var places = battle.stageData.mapData.createdMapChips.Select(chip => chip.enemySpawnObjectList!)
                .SelectMany(list => Enum.GetValues<EnemySpawnPoint.Type>().Select(type => list.GetSpawnPoint(EnemySpawnObject.SpawnMode.Default, type).transform.position)).ToList();
            Assert.Equal(36, places.Count);
            Assert.All(places, place => Assert.True(Navigation.TrySample(place, 0.5f, out _), $"{stage.dungeonID}: nobody can stand at {place}."));
        }
    }

    /// <summary>The player had come to a stage that a newer version of the game no longer has.</summary>
    [Fact]
    public void APlaceThatHasLostStagesCanStillBeCleared()
    {
        const Work PLACE = Work.Dungeon00_01;
        var input = new BattleInput();
        m_progress.SetWork(PLACE, 5);
        input.Initialize(new() { stageProgressWork = PLACE, stageNum = 3, challengeStage = 2 });
        Assert.True(StageProgress.ProgressStage(m_progress, input, new()).isFirst);
        Assert.Equal(GameProgressDefine.FIRST_CLEAR_VALUE, m_progress.GetWork(PLACE));
        Assert.False(StageProgress.ProgressStage(m_progress, input, new()).isFirst); // once is enough
    }
}
