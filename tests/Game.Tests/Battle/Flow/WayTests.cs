namespace Kelvo.Battle;

using Kelvo.Battle.Gimmick;
using Kelvo.Tests;
using Xunit;

public sealed class WayTests
{
    /// <summary>A slow team on a long way is not stuck: nothing may put it into the midst of its enemies.</summary>
    [Fact]
    public void LongWayIsWalkedToItsEnd()
    {
        const float SLOW = .25f;
        using var host = new BattleHost();
        host.Start(DungeonID.grass1, 0);
        host.WaitForFight();
        var team = host.battle.formationManager;
        GameHost.Step(120); // until the first enemies have landed
        foreach (var enemy in host.battle.enemySpawnObjectManager.GetAliveEnemys(EnemySpawnObjectManager.SearchOption.All).Select(static enemy => enemy.Get<CharacterComponent>()))
        {
            enemy.isActive = false;
            enemy.navMeshAgent.Warp(new(60, 0, -60));
        }
        foreach (var member in team.members)
        {
            member.parameter.max.moveSpeed = member.parameter.calc.moveSpeed = SLOW;
            member.characterComponent.UpdateNavMeshSpeed();
            member.characterComponent.navMeshAgent.Warp(new(-60, 0, 60));
        }
        team.navMeshAgent.Warp(new(-60, 0, 60));

        var start = Time.now;
        host.game.Wait(() => team.members.Any(static member => member.characterComponent.status.IsInAction()), "the fight at the other end", 150);
        Assert.True(Time.now - start > 55, "The way was too short to show anything.");
        Assert.Empty(host.game.errors);
    }

    /// <summary>What skills can break is in the way like any rock, until it is broken.</summary>
    [Fact]
    public void NobodyWalksThroughWhatStillStands()
    {
        using var host = new BattleHost();
        host.Start(DungeonID.grass1, 0);
        host.WaitForFight();
        var things = Scenes.FindAllWithTag("BreakableObstacle").Select(static thing => thing.Get<BreakableObstacle>()).ToList();
        Assert.DoesNotContain(things, static thing => Navigation.IsWalkable(thing.transform.position));
        things.ForEach(static thing => thing.ApplyDeath());
        Assert.Contains(things, static thing => Navigation.IsWalkable(thing.transform.position));
    }
}
