namespace Kelvo.Battle;

using Kelvo.Tests;
using Xunit;

public sealed class ElbowRoomTests
{
    /// <summary>Whoever shoots from afar steps back, but not for ever: the boss would follow across the whole field.</summary>
    [Fact]
    public void BossIsFoughtWhereItWaits()
    {
        const float SECONDS = 90, FARTHEST = 20;
        using var host = new BattleHost(level: 43, MonsterNo.Rootunda, MonsterNo.Brolleron, MonsterNo.Lollimock);
        var boss = MeetBoss(host, DungeonID.grass2);
        var place = host.battle.enemySpawnObjectManager.enemySpawnObjects.Last(static group => group.isBoss).transform.position;
        GameHost.Step((int)(60 * SECONDS));
        Assert.True(Vector3.Distance(place, boss.transform.position) < FARTHEST, $"It has gone from {place} to {boss.transform.position}.");
    }

    /// <summary>One that gets up where it fell may be far behind: it doesn't take the view from the others, unless nobody else stands.</summary>
    [Fact]
    public void WhoFightsIsInView()
    {
        using var host = new BattleHost(level: 30);
        var boss = MeetBoss(host, DungeonID.forest1).Get<CharacterComponent>();
        host.game.Wait(() => !boss.isUnmet, "the fight");
        var team = host.battle.formationManager.members.Select(static member => member.characterComponent).ToArray();
        var behind = host.battle.enemySpawnObjectManager.enemySpawnObjects[0].transform.position;
        team[2].navMeshAgent.Warp(behind);
        GameHost.Step(60);
        Assert.All(team.Take(2), AssertSeen);

        team[0].ApplyDeath();
        team[1].onTargetingCondition += LookAround;
        team[1].ClearTarget();
        host.battle.formationManager.members[2].ReserveTargetting(boss.sceneObject);
        GameHost.Step(60);
        AssertSeen(team[1]);
        team[1].onTargetingCondition -= LookAround;

        team[1].ApplyDeath();
        team[2].navMeshAgent.Warp(behind);
        GameHost.Step(60);
        AssertSeen(team[2]);

        static bool LookAround(Target target) => false;

        static void AssertSeen(CharacterComponent body)
        {
            var place = EngineCamera.GetMain().WorldToViewport(body.transform.position);
            Assert.True(place is { X: > 0 and < 1, Y: > 0 and < 1 }, $"{body.parameter.monsterNo} is at {place}.");
        }
    }

    /// <summary>Enemies are made switched off. One that counts as a square then hides whoever stands at its long side.</summary>
    [Fact]
    public void LongBossTakesTheRoomOfItsModel()
    {
        using var host = new BattleHost(level: 100);
        var (min, max) = MeetBoss(host, DungeonID.cave1).Get<CharacterComponent>().box;
        Assert.True(max.Z - min.Z > 1.5f * (max.X - min.X), $"It is {max.X - min.X} wide and {max.Z - min.Z} long.");
    }

    private static SceneObject MeetBoss(BattleHost host, DungeonID place)
    {
        save.flagWork.SetFlag(Flag.Battle_AutoSkill);
        host.Start(place, ^1, BattleInput.Option.NotDead);
        host.WaitForFight();
        var enemies = host.battle.enemySpawnObjectManager;
        host.game.Wait(() => enemies.GetAliveEnemys(EnemySpawnObjectManager.SearchOption.OnlyBoss).Count > 0, "the boss", 200);
        return enemies.GetAliveEnemys(EnemySpawnObjectManager.SearchOption.OnlyBoss)[0];
    }
}
