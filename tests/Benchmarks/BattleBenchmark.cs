namespace Benchmarks;

using System.Diagnostics;

/// <summary>A whole battle of the game, with its field, its minds and its HUD: a team of three against a wave of twelve.</summary>
internal static class BattleBenchmark
{
    private const int FRAMES = 3600;

    public static void Run()
    {
        using var host = new BattleHost(level: 50);
        var pack = ResourceManager.instance.GetAsset<EnemyPack>("datas_enemy", "EnemyPack_forest2_002", AssetBundleLoadType.Retention);
        pack.m_registDatas = [.. new[] { EnemySpawnPoint.Type.Primary, EnemySpawnPoint.Type.Secondary, EnemySpawnPoint.Type.Tertiary }
            .Select(static type => new EnemyPack.RegistData { m_setType = type, m_min = 4, m_max = 4 })];
        host.Start(DungeonID.forest2, 2);
        host.game.Wait(() => host.battle.IsAlive() && host.battle.isMainRunning, "the fight");
        // Nobody falls, so that the fight stays as it is.
        var bodies = host.battle.formationManager.members.Select(static member => member.characterComponent)
            .Concat(host.battle.enemySpawnObjectManager.enemySpawnObjects.SelectMany(static group => group.enemys).Select(static enemy => enemy.gameObject.Get<CharacterComponent>())).ToList();
        foreach (var body in bodies)
            body.parameter.max.hp = body.parameter.calc.hp = 1_000_000_000;
        host.game.Wait(() => bodies.TrueForAll(static body => body.status.IsInAction()), "everybody's fight", 120);

        var (times, quiet, allBytes) = (new double[FRAMES], 0, 0L);
        for (var frame = -FRAMES; frame < FRAMES; frame++)
        {
            Background.WaitForAll();
            var (bytes, start) = (GC.GetAllocatedBytesForCurrentThread(), Stopwatch.GetTimestamp());
            GameLoop.Step(1 / 60f);
            if (frame < 0)
                continue;
            times[frame] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            bytes = GC.GetAllocatedBytesForCurrentThread() - bytes;
            quiet += bytes == 0 ? 1 : 0;
            allBytes += bytes;
        }
        Array.Sort(times);
        Measure.Print($"a battle of 3 against {bodies.Count - 3} with HUD", $"{times[FRAMES / 2]:0.000} ms (95 of 100 below {times[FRAMES * 95 / 100]:0.000}, worst {times[^1]:0.000}), {allBytes / FRAMES} bytes", "below 1 ms");
        Measure.Print("... frames in which nothing was allocated", $"{quiet * 100 / FRAMES} %", "those without a new hit or effect");
    }
}
