namespace Kelvo.Stage;

/// <summary>
/// Puts each wave on a chip of the field: the last one on the boss's chip, and each before it on one that touches the next. So the
/// team always has a short way, and ends at the boss.
/// </summary>
public static class LotteryEnemySpawnPoint
{
    /// <summary>The team walks it in ten seconds.</summary>
    private const float LONGEST_WAY = 80;

    /// <summary>A place for each entry of the pack.</summary>
    /// <param name="neighbours">As <see cref="FindNeighbours"/> tells.</param>
    public static Result[] Lottery(MapData mapData, EnemyPack enemyPack, int[][] neighbours)
    {
        var boss = mapData.bossMapChipIndex >= 0 ? mapData.bossMapChipIndex : Rng.Range(0, MapData.MAP_CHIP_NUM);
        var chip = boss;
        var results = new Result[enemyPack.registDatas.Length];
        for (var i = results.Length - 1; i >= 0; i--)
        {
            var entry = enemyPack.registDatas[i];
            results[i] = new(chip, entry.spawnMode, entry.setType);
            if (entry.isPrimary && i > 0)
                chip = LotteryMapChipIndex(neighbours, boss, chip);
        }
        return results;
    }

    /// <summary>
    /// For each chip those that touch it by an edge or a corner, in their order. Walls may stand between: what takes a long way round is
    /// no neighbour, unless there is nothing nearer.
    /// </summary>
    public static int[][] FindNeighbours(MapData mapData)
    {
        var ways = new float[MapData.MAP_CHIP_NUM, MapData.MAP_CHIP_NUM];
        for (var chip = 0; chip < MapData.MAP_CHIP_NUM; chip++)
            for (var other = 0; other <= chip; other++)
                ways[chip, other] = ways[other, chip] = chip != other && Touch(chip, other) ? MeasureWay(mapData.createdMapChips[chip], mapData.createdMapChips[other]) : float.MaxValue;
        var all = Enumerable.Range(0, MapData.MAP_CHIP_NUM).ToArray();
        return Array.ConvertAll(all, chip =>
        {
            var longest = Math.Max(LONGEST_WAY, all.Min(other => ways[chip, other]));
            return Array.FindAll(all, other => ways[chip, other] <= longest);
        });
    }

    private static bool Touch(int chip, int other) =>
        Math.Abs(other / MapData.WIDTH - chip / MapData.WIDTH) < 2 && Math.Abs(other % MapData.WIDTH - chip % MapData.WIDTH) < 2;

    /// <summary>From middle to middle, over the ground.</summary>
    internal static float MeasureWay(MapChip from, MapChip to)
    {
        var (start, path) = (PlaceOf(from), new NavigationPath());
        Navigation.FindPath(start, PlaceOf(to), path);
        return path.corners.Prepend(start).Zip(path.corners, Vector3.Distance).Sum();

        static Vector3 PlaceOf(MapChip chip) => chip.GetSpawnPoint(EnemySpawnObject.SpawnMode.Default, default).transform.position;
    }

    /// <summary>
    /// Each chip draws a number, and the lowest wins. Where only the boss's chip leads on, the wave before would be far away; if there is
    /// nothing else, it stands on the same chip.
    /// </summary>
    private static int LotteryMapChipIndex(int[][] neighbours, int bossMapChipIndex, int beforeMapChipIndex) =>
        neighbours[beforeMapChipIndex].Where(chip => chip != bossMapChipIndex && neighbours[chip].Any(next => next != bossMapChipIndex))
            .Select(static chip => (chip, key: Rng.Range(int.MinValue, int.MaxValue))).DefaultIfEmpty((chip: beforeMapChipIndex, key: 0)).MinBy(static drawn => drawn.key).chip;

    /// <summary>Where a group of enemies appears.</summary>
    public sealed record Result(int mapChipIndex, EnemySpawnObject.SpawnMode enemySpanwMode, EnemySpawnPoint.Type enemySpawnPointType);
}
