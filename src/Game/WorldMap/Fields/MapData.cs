namespace Kelvo.Stage;

/// <summary>
/// How a battle field is laid out: three by three chips, row by row from the far left. What a place leaves open is drawn from
/// the engine's generator, for each chip first its turn, then its template.
/// </summary>
public sealed class MapData : DataAsset
{
    public const int WIDTH = 3;
    public const int HEIGHT = 3;
    public const int MAP_CHIP_NUM = WIDTH * HEIGHT;
    public const float MAP_SIZE_X = WIDTH * MapChip.WIDTH;
    public const float MAP_SIZE_Z = HEIGHT * MapChip.DEPTH;
    public const float MAP_SIZE_HALF_X = MAP_SIZE_X / 2;
    public const float MAP_SIZE_HALF_Z = MAP_SIZE_Z / 2;
    private const string TAG = "MapChip";

    public Vector3 ORIGIN = new(-MapChip.WIDTH, 0, MapChip.DEPTH); // the centre of the first chip
    public MapChipSet m_mapChipSet = new();
    public ManageData[] m_mapChips = [.. Enumerable.Range(0, MAP_CHIP_NUM).Select(_ => new ManageData())];
    public int m_bossMapChipIndex = -1; // negative: drawn
    public int m_playerMapChipIndex = -1;

    public MapChipSet MapChipSet => m_mapChipSet;
    public int bossMapChipIndex => m_bossMapChipIndex;
    public int playerMapChipIndex => m_playerMapChipIndex;
    public MapChip[] createdMapChips { get; } = new MapChip[MAP_CHIP_NUM];

    public void CreateMapChips()
    {
        for (var row = 0; row < HEIGHT; row++)
            for (var column = 0; column < WIDTH; column++)
            {
                var index = row * WIDTH + column;
                var rotation = RotationToQuaternion(m_mapChips[index].rotation);
                var position = ORIGIN + new Vector3(MapChip.WIDTH * column, 0, -MapChip.DEPTH * row);
                var chip = CreateMapChip(m_mapChips[index].mapChip, position, rotation).Get<MapChip>();
                chip.SetupMapChipObjectList();
                createdMapChips[index] = chip;
            }
    }

    /// <summary>Creates what stands around the field, which has its places in the world by itself.</summary>
    public void CreateMapOuts()
    {
        foreach (var template in m_mapChipSet.mapOuts)
        {
            var land = SceneObject.Copy(template.prototype, Vector3.Zero, Quaternion.Identity);
            land.tag = TAG;
            if (land.Find<MapCover>() is { } cover)
                Array.ForEach(createdMapChips, cover.Clear);
        }
    }

    public SceneObject CreateMapChip(Template? template, Vector3 position, Quaternion rotation)
    {
        var chip = SceneObject.Copy((template ?? m_mapChipSet.Lottery()).prototype, position, rotation);
        chip.tag = TAG;
        return chip;
    }

    public static Quaternion RotationToQuaternion(ManageData.Rotation rotation) =>
        RotationToFixQuaternion(rotation == ManageData.Rotation.Random ? (ManageData.Rotation)Rng.Range(0, ManageData.FixRotationNum) : rotation);

    public static Quaternion RotationToFixQuaternion(ManageData.Rotation rotation) => Rotations.About(Vector3.UnitY, rotation switch
    {
        ManageData.Rotation.Down => 180,
        ManageData.Rotation.Right => 90,
        ManageData.Rotation.Left => -90,
        _ => 0,
    });

    /// <summary>One place of the field.</summary>
    public sealed class ManageData
    {
        public const int FixRotationNum = 4;

        public Template? mapChip; // empty: drawn from the set
        public Rotation rotation = Rotation.Random;

        public enum Rotation { Up, Down, Right, Left, Random }
    }
}
