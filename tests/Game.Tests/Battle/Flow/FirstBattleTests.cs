namespace Kelvo.Battle;

using Engine;
using Kelvo.Stage;
using Xunit;

public class FirstBattleTests
{
    [Fact]
    public void TheTeamWalksFightsWinsAndGoesOn()
    {
        using var host = new BattleHost();
        host.Start(DungeonID.tutorial1, 0);
        host.game.Wait(() => host.battle.IsAlive() && host.battle.isMainRunning, "the fight");
        host.game.Wait(() => host.battle.waveIndex == 1, "the second wave", seconds: 60);
        host.game.Wait(() => host.battle.isFinished, "the end of the fight", seconds: 120);
        Assert.Equal(BattleManager.FinishState.Clear, host.battle.finishState);
        host.SkipResult();
    }
}
