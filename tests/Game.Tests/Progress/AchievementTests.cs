/*
 * Checks how the achievement counters move and how the rows built on them hand out rewards. The
 * constructor gives the hub's counter accessor a fresh table over the save's flag work, so xUnit's
 * new instance per test sets this up again. Most counter tests call one Increment method and
 * compare a single string of award numbers and values, which also catches counters that should
 * have stayed still. The reward tests work on rows directly, and the one about full storage builds
 * a whole game of its own.
 */
namespace Kelvo.Achievement;

using Xunit;

public class AchievementTests
{
    private readonly CreatureFixture m_fixture = new();
    private readonly AchievementSaveAccessor m_counters = hub.achievementSaveAccessor;
    private readonly FlagWork m_progress = save.flagWork;

    public AchievementTests()
    {
        // One row for each award except UnOpened, with a cap of 100. Ids up to 1000 use the
        // ordinary works from 000 on and higher ones the key works, so id 1 gets
        // AchievementTotal_000 and id 1001 gets AchievementKeyTotal_000. Two ids sharing a work
        // would show up in each other's counts.
        var rows = new AchievementDataSet
        {
            m_datas = [.. Enum.GetValues<AwardID>().Where(id => id != AwardID.UnOpened).Select(id => new AchievementData
            {
                m_id = id,
                m_totalWork = (int)id > 1000 ? Work.AchievementKeyTotal_000 + ((int)id - 1001) : Work.AchievementTotal_000 + ((int)id - 1),
                m_max = 100,
                m_isUse = true,
            })],
        };
        m_counters.Initialize(rows, save);
    }

    /// <summary>All counters that moved, with what they hold.</summary>
    private string counted => string.Join(' ', Enum.GetValues<AwardID>().Where(id => m_counters.Get(id) > 0).Select(id => $"{(int)id}:{m_counters.Get(id)}"));

    [Fact]
    public void CountersStopAtTheirEnds()
    {
        m_counters.Set(AwardID.Cooking, 99);
        m_counters.Add(AwardID.Cooking, 5);
        // Taking 3 from an empty counter must not leave it above zero, so Evolve is missing from
        // the expected text. Cooking would reach 104 but stops at the row's 100, and the best team
        // power keeps 40 when 30 comes after it.
        m_counters.Add(AwardID.Evolve, -3);
        m_counters.OverCheckAndUpdate(AwardID.TeamPowerBest, 40);
        m_counters.OverCheckAndUpdate(AwardID.TeamPowerBest, 30);
        Assert.Equal("39:100 45:40", counted);
    }

    /// <summary>
    /// Award 18 adds the levels gained, 100 - 49 = 51. Awards 19 and 20 add one when a threshold is
    /// crossed: a start at 49 moves 19 and a start at 60 doesn't, so that threshold lies between 50
    /// and 60, and the one for 20 between 61 and 100.
    /// </summary>
    [Theory]
    [InlineData(49, 100, "18:51 19:1 20:1")]
    [InlineData(60, 120, "18:60 20:1")]
    [InlineData(5, 5, "")]
    public void LevelsCount(int oldLevel, int newLevel, string expected)
    {
        m_counters.IncrementLevelUp(oldLevel, newLevel);
        Assert.Equal(expected, counted);
    }

    /// <summary>
    /// Award 27 counts the evolution itself, the others its elements. Petal stands in both types of
    /// both creatures and still adds only 1.
    /// </summary>
    [Theory]
    [InlineData(Element.Spice, Element.Leaf, "2:1 12:1 27:1")]
    [InlineData(Element.Petal, Element.Petal, "17:1 27:1")]
    [InlineData(Element.Soot, Element.Wool, "1:1 27:1")] // nothing counts Soot
    public void EvolvingCountsEachElementOnce(Element type1, Element type2, string expected)
    {
        m_counters.IncrementGlimEvolve(Creature(type1, type2), Creature(type1, type2));
        Assert.Equal(expected, counted);
    }

    [Fact]
    public void ATeamCountsForEveryElementItShares()
    {
        var (spiceRain, rainSpice, spice) = (Creature(Element.Spice, Element.Rain), Creature(Element.Rain, Element.Spice), Creature(Element.Spice, Element.Spice));
        m_counters.IncrementGlimTeamType([spiceRain, rainSpice, spiceRain]);
        // Only Spice is common to all three here, as the middle one has no Rain. Together with the
        // first team, which shares both elements, that makes 2 for Spice (82) and 1 for Rain (90).
        m_counters.IncrementGlimTeamType([spiceRain, spice, spiceRain]);
        // Two creatures don't make a team that counts; otherwise 82 would hold 3.
        m_counters.IncrementGlimTeamType([spice, spice]);
        Assert.Equal("82:2 90:1", counted);
    }

