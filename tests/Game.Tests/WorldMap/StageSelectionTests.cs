namespace Kelvo.Tests.WorldMap;

using Xunit;

public sealed class StageSelectionTests
{
    [Theory]
    [InlineData(5, -1, 4)] // nothing played yet: the newest stage
    [InlineData(5, 2, 2)]
    [InlineData(5, 3, 4)] // the newest follows on it
    [InlineData(0, -1, 0)] // opened, but the map has not shown it yet
    [InlineData(99, -1, 4)] // just cleared
    [InlineData(100, 1, 1)]
    public void CursorStartsWhereThePlayerGoesOn(int work, int lastStage, int expected) =>
        Assert.Equal(expected, StageSelection.GetStageNum(DungeonID.forest1, work, 5, DungeonID.forest1, lastStage));

    [Fact]
    public void CursorForgetsBattlesElsewhere() =>
        Assert.Equal(3, StageSelection.GetStageNum(DungeonID.forest1, 4, 5, DungeonID.water1, 0));

    [Theory]
    [InlineData(DungeonID.extra1, 4, 4)]
    [InlineData(DungeonID.special1, 4, 0)] // the last boss is weaker than any host of the isles
    public void IslesBeginWithTheLowestUntilOneHasFoughtThere(DungeonID lastPlace, int lastStage, int expected) =>
        Assert.Equal(expected, StageSelection.GetExtraStageNum(lastPlace, lastStage, 9));

    [Theory] // Slots: the middle, two to the right, beyond the right edge, beyond the left edge, two to the left.
    [InlineData(0, 0)]
    [InlineData(2, 2)]
    [InlineData(5, 3)]
    [InlineData(-1, 6)]
    [InlineData(-2, 5)]
    [InlineData(-4, 4)]
    public void StagesThatAreTooFarAwayWaitBeyondTheScreen(int offset, int slot) => Assert.Equal(slot, SquareUIController.SlotOf(offset, 7));

    [Fact]
    public void LookThatWasPlayedLastComesUpLessOften()
    {
        using var session = Session.Begin();
        var table = new StageSettingDataSet { m_datas = [Look(0, level: 70, 1, 1), Look(1, level: 80, 4, 0.25f), Look(2, level: 80, 1, 1), Look(3, level: 80, 0, 1)] };
        Rng.Seed(1);
        var drawn = Enumerable.Range(0, 2000).CountBy(_ => StageSelection.LotteryLocalID(table, DungeonID.extra1, stage: 1, lastLocalID: 1)).ToDictionary();
        Assert.Equal([1, 2], drawn.Keys.Order());
        Assert.InRange(drawn[1], 900, 1100);

        static StageSettingData Look(int localID, int level, float weight, float duplicate) =>
            new() { m_dungeonID = DungeonID.extra1, m_localID = localID, m_stageLevel = level, m_weight = weight, m_duplicate = duplicate };
    }
}
