/*
 * Loads the map data of the listed dungeons, builds their fields and measures the ways between
 * chips and spawn points. The names in s_dungeons run through all three tests, so a dungeon added
 * there is checked by each of them. Chips are created before the outer parts, and ways are
 * measured only on the finished field.
 */
namespace Kelvo.Stage;

using Xunit;

/// <summary>The battle fields that are really played on.</summary>
public class FieldTests
{
    /// <summary>
    /// Each name is put into both the bundle's name and the asset's, so it has to match them
    /// exactly.
    /// </summary>
    public static readonly TheoryData<string> s_dungeons =
        ["grass1", "forest1", "water1", "mountain1", "cave1", "grass2", "forest2", "water2", "mountain2", "cave2", "special1", "tutorial1"];

    [Theory, MemberData(nameof(s_dungeons))]
    public void EveryEnemyCanBeReached(string dungeon)
    {
        using var session = Session.Begin();
        var map = Bundle.Open($"mapdata_{dungeon}")!.Load<MapData>($"MapData_{dungeon}_000")!;
        map.CreateMapChips();
        var path = new NavigationPath();
        foreach (var chip in map.createdMapChips)
            for (var type = EnemySpawnPoint.Type.Primary; type <= EnemySpawnPoint.Type.Quarternary; type++)
            {
                var place = chip.enemySpawnObjectList!.GetSpawnPoint(0, type).transform.position;
                // Chip 4 stands in the middle of the field. Only a complete path counts, not one
                // that ends nearby.
                Navigation.FindPath(map.createdMapChips[4].transform.position, place, path);
                Assert.True(path.status == NavigationPathStatus.Complete,
                    $"Nobody gets to the {type} group of {chip.name} at {place:0}.");
            }
    }

    [Theory, MemberData(nameof(s_dungeons))]
    public void TheNextWaveIsNeverFar(string dungeon)
    {
        using var session = Session.Begin();
        var map = Bundle.Open($"mapdata_{dungeon}")!.Load<MapData>($"MapData_{dungeon}_000")!;
        map.CreateMapChips();
        map.CreateMapOuts();
        // Found once, since only the boss's chip changes below and not the field.
        var neighbours = LotteryEnemySpawnPoint.FindNeighbours(map);
        var waves = new EnemyPack { m_registDatas = [.. Enumerable.Range(0, 6).Select(static _ => new EnemyPack.RegistData())] };
        // The loop counts in the map's own field, because Lottery is handed the map and no
        // separate index.
        for (map.m_bossMapChipIndex = 0; map.m_bossMapChipIndex < MapData.MAP_CHIP_NUM; map.m_bossMapChipIndex++)
        {
            var places = Array.ConvertAll(LotteryEnemySpawnPoint.Lottery(map, waves, neighbours), wave => map.createdMapChips[wave.mapChipIndex].GetSpawnPoint(0, 0).transform.position);
            // Pairs each wave with the next: A, B, C gives A to B and B to C.
            foreach (var (from, to) in places.Zip(places.Skip(1)))
            {
                var path = new NavigationPath();
                Navigation.FindPath(from, to, path);
                // Adds up the stretches from corner to corner, beginning at from. An empty path
                // sums to 0 and fails the lower limit.
                Assert.InRange(path.corners.Prepend(from).Zip(path.corners, Vector3.Distance).Sum(), 20, 110);
            }
        }
    }

    /// <summary>A fight can end on the other side of a cliff from where the next enemies wait.</summary>
    [Theory, MemberData(nameof(s_dungeons))]
    public void NoWayRoundIsLong(string dungeon)
    {
        const int FIELDS = 40;
        const float LONGEST = 160; // along three sides of a chip
        using var session = Session.Begin();
        var map = Bundle.Open($"mapdata_{dungeon}")!.Load<MapData>($"MapData_{dungeon}_000")!;
        // Fixed seeds give different fields that can be built again when one fails.
        for (var seed = 1; seed <= FIELDS; seed++)
        {
            Rng.Seed(seed);
            map.CreateMapChips();
            map.CreateMapOuts();
            // Measures to the next chip in the row and to the one a row further on. The last chip
            // of a row has no next: at a width of 3, chip 2 skips chip 3.
            for (var chip = 0; chip < MapData.MAP_CHIP_NUM; chip++)
                foreach (var step in (ReadOnlySpan<int>)[1, MapData.WIDTH])
                    if (chip + step < MapData.MAP_CHIP_NUM && (step > 1 || (chip + 1) % MapData.WIDTH > 0))
                        Assert.InRange(LotteryEnemySpawnPoint.MeasureWay(map.createdMapChips[chip], map.createdMapChips[chip + step]), 1, LONGEST);
            // Copied to a list first, because destroying roots changes what is being enumerated.
            foreach (var root in Scenes.AllRoots().ToList())
                EngineObject.Destroy(root.sceneObject);
            GameLoop.Step(0);
        }
    }
}
