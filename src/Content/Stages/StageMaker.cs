namespace Content.Stages;

using Content.Balance;
using Kelvo.Battle;
using Kelvo.Battle.AI;
using Kelvo.Battle.Field;
using Kelvo.Stage;

/// <summary>One of the ways in which a stage can look.</summary>
/// <param name="localID">Its number within the dungeon.</param>
/// <param name="packID">Its enemies.</param>
/// <param name="mapID">Its field.</param>
/// <param name="home">Whose enemies live there.</param>
/// <param name="weight">How often it is drawn.</param>
internal sealed record StageLook(int localID, int packID, int mapID, string home, float weight);

/// <summary>Works out a stage and its enemies from the numbers of its place.</summary>
internal sealed class StageMaker(StageBalance balance, CreatureBalance creatures, EnemyMaker enemies)
{
    private const int TEAM = 3;
    private const int LARGE_WAVE = 3; // groups

    public StageSettingData CreateStage(StageBalance.Place place, int stage, StageLook look)
    {
        var level = place.levels[stage];
        var hasBoss = HasBoss(place, stage);
        var power = TEAM * (GetLife(level) + GetAttack(level)) * At(balance.power, level) / At(balance.stones, level) * balance.stagePower[hasBoss ? ^1 : stage]
            * (WavesOf(place, stage, hasBoss).Any(static wave => wave.Length == LARGE_WAVE) ? balance.largeWaves.factor : 1);
        return new()
        {
            m_dungeonID = place.dungeon,
            m_stageNo = stage,
            m_localID = look.localID,
            m_mapDataID = look.mapID,
            m_enemyPackID = look.packID,
            m_stageLevel = level,
            m_enemyRate = GetEnemyRate(level),
            m_expRate = level,
            m_stageBgmEventID = place.music,
            m_bossBgmEventID = place.bossMusic,
            m_timeLimitSecond = place.seconds,
            m_weight = look.weight,
            m_duplicate = balance.looks.again,
            m_itemDropWeightID = place.drops,
            m_enemyPower = (int)(power / 10) * 10,
            m_dropStoneMax = 2 + level / 12,
        };
    }

    public EnemyPack CreatePack(StageBalance.Place place, int stage, string home)
    {
        var level = place.levels[stage];
        var hasBoss = HasBoss(place, stage);
        var boss = !IsInStory(place) && stage < place.levels.Length - 1 ? place.boss[stage % (place.boss.Length - 1)] : place.boss[^1];
        var company = place.company.Length > 0 ? place.company : null;
        var strength = place.strength * (hasBoss && IsInStory(place) ? balance.company : 1);
        return new()
        {
            m_normalPrimaryEnemySets = [enemies.CreateSet(home, level, EnemySpawnPoint.Type.Primary, strength)],
            m_normalSecondaryEnemySets = [enemies.CreateSet(home, level, EnemySpawnPoint.Type.Secondary, strength), enemies.CreateSet(home, level, EnemySpawnPoint.Type.Secondary, strength, company)],
            m_normalTertiaryEnemySets = [enemies.CreateSet(home, level, EnemySpawnPoint.Type.Tertiary, strength)],
            m_bossPrimaryEnemySet = hasBoss ? enemies.CreateBoss(boss, level, place.bossSize > 0 ? place.bossSize : balance.boss.size, place.bossLife, place.bossAttack, place.bossStones) : new(),
            m_registDatas = [.. WavesOf(place, stage, hasBoss).SelectMany(wave => wave)],
        };
    }

    public int GetEnemyRate(int level) => (int)MathF.Round(100 * GetAttack(level) / GetAttack(1));
    private float GetLife(int level) => (creatures.hp.birth + creatures.hp.level * level) * At(balance.stones, level);
    private float GetAttack(int level) => (creatures.attack.birth + creatures.attack.level * level) * At(balance.stones, level);

    private static float At(StageBalance.Growth[] steps, int level)
    {
        var next = Math.Max(1, Array.FindIndex(steps, step => step.level >= level));
        var (from, to) = (steps[next - 1], steps[next]);
        return from.factor + (to.factor - from.factor) * (level - from.level) / (to.level - from.level);
    }

    private static bool IsInStory(StageBalance.Place place) => place.home != "";
    private static bool HasBoss(StageBalance.Place place, int stage) => !IsInStory(place) || stage == place.levels.Length - 1;

    /// <summary>From two small waves in the very first stage to three larger ones, in far places with a tank; a boss waits behind two small ones.</summary>
    private IEnumerable<EnemyPack.RegistData[]> WavesOf(StageBalance.Place place, int stage, bool hasBoss)
    {
        var waves = stage == 0 && (hasBoss || place.dungeon == DungeonID.grass1) ? 2 : 3;
        var first = (int)place.dungeon + stage;
        for (var wave = 0; wave < waves; wave++)
        {
            var entrance = balance.entrances[(first + wave) % balance.entrances.Length];
            if (hasBoss && wave == waves - 1)
                yield return [Group(EnemySpawnPoint.Type.Primary, 1, 1, balance.bossEntrances[(int)place.dungeon % balance.bossEntrances.Length], isBoss: true), Group(EnemySpawnPoint.Type.Secondary, 1, 2, set: 1)];
            else if (wave + stage < 2 || hasBoss && IsInStory(place)) // who waits for a boss is not worn out before
                yield return [Group(EnemySpawnPoint.Type.Primary, 2, 3)];
            else if (wave + stage < 5 || hasBoss || place.levels[0] < balance.largeWaves.level)
                yield return [Group(EnemySpawnPoint.Type.Primary, 2, 3, entrance), Group(EnemySpawnPoint.Type.Secondary, 1, 2)];
            else
                yield return [Group(EnemySpawnPoint.Type.Primary, 2, 3, entrance), Group(EnemySpawnPoint.Type.Secondary, 1, 2), Group(EnemySpawnPoint.Type.Tertiary, 1, 1)];
        }

        static EnemyPack.RegistData Group(EnemySpawnPoint.Type type, int min, int max, EnemySpawnObject.SpawnMode entrance = EnemySpawnObject.SpawnMode.Default, bool isBoss = false, int set = 0) =>
            new() { m_setType = type, m_min = min, m_max = max, m_isBoss = isBoss, m_isFixPosition = isBoss, m_setIndex = set, m_spawnMode = entrance };
    }
}
