/*
 * Builds maps from templates made in code and checks where chips stand, how chance picks them and
 * what they hold. Map fills all slots with one chip and rotation, and Chip assembles a template
 * with spawn points and a breakable object. The distances given to Chip's parts return in the
 * expected positions.
 */
namespace Kelvo.Stage;

using Xunit;

public class MapDataTests
{
    private readonly Template m_chip = Chip("meadow");

    /// <summary>
    /// Runs before each test, as xUnit makes a new instance for each. The field above is filled
    /// even earlier.
    /// </summary>
    public MapDataTests() => Session.Begin();

    [Fact]
    public void ChipsStandInRowsAndMeetAtTheirEdges()
    {
        var map = Map(MapData.ManageData.Rotation.Right, m_chip);
        var before = Rng.state;
        map.CreateMapChips();
        Assert.Equal(before, Rng.state); // nothing was left to chance

        // Chips are 50 apart, X rising along a row and Z falling from row to row: index 5 is row
        // 1, column 2, hence (50, 0, 0).
        Assert.Equal([new(-50, 0, 50), Vector3.Zero, new(50, 0, 0), new(50, 0, -50)], new[] { 0, 4, 5, 8 }.Select(index => map.createdMapChips[index].transform.position));
        Assert.Equal(1, map.createdMapChips[3].transform.forward.X, 5);
    }

    [Fact]
    public void TheSameSeedGivesTheSameField()
    {
        // Without a chip of its own, each slot draws one from the set given below.
        var map = Map(MapData.ManageData.Rotation.Random, null);
        map.m_mapChipSet = new() { m_mapChips = [m_chip, Chip("pond"), Chip("hill")] };
        string[] fields = [.. Enumerable.Range(0, 2).Select(_ =>
        {
            Rng.Seed(5);
            map.CreateMapChips();
            return string.Join(' ', map.createdMapChips.Select(chip => $"{chip.name}{chip.transform.rotation.ToEuler().Y:0}"));
        })];
        Assert.Equal(fields[0], fields[1]);

        // For each chip its turn, then its template.
        Rng.Seed(5);
        // Repeats the first two draws in the same order; swapping them would give another chip. A
        // turn of 1 stands for 180 degrees, not 90.
        var (turn, template) = (Rng.Range(0, 4), Rng.Range(0, 3));
        Assert.StartsWith($"{new[] { "meadow", "pond", "hill" }[template]}(Clone){new[] { 0, 180, 90, 270 }[turn]} ", fields[0]);
    }

    [Fact]
    public void AChipKnowsItsPlaces()
    {
        var map = Map(MapData.ManageData.Rotation.Up, m_chip);
        map.CreateMapChips();
        var chip = map.createdMapChips[0];

        // The chip has places for one way of entering only.
        var place = chip.enemySpawnObjectList!.GetSpawnPoint(EnemySpawnObject.SpawnMode.Call, EnemySpawnPoint.Type.Tertiary);
        // Chip 0 stands at -50 and its third place at 2, so X is -48. The mode asked for has no
        // places and gets the default ones.
        Assert.Equal(new Vector3(-50 + 2, 0, 50), place.transform.position);

        chip.breakableObjectList!.Create();
        chip.breakableObjectList.Create(0);
        var rock = Assert.Single(chip.breakableObjectList.createdObjects, one => one != null)!;
        // The child without a MapChipObject still takes an entry, which stays null.
        Assert.Equal(2, chip.breakableObjectList.createdObjects.Count);
        // The rock stands at the marker, -50 + 9 = -41, but is not a child of the chip.
        Assert.Equal((new Vector3(-50 + 9, 0, 50), null), (rock.transform.position, rock.transform.parent));
    }

    private static MapData Map(MapData.ManageData.Rotation rotation, Template? chip) =>
        new() { m_mapChips = [.. Enumerable.Range(0, MapData.MAP_CHIP_NUM).Select(_ => new MapData.ManageData { mapChip = chip, rotation = rotation })] };

    private static Template Chip(string name)
    {
        var root = Part(name, null);
        root.Add<MapChip>();

        var breakables = Part("breakables", root);
        breakables.Add<BreakableObjectList>();
        var marker = Part("marker", breakables, 9);
        marker.Add<MapChipObject>().m_template = new(Part("rock", null));
        Part("forgotten", breakables);

        var places = Part("places", root);
        places.Add<EnemySpawnObjectList>();
        var mode = Part("default", places);
        // The loop number serves as both order and X position, so a test can tell the places
        // apart.
        for (var kind = 0; kind < 4; kind++)
            Part($"place {kind}", mode, kind).Add<EnemySpawnPoint>();
        return new(root);

        static SceneObject Part(string name, SceneObject? parent, float x = 0) =>
            SceneObject.CreatePrototype(name, new Transform { localPosition = new(x, 0, 0) }, parent);
    }
}
