namespace Kelvo.Battle;

using Kelvo.Battle.Character;
using Kelvo.GameSystem;
using Kelvo.Save;
using Kelvo.Stage;
using Xunit;

public sealed class ElbowRoomTests
{
    /// <summary>Enemies are made switched off. One that counts as a square then hides whoever stands at its long side.</summary>
    [Fact]
    public void LongBossTakesTheRoomOfItsModel()
    {
        using var host = new BattleHost(level: 100);
        GameData.instance.savedata.flagWork.SetFlag(Flag.Battle_AutoSkill);
        host.Start(DungeonID.cave1, 4, Data.Option.NotDead);
        host.WaitForFight();
        var enemies = host.battle.enemySpawnObjectManager;
        host.game.Wait(() => enemies.GetAliveEnemys(EnemySpawnObjectManager.SearchOption.OnlyBoss).Count > 0, "the boss", 200);
        var (min, max) = enemies.GetAliveEnemys(EnemySpawnObjectManager.SearchOption.OnlyBoss)[0].Get<CharacterComponent>().box;
        Assert.True(max.Z - min.Z > 1.5f * (max.X - min.X), $"It is {max.X - min.X} wide and {max.Z - min.Z} long.");
    }
}
