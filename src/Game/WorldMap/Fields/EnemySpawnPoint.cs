namespace Kelvo.Battle.Field;

/// <summary>A place on a map chip where a group of enemies can appear.</summary>
public sealed class EnemySpawnPoint : Component
{
    [Authored] public Type m_type;
    [Authored] public float m_spawnRadius = 1;

    public Type type => m_type;
    public float spawnRadius => m_spawnRadius;

    /// <summary>A primary group opens a wave, the others follow it.</summary>
    public enum Type { Primary, Secondary, Tertiary, Quarternary }
}
