/*
 * Plays one whole battle with the default team and no forced deaths, which must reach a second
 * wave, be won and let its result be skipped.
 */
namespace Kelvo.Battle;

using Xunit;

public class FirstBattleTests
{
    [Fact]
    public void TheTeamWalksFightsWinsAndGoesOn()
    {
        using var host = new BattleHost();
        host.Start(DungeonID.tutorial1, 0);
        host.WaitForFight();
        host.game.Wait(() => host.battle.waveIndex == 1, "the second wave", seconds: 60);
        host.WaitForEnd();
        Assert.Equal(BattleManager.FinishState.Clear, host.battle.finishState);
        host.SkipResult();
    }
}
