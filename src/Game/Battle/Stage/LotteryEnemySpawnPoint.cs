namespace Kelvo.Stage;

using Engine;
using Kelvo.Battle;
using Kelvo.Battle.Field;

/// <summary>
/// Puts each wave on a chip of the field: the last one on the boss's chip, and each before it on one that touches the next. So the
/// team always has a short way, and ends at the boss.
/// </summary>
public static class LotteryEnemySpawnPoint
{
    /// <summary>A place for each entry of the pack.</summary>
    public static Result[] Lottery(MapData mapData, EnemyPack enemyPack)
    {
        var boss = mapData.bossMapChipIndex >= 0 ? mapData.bossMapChipIndex : Rng.Range(0, MapData.MAP_CHIP_NUM);
        var chip = boss;
        var results = new Result[enemyPack.registDatas.Length];
        for (var i = results.Length - 1; i >= 0; i--)
        {
            var entry = enemyPack.registDatas[i];
            results[i] = new(chip, entry.spawnMode, entry.setType);
            if (entry.isPrimary && i > 0)
                chip = LotteryMapChipIndex(boss, chip);
        }
        return results;
    }

    /// <summary>The chips that touch a chip by an edge or a corner, in their order.</summary>
    public static IEnumerable<int> GetNeighbours(int chip) => Enumerable.Range(0, MapData.MAP_CHIP_NUM).Where(other =>
        other != chip && Math.Abs(other / MapData.WIDTH - chip / MapData.WIDTH) < 2 && Math.Abs(other % MapData.WIDTH - chip % MapData.WIDTH) < 2);

    /// <summary>Each chip draws a number, and the lowest wins.</summary>
    private static int LotteryMapChipIndex(int bossMapChipIndex, int beforeMapChipIndex) =>
        GetNeighbours(beforeMapChipIndex).Where(chip => chip != bossMapChipIndex)
            .Select(static chip => (chip, key: Rng.Range(int.MinValue, int.MaxValue))).MinBy(static drawn => drawn.key).chip;

    /// <summary>Where a group of enemies appears.</summary>
    public sealed record Result(int mapChipIndex, EnemySpawnObject.SpawnMode enemySpanwMode, EnemySpawnPoint.Type enemySpawnPointType);
}
