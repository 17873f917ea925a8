namespace Kelvo.Misc;

using Xunit;

public class MiscDataTests
{
    [Theory]
    [InlineData(10, 1)]
    [InlineData(11, 2)]
    [InlineData(31, 4)]
    public void CollectingCostsMoreInHigherStages(int stageRank, int tickets) =>
        Assert.Equal(tickets, new MiscData.Battle.GameOver { m_TicketRank = [10, 20, 30] }.GetCollectUseTicketNum(stageRank));

    [Theory]
    [InlineData(Language.Korea, 6)]
    [InlineData(Language.ChineseTraditional, 6)]
    [InlineData(Language.English, 12)]
    public void WideCharactersNeedLessRoom(Language language, int limit) =>
        Assert.Equal(limit, new MiscData.InputSettingDataSet.InputSettingData { m_characterLimit = 6 }.GetCharacterLimit(language));

    [Fact]
    public void ForcedSleepHasNoTint()
    {
        Assert.True(new MiscData.Battle.GlimIconConditionColor().GetConditionColor(ConditionType.Stillbind, out _));
        Assert.False(new MiscData.Battle.GlimIconConditionColor().GetConditionColor(ConditionType.Sleep_Force, out var color));
        Assert.Equal(Engine.Color.white, color);
    }
}
