namespace Kelvo.Battle.Field;

/// <summary>A square piece of a battle field, on the root of its template. It joins its neighbours however it is turned.</summary>
public sealed class MapChip : Component
{
    public const float WIDTH = 50;
    public const float DEPTH = 50;

    [Authored] private Template? m_land; // ground and all that grows on it

    public BreakableObjectList? breakableObjectList { get; private set; }
    public EnemySpawnObjectList? enemySpawnObjectList { get; private set; }

    public EnemySpawnPoint GetSpawnPoint(EnemySpawnObject.SpawnMode mode, EnemySpawnPoint.Type type) => (enemySpawnObjectList ??
        throw new InvalidOperationException($"Chip '{sceneObject.path}' has no places for enemies. Add them to its template, or call SetupMapChipObjectList first."))
        .GetSpawnPoint(mode, type);

    protected override void OnCreated()
    {
        if (m_land != null)
            SceneObject.Copy(m_land, transform);
    }

    public void SetupMapChipObjectList()
    {
        foreach (var child in transform.children)
            if (child.sceneObject.Find<BreakableObjectList>() is { } breakables)
                breakableObjectList = breakables;
            else if (child.sceneObject.Find<EnemySpawnObjectList>() is { } spawnPoints)
                enemySpawnObjectList = spawnPoints;
    }
}