    [Fact]
    public void SomeGuestsKnowSkillsEnoughToCount()
    {
        for (var i = 0; i < 64; i++)
            m_counters.IncrementGlimFriend(ParameterCreator.CreateParameter(new() { monsterNo = MonsterNo.Needlet }, m_fixture.creatures, true)!);
        // Guests of the same species must differ in whether they count, so neither 0 nor 64 of the
        // 64 will do.
        Assert.InRange(m_counters.Get(AwardID.GlimFriend_SkillFull), 1, 63);
    }

    [Fact]
    public void SkillsAndNaturesCountOnce()
    {
        // The second round repeats the same skill and nature and must add nothing. Skill 41 is
        // new, so award 25 ends at 2 and award 26 stays at 1.
        foreach (var _ in Enumerable.Range(0, 2))
        {
            m_counters.IncrementUseSkillID(40);
            m_counters.IncrementBattleGlimSeikaku(24);
        }
        m_counters.IncrementUseSkillID(41);
        Assert.Equal("25:2 26:1", counted);
    }

    /// <summary>
    /// A win adds to 37 and 1012. Award 1004 follows the progress stored for the stage rather than
    /// the result: grass2 at 100 gives it even without a win, while tutorial1 at 100 doesn't. Stage
    /// 3 of extra1 moves 101 besides.
    /// </summary>
    [Theory]
    [InlineData(DungeonID.grass1, 0, 3, true, "37:1 1012:1")]
    [InlineData(DungeonID.grass2, 0, 99, true, "37:1 1004:1 1012:1")]
    [InlineData(DungeonID.grass2, 0, 100, false, "1004:1")]
    [InlineData(DungeonID.extra1, 3, 4, true, "37:1 101:1 1012:1")]
    [InlineData(DungeonID.tutorial1, 0, 100, true, "37:1 1012:1")]
    public void BattlesCount(DungeonID dungeon, int stage, int progressValue, bool isClear, string expected)
    {
        // The battle is told below to read its stage progress from this same work, so both places
        // have to name the same one.
        m_progress.SetWork(Work.Dungeon00_05, progressValue);
        var battle = new BattleInput();
        battle.Initialize(new() { challengeDungeon = dungeon, challengeStage = stage, stageProgressWork = Work.Dungeon00_05 });
        if (isClear)
            battle.StageSuccess(isUpdateHighScore: false);
        m_counters.IncrementBattle(battle);
        Assert.Equal(expected, counted);
    }

    [Fact]
    public void FormationsAndPotsCountByTheirNumbers()
    {
        // The loop runs on to 11, so numbers past the last shape must get through without an
        // exception.
        for (var id = 0; id < 12; id++) // the shapes end at 8
            m_counters.IncrementFormation(id);
        for (var volume = 0; volume < 5; volume++)
            m_counters.IncrementCook(volume);
        Assert.Equal("39:5 56:1 57:1 58:1 59:1 60:1 61:3 62:3 1015:5", counted);
    }

    [Fact]
    public void RewardsComeOneLevelAtATime()
    {
        // Only the first two goals are real; the zeros fill up the five places. The level work
        // holds how many rewards have been taken, and it is also the index of the goal being
        // worked on.
        var row = new AchievementData { m_totalWork = Work.AchievementTotal_000, m_levelWork = Work.AchievementLevel_000, m_max = 80, m_levelNums = [10, 50, 0, 0, 0] };
        Assert.False(row.CanReceive(m_progress) || row.IsOpened(m_progress));

        // 60 is past both goals, so everything is achieved while nothing has been received yet.
        // The level is then raised by hand, without running a reward.
        row.Set(m_progress, 60);
        Assert.True(row.CanReceive(m_progress) && row.IsOpened(m_progress) && row.IsAchieveAll(m_progress));
        m_progress.SetWork(row.m_levelWork, 1);
        Assert.Equal(50, row.GetGoal(m_progress));
        m_progress.SetWork(row.m_levelWork, 2);
        Assert.True(row.IsReceiveAll(m_progress) && !row.CanReceive(m_progress));
        // With both rewards taken there is no third goal, so the last one stays on show and 60 of
        // 50 is held at a progress of 1.
        Assert.Equal((50, 1f), (row.GetGoal(m_progress), row.GetProgress(m_progress)));
        m_progress.SetWork(row.m_levelWork, 4); // it had more goals in an older version of the game
        Assert.Equal(50, row.GetGoal(m_progress));
    }

