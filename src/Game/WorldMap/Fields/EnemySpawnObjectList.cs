namespace Kelvo.Battle.Field;

/// <summary>
/// The places of a chip where enemies appear: a child for each <see cref="EnemySpawnObject.SpawnMode"/>, and below it one for
/// each <see cref="EnemySpawnPoint.Type"/>.
/// </summary>
public sealed class EnemySpawnObjectList : Component
{
    private const int KINDS = 4;

    private readonly Points?[] m_spawnModePoints = new Points?[(int)EnemySpawnObject.SpawnMode.Max];

    public int registNum => transform.children.Count;

    protected override void OnCreated()
    {
        for (var mode = 0; mode < registNum; mode++)
        {
            var points = new Points();
            for (var kind = 0; kind < KINDS; kind++)
                points.points[kind] = transform.children[mode].children[kind].sceneObject.Find<EnemySpawnPoint>();
            m_spawnModePoints[mode] = points;
        }
    }

    /// <summary>A mode or a kind that the chip lacks gets the first one.</summary>
    public EnemySpawnPoint GetSpawnPoint(EnemySpawnObject.SpawnMode spawnMode, EnemySpawnPoint.Type type)
    {
        var points = (m_spawnModePoints[(int)spawnMode] ?? m_spawnModePoints[0]!).points;
        return points[(int)type] ?? points[0]!;
    }

    public sealed class Points
    {
        public readonly EnemySpawnPoint?[] points = new EnemySpawnPoint?[KINDS];
    }
}
