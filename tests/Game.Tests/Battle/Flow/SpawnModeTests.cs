namespace Kelvo.Battle;

using Kelvo.Tests;
using Xunit;

public class SpawnModeTests
{
    /// <summary>Each falls as soon as it is there, while the others are still on their way.</summary>
    [Fact]
    public void AGroupThatAppearsSlowlyIsBeatenOnlyAsAWhole()
    {
        const int MANY = 8;
        using var host = new BattleHost();
        var pack = ResourceManager.instance.GetAsset<EnemyPack>("datas_enemy", "EnemyPack_grass1_000", AssetBundleLoadType.Retention);
        pack.m_registDatas = [new() { m_setType = EnemySpawnPoint.Type.Primary, m_min = MANY, m_max = MANY }];
        host.Start(DungeonID.grass1, 0);
        host.WaitForFight();
        var (group, fallen) = (host.battle.enemySpawnObjectManager.enemySpawnObjects[0], 0);
        host.game.Wait(() =>
        {
            foreach (var body in group.enemys.Select(static enemy => enemy.gameObject).Where(static enemy => enemy.isActive).Select(static enemy => enemy.Get<CharacterComponent>()).Where(static body => body.isAlive).ToArray())
            {
                body.ApplyDeath();
                fallen++;
            }
            return host.battle.waveIndex > 0 || host.battle.isFinished;
        }, "The end of the wave");
        Assert.Equal((MANY, MANY), (fallen, group.deadCount));
    }

    /// <summary>Whoever passes by later would hear of it without end.</summary>
    [Fact]
    public void AWaveThatFellFarAwayIsNotAnnouncedAnyMore()
    {
        using var host = new BattleHost();
        host.Start(DungeonID.grass1, 0);
        host.WaitForFight();
        var (enemies, team, told) = (host.battle.enemySpawnObjectManager, host.battle.formationManager, 0);
        var first = enemies.enemySpawnObjects[0];
        host.game.Wait(() => first.isSpawnFinished, "the first group");
        foreach (var enemy in first.enemys.ToArray())
            enemy.gameObject.Get<CharacterComponent>().ApplyDeath();
        host.game.Wait(() => host.battle.waveIndex == 1, "the second wave");
        enemies.onEncount.Subscribe(_ => told++);
        team.members[0].characterComponent.navMeshAgent.Warp(first.transform.position);
        GameHost.Step(10);
        Assert.InRange(told, 0, 1);
    }

    /// <summary>The last of a wave may fall together with the team.</summary>
    [Fact]
    public void NobodyComesWhenTheBattleIsOver()
    {
        using var host = new BattleHost();
        host.Start(DungeonID.grass1, 0);
        host.WaitForFight();
        var groups = host.battle.enemySpawnObjectManager.enemySpawnObjects;
        host.game.Wait(() => groups[0].isSpawnFinished, "the first group");
        foreach (var body in groups[0].enemys.Select(static enemy => enemy.gameObject.Get<CharacterComponent>()).Concat(host.battle.formationManager.members.Select(static member => member.characterComponent)))
            body.ApplyDeath();
        GameHost.Step(180);
        Assert.True(host.battle.isFinished);
        Assert.All(groups[1].enemys, static enemy => Assert.False(enemy.gameObject.isActive));
    }

    [Theory] // what has to happen to the first group before the second one of its wave comes
    [InlineData(SpawnMode.Default, 0)]
    [InlineData(SpawnMode.Surround, 0.1f)]
    [InlineData(SpawnMode.Call, 0.6f)]
    [InlineData(SpawnMode.Rush, 1)]
    public void NextGroupWaitsForItsCue(SpawnMode mode, float lostLife)
    {
        using var host = new BattleHost();
        var pack = resources.GetAsset<EnemyPack>("datas_enemy", "EnemyPack_grass1_000", AssetBundleLoadType.Retention);
        pack.m_registDatas =
        [
            new() { m_setType = EnemySpawnPoint.Type.Primary, m_min = 2, m_max = 2, m_spawnMode = mode },
            new() { m_setType = EnemySpawnPoint.Type.Secondary, m_min = 2, m_max = 2 },
        ];
        host.Start(DungeonID.grass1, 0);
        host.WaitForFight();
        var (first, second) = (host.battle.enemySpawnObjectManager.enemySpawnObjects[0], host.battle.enemySpawnObjectManager.enemySpawnObjects[1]);
        var told = 0;
        host.battle.enemySpawnObjectManager.onNextTransition.Subscribe(_ => told++);
        host.game.Wait(() => first.isSpawnFinished, "the first group");
        // Nobody else may give the cue.
        foreach (var member in host.battle.formationManager.members)
            member.characterComponent.isIgnoreTargetting = true;

        if (lostLife > 0)
        {
            GameHost.Step(60);
            Assert.False(second.isActive);
            // A little less than needed changes nothing yet.
            if (mode == SpawnMode.Call)
                Hurt(0.3f);
            GameHost.Step(60);
            Assert.False(second.isActive);
            Hurt(lostLife);
        }
        host.game.Wait(() => second.isActive, "the second group", 10);
        Assert.Equal(lostLife > 0 ? 1 : 0, told);

        // While the camera shows the second group, the team stands still, and nobody hurts it.
        var victim = host.battle.formationManager.members[0].characterComponent;
        victim.ApplyDamage(0.5f, isTrueDamage: true);
        Assert.Equal(lostLife > 0, victim.parameter.IsFullHP());
        host.game.Wait(() => host.battle.formationManager.isActive, "the team's turn", 5);
        victim.ApplyDamage(0.5f, isTrueDamage: true);
        Assert.False(victim.parameter.IsFullHP());

        void Hurt(float share)
        {
            foreach (var enemy in first.enemys.Take(mode == SpawnMode.Rush ? 2 : 1).ToArray())
            {
                var body = enemy.gameObject.Get<CharacterComponent>();
                body.ApplyDamage(new Blow { value = MathF.Ceiling(share * body.parameter.max.hp), isTrueDamage = true });
            }
        }
    }
}