    [Fact]
    public void ARewardThatFindsNoRoomCanBeTakenLater()
    {
        var fixture = new GameFixture();
        // This save hides the shared one used by the fields above, so the test fills and empties
        // only its own game's storages.
        var (save, rows) = (fixture.save, fixture.game.achievementDataSet);

        save.misc.UpdateFsGiftTicket(99999);
        Assert.Equal((SavedMisc.ResultFsGiftTicket.Over, 0), Receive(AwardID.BattleSuccess));
        // Making room lets the same award succeed, since the failed try left its level at 0. The
        // reward is 10 tickets: 99999 - 50 + 10 = 99959.
        save.misc.UpdateFsGiftTicket(-50);
        Assert.Equal((SavedMisc.ResultFsGiftTicket.Success, 1), Receive(AwardID.BattleSuccess));
        Assert.Equal(99959, save.misc.fsGiftTicketNum);

        // AddData returns a negative number once the storage is full, so the condition does the
        // work and the body stays empty.
        while (save.potentialStorage.AddData([]) >= 0)
            ;
        Assert.Equal((SavedMisc.ResultFsGiftTicket.Over, 0), Receive(AwardID.Key_PStoneGet));
        // Slot 7 becomes the only free place. The filler entries are empty arrays, so finding data
        // there proves that the stone really arrived.
        save.potentialStorage.RemoveData(7);
        Assert.Equal((SavedMisc.ResultFsGiftTicket.Success, 1), Receive(AwardID.Key_PStoneGet));
        Assert.NotEmpty(save.potentialStorage.GetData(7)!);

        save.cook.FirstOpen(fixture.game.miscData);
        Receive(AwardID.Key_DungeonClear_00);
        Receive(AwardID.Key_DungeonClear_02);
        Assert.True(save.cook.IsOpenVolume(2) && !save.cook.IsOpenVolume(3));
        Receive(AwardID.GlimFriend_RareColor);
        Assert.Equal(1, save.itemStorage.GetNum(Ingredient.Legend));

        (SavedMisc.ResultFsGiftTicket, int) Receive(AwardID id)
        {
            var row = rows.GetData(id, isIgnoreUnUse: true)!;
            row.Set(save.flagWork, row.m_levelNums[0]);
            var reward = row.Receive(new(save, fixture.game.potentialDataManager, fixture.game.itemDataSet, fixture.game.cookVolumeDataSet));
            fixture.Run(reward);
            return (reward.result!.resultFs, row.GetLevel(save.flagWork));
        }
    }

    [Fact]
    public void ListsShowRewardsFirstAndWhatIsFinishedLast()
    {
        var rows = new AchievementDataSet
        {
            m_datas =
            [
                Row(AwardID.Key_Cooking, total: 5, level: 1), // finished
                Row(AwardID.Key_Backup, total: 0, level: 0, unlock: AwardID.Key_StageClear), // closed
                Row(AwardID.Key_PStoneGet, total: 0, level: 0, weight: 1, isVisible: true),
                Row(AwardID.Key_PStoneSet, total: 0, level: 0, weight: 2, isVisible: true),
                Row(AwardID.Key_StageClear, total: 1, level: 0, goal: 2, isVisible: true),
                Row(AwardID.Key_TrainingLv, total: 5, level: 0),
            ],
        };
        rows.Initialize();
        rows.Sort(m_progress);
        // The order is what can be received, then open rows by falling weight (2, 1, 0), then the
        // row whose unlocking award isn't finished, then the finished one.
        Assert.Equal([AwardID.Key_TrainingLv, AwardID.Key_PStoneSet, AwardID.Key_PStoneGet, AwardID.Key_StageClear, AwardID.Key_Backup, AwardID.Key_Cooking], rows.keyDatas.Select(row => row.id));

        // Key_TrainingLv is ready to be received, but the count stays 0 until the achievement flag
        // is set.
        Assert.Equal(0, rows.GetReceiveAnyMainCount(m_progress));
        m_progress.SetFlag(Flag.OpenAchievement);
        Assert.Equal(1, rows.GetReceiveAnyMainCount(m_progress));
        Assert.False(rows.CanReceiveAnyChallenge(m_progress));

        // Writes the total and level into the save as well as building the row, because the
        // sorting reads them from there.
        AchievementData Row(AwardID id, int total, int level, int goal = 1, int weight = 0, bool isVisible = false, AwardID unlock = AwardID.UnOpened)
        {
            var number = (int)id - 1001;
            m_progress.SetWork(Work.AchievementKeyTotal_000 + number, total);
            m_progress.SetWork(Work.AchievementKeyLevel_000 + number, level);
            return new()
            {
                m_id = id,
                m_totalWork = Work.AchievementKeyTotal_000 + number,
                m_levelWork = Work.AchievementKeyLevel_000 + number,
                m_max = 10,
                m_levelNums = [goal, 0, 0, 0, 0],
                m_isUse = true,
                m_sortWeight = weight,
                m_isVisible = isVisible,
                m_unlockID = unlock,
            };
        }
    }

    private Parameter Creature(Element type1, Element type2)
    {
        // Only the two types matter to the counters tested here; giving the same element twice
        // makes a creature of a single type.
        var creature = m_fixture.Creature();
        (creature.m_type1, creature.m_type2) = (type1, type2);
        return creature;
    }
}
