namespace Kelvo.Tests.WorldMap;

using Kelvo.GameSystem;
using Kelvo.Save;
using Kelvo.Stage;
using Xunit;

public sealed class ExpeditionTests
{
    [Fact]
    public void PlayerChoosesAPlaceAndAStageAndSetsOut()
    {
        using var map = new MapHost(static save => save.flagWork.SetWork(Work.Dungeon00_00, 3));
        map.WaitForPlayer();
        map.game.Tap("Pins/Clover Coast");
        map.game.Tap("StagePanel/Middle/Stages/Cells/Stage3");
        map.game.Wait(static () => GameData.instance.battleData.stageSettingData != null, "The battle");

        var battle = GameData.instance.battleData;
        Assert.Equal((DungeonID.grass1, 2, 5, Work.Dungeon00_00), (battle.challengeDungeon, battle.challengeStage, battle.stageNum, battle.stageProgressWork));
        Assert.Empty(map.game.errors);
    }
}
