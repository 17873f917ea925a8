/*
 * Lists which enemies a stage can bring, and holds the sets from which open entries are drawn. An
 * entry of m_registDatas either names its enemy or leaves it empty; for an empty one, its
 * m_setType and m_setIndex lead through GetNormalEnemySet, or its m_setType alone through
 * GetBossEnemySet, to an EnemySet whose Lottery picks one by weight. Nothing is drawn in this
 * class itself.
 */
namespace Kelvo.Stage;

/// <summary>
/// The enemies of a stage. A primary entry opens a group of entries; those that follow it belong to it up to the next primary
/// one. An entry without an enemy of its own draws one from the sets.
/// </summary>
public sealed class EnemyPack : DataAsset
{
    /// <summary>
    /// Starts with one set, so index 0 exists, but that set is empty. Lottery needs at least one
    /// enemy in it, so fill a set before an entry draws from it.
    /// </summary>
    public EnemySet[] m_normalPrimaryEnemySets = [new()];
    public EnemySet[] m_normalSecondaryEnemySets = [new()];
    public EnemySet[] m_normalTertiaryEnemySets = [new()];
    public EnemySet[] m_normalQuarternaryEnemySets = [new()];
    public EnemySet m_bossPrimaryEnemySet = new();
    public EnemySet m_bossSecondaryEnemySet = new();
    public EnemySet m_bossTertiaryEnemySet = new();
    public EnemySet m_bossQuarternaryEnemySet = new();
    public RegistData[] m_registDatas = [];

    public EnemySet[] normalPrimaryEnemySets => m_normalPrimaryEnemySets;
    public EnemySet[] normalSecondaryEnemySets => m_normalSecondaryEnemySets;
    public EnemySet[] normalTertiaryEnemySets => m_normalTertiaryEnemySets;
    public EnemySet[] normalQuaternaryEnemySets => m_normalQuarternaryEnemySets;
    public EnemySet bossPrimaryEnemySet => m_bossPrimaryEnemySet;
    public EnemySet bossSecondaryEnemySet => m_bossSecondaryEnemySet;
    public EnemySet bossTertiaryEnemySets => m_bossTertiaryEnemySet;
    public EnemySet bossQuaternaryEnemySets => m_bossQuarternaryEnemySet;
    public RegistData[] registDatas => m_registDatas;

    /// <summary>
    /// Secondary with index 2 gives the third secondary set. An index beyond the array throws,
    /// while a type outside the four falls back to the first primary set, whatever the index.
    /// </summary>
    public EnemySet GetNormalEnemySet(EnemySpawnPoint.Type setType, int setIndex) => setType switch
    {
        EnemySpawnPoint.Type.Primary => m_normalPrimaryEnemySets[setIndex],
        EnemySpawnPoint.Type.Secondary => m_normalSecondaryEnemySets[setIndex],
        EnemySpawnPoint.Type.Tertiary => m_normalTertiaryEnemySets[setIndex],
        EnemySpawnPoint.Type.Quarternary => m_normalQuarternaryEnemySets[setIndex],
        _ => m_normalPrimaryEnemySets[0],
    };

    /// <summary>
    /// Bosses have a single set for each type, hence no index. Primary has no arm of its own and is
    /// answered by the last one.
    /// </summary>
    public EnemySet GetBossEnemySet(EnemySpawnPoint.Type setType) => setType switch
    {
        EnemySpawnPoint.Type.Secondary => m_bossSecondaryEnemySet,
        EnemySpawnPoint.Type.Tertiary => m_bossTertiaryEnemySet,
        EnemySpawnPoint.Type.Quarternary => m_bossQuarternaryEnemySet,
        _ => m_bossPrimaryEnemySet,
    };

    /// <summary>A group of enemies of one kind.</summary>
    public sealed class RegistData
    {
        public EnemyData? m_enemyData; // empty: drawn from the set
        public int m_min;
        public int m_max = 1;
        public bool m_isFixPosition;
        public bool m_isBoss;
        public EnemySpawnPoint.Type m_setType;
        /// <summary>
        /// Counts from 0 within the normal sets of m_setType; the lookup for bosses takes no index.
        /// </summary>
        public int m_setIndex;
        public EnemySpawnObject.SpawnMode m_spawnMode;

        public EnemyData? enemyData => m_enemyData;
        public int min => m_min;
        public int max => m_max;
        public bool isFixPosition => m_isFixPosition;
        public bool isBoss => m_isBoss;
        public EnemySpawnPoint.Type setType => m_setType;
        public int setIndex => m_setIndex;
        public EnemySpawnObject.SpawnMode spawnMode => m_spawnMode;
        /// <summary>
        /// Primary is the first value of its enum, so an entry whose type was left alone opens a
        /// new group.
        /// </summary>
        public bool isPrimary => m_setType == EnemySpawnPoint.Type.Primary;
    }
}
