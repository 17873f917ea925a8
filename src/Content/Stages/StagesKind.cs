namespace Content.Stages;

using Content.Balance;
using Content.Text;
using Kelvo.Battle;
using Kelvo.Battle.AI;
using Kelvo.Battle.Field;
using Kelvo.Battle.Skill;
using Kelvo.Glimble;
using Kelvo.Stage;

/// <summary>"stages: places.csv" with a few numbers: the table of all stages and the enemies of each.</summary>
[Kind("stages")]
internal sealed class StagesKind : ContentKind
{
    private const string ENEMIES = "datas_enemy";
    private const int TEAM = 3;
    private const int LARGE_WAVE = 3; // groups

    /// <summary>In the middle of the far side, before the landmark of the place.</summary>
    private const int BOSS_CHIP = 1;

    public override void Compile(ContentFile file, ContentBuild build)
    {
        var balance = build.Tree<StageBalance>(file.path);
        var creatures = build.Tree<CreatureBalance>("datas_glimble/creatures.yaml");
        var enemies = new EnemyMaker(balance, [.. creatures.creatures.Select(row => new BalancedSpecies(creatures, row, new(file.path)))], creatures.skills);
        // The first battle tells a story: its enemies stand in a file of their own. It brings the first friend a level.
        var packs = new Dictionary<string, EnemyPack>();
        var stages = new List<StageSettingData> { new() { m_dungeonID = DungeonID.tutorial1, m_enemyRate = GetEnemyRate(1), m_expRate = 5 } };

        foreach (var place in balance.stages)
            for (var stage = 0; stage < place.levels.Length; stage++)
                foreach (var look in place.home == "" ? LooksOf(stage, place, balance) : [new(stage, stage, 0, place.home, 0)])
                {
                    stages.Add(CreateStage(place, stage, look));
                    var name = $"EnemyPack_{place.dungeon}_{look.packID:D3}";
                    if (!packs.ContainsKey(name))
                        packs.Add(name, CreatePack(place, stage, look.home));
                }
        CheckVariety(packs.Values, file);
        foreach (var (name, pack) in packs)
            build.AddTable(ENEMIES, name, pack);
        foreach (var (dungeon, id, chips) in FieldsOf(balance))
            AddField(dungeon, id, chips);
        build.AddTable(file.bundle, "StageSettingDataSet", new StageSettingDataSet { m_datas = [.. stages] });

        // Chips and their turns are drawn anew for each battle, so one layout does for a dungeon unless somebody writes more.
        void AddField(DungeonID dungeon, int id, string chips)
        {
            var (bundle, name) = ($"mapdata_{dungeon}", $"MapData_{dungeon}_{id:D3}");
            if (!build.Exists($"{bundle}/{name}.yaml"))
                build.AddTable(bundle, name, build.BinderFor(file.path).BindRecord(YamlText.Read($"{{ m_mapChipSet: {chips}, m_bossMapChipIndex: {BOSS_CHIP} }}", new(file.path)), typeof(MapData))!);
        }

        StageSettingData CreateStage(StageBalance.Place place, int stage, Look look)
        {
            var level = place.levels[stage];
            var power = TEAM * (GetLife(level) + GetAttack(level)) * At(balance.power, level) / At(balance.stones, level) * balance.stagePower[HasBoss(place, stage) ? ^1 : stage]
                * (WavesOf(place, stage, HasBoss(place, stage), balance).Any(static wave => wave.Length == LARGE_WAVE) ? balance.largeWaves.factor : 1);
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

        EnemyPack CreatePack(StageBalance.Place place, int stage, string home)
        {
            var level = place.levels[stage];
            var hasBoss = HasBoss(place, stage);
            var boss = place.home == "" && stage < place.levels.Length - 1 ? place.boss[stage % (place.boss.Length - 1)] : place.boss[^1];
            var company = place.company.Length > 0 ? place.company : null;
            return new()
            {
                m_normalPrimaryEnemySets = [enemies.CreateSet(home, level, EnemySpawnPoint.Type.Primary, place.strength)],
                m_normalSecondaryEnemySets = [enemies.CreateSet(home, level, EnemySpawnPoint.Type.Secondary, place.strength), enemies.CreateSet(home, level, EnemySpawnPoint.Type.Secondary, place.strength, company)],
                m_normalTertiaryEnemySets = [enemies.CreateSet(home, level, EnemySpawnPoint.Type.Tertiary, place.strength)],
                m_bossPrimaryEnemySet = hasBoss ? enemies.CreateBoss(boss, level, place.bossSize > 0 ? place.bossSize : balance.boss.size, place.bossLife, place.bossAttack, place.bossStones) : new(),
                m_registDatas = [.. WavesOf(place, stage, hasBoss, balance).SelectMany(wave => wave)],
            };
        }

        int GetEnemyRate(int level) => (int)MathF.Round(100 * GetAttack(level) / GetAttack(1));
        float GetLife(int level) => (creatures.hp.birth + creatures.hp.level * level) * At(balance.stones, level);
        float GetAttack(int level) => (creatures.attack.birth + creatures.attack.level * level) * At(balance.stones, level);

        static float At(StageBalance.Growth[] steps, int level)
        {
            var next = Math.Max(1, Array.FindIndex(steps, step => step.level >= level));
            var (from, to) = (steps[next - 1], steps[next]);
            return from.factor + (to.factor - from.factor) * (level - from.level) / (to.level - from.level);
        }
    }

    /// <summary>Every temper and every entrance is seen somewhere. Who keeps its best skill for later has to know three.</summary>
    private static void CheckVariety(IReadOnlyCollection<EnemyPack> packs, ContentFile file)
    {
        var tempers = packs.SelectMany(pack => pack.m_normalPrimaryEnemySets.Concat(pack.m_normalSecondaryEnemySets).Concat(pack.m_normalTertiaryEnemySets))
            .SelectMany(set => set.m_registDatas).Select(data => data.m_enemyData)
            .Where(enemy => enemy.m_AIType is EnemyType.Normal or EnemyType.Normal_Random or EnemyType.Runaway || enemy.m_uniqSkills.All(skill => skill.m_skillID != SkillID.Invalid)).Select(enemy => enemy.m_AIType);
        var entrances = packs.SelectMany(pack => pack.m_registDatas).Select(group => group.m_spawnMode);
        var unused = Enum.GetValues<EnemyType>().Except(tempers).Select(temper => $"temper {temper}")
            .Concat(Enum.GetValues<EnemySpawnObject.SpawnMode>().Where(mode => mode < EnemySpawnObject.SpawnMode.Max).Except(entrances).Select(entrance => $"entrance {entrance}")).ToList();
        if (unused.Count > 0)
            throw new ContentException(new(file.path), "Unused", $"No stage has an enemy with {string.Join(" or ", unused)}. Give it to a role that has three skills, or to the entrances.");
    }

    private static bool HasBoss(StageBalance.Place place, int stage) => place.home == "" || stage == place.levels.Length - 1;

    /// <summary>A layout for each dungeon, and for the isles one for each place that they look like.</summary>
    private static IEnumerable<(DungeonID dungeon, int id, string chips)> FieldsOf(StageBalance balance)
    {
        yield return (DungeonID.tutorial1, 0, $"mapdata_{DungeonID.tutorial1}/Chips");
        foreach (var place in balance.stages.Where(place => place.home != ""))
        {
            yield return (place.dungeon, 0, place.chips);
            yield return (DungeonID.extra1, (int)place.dungeon, place.chips);
        }
    }

    /// <summary>From two small waves in a first stage to three larger ones, in far places with a tank; a boss waits in the last.</summary>
    private static IEnumerable<EnemyPack.RegistData[]> WavesOf(StageBalance.Place place, int stage, bool hasBoss, StageBalance balance)
    {
        var waves = stage == 0 ? 2 : 3;
        var first = (int)place.dungeon + stage;
        for (var wave = 0; wave < waves; wave++)
        {
            var entrance = balance.entrances[(first + wave) % balance.entrances.Length];
            if (hasBoss && wave == waves - 1)
                yield return [Group(EnemySpawnPoint.Type.Primary, 1, 1, balance.bossEntrances[(int)place.dungeon % balance.bossEntrances.Length], isBoss: true), Group(EnemySpawnPoint.Type.Secondary, 1, 2, set: 1)];
            else if (wave + stage < 2)
                yield return [Group(EnemySpawnPoint.Type.Primary, 2, 3)];
            else if (wave + stage < 5 || hasBoss || place.levels[0] < balance.largeWaves.level) // who waits for a boss is not worn out before
                yield return [Group(EnemySpawnPoint.Type.Primary, 2, 3, entrance), Group(EnemySpawnPoint.Type.Secondary, 1, 2)];
            else
                yield return [Group(EnemySpawnPoint.Type.Primary, 2, 3, entrance), Group(EnemySpawnPoint.Type.Secondary, 1, 2), Group(EnemySpawnPoint.Type.Tertiary, 1, 1)];
        }

        static EnemyPack.RegistData Group(EnemySpawnPoint.Type type, int min, int max, EnemySpawnObject.SpawnMode entrance = EnemySpawnObject.SpawnMode.Default, bool isBoss = false, int set = 0) =>
            new() { m_setType = type, m_min = min, m_max = max, m_isBoss = isBoss, m_isFixPosition = isBoss, m_setIndex = set, m_spawnMode = entrance };
    }

    /// <summary>The ways in which a stage can look. The last stage of the isles always looks like the hearth.</summary>
    private static IEnumerable<Look> LooksOf(int stage, StageBalance.Place place, StageBalance balance)
    {
        var (places, num) = (balance.looks.places, balance.looks.num);
        if (stage == place.levels.Length - 1)
            return [new(stage * num, stage * places, places, HomeOf(places), balance.looks.weight)];
        return Enumerable.Range(0, num).Select(look =>
        {
            var like = look < 2 * places ? look / 2 : look - 2 * places;
            return new Look(stage * num + look, stage * places + like, like, HomeOf(like), balance.looks.weight);
        });

        string HomeOf(int dungeon) => balance.stages.First(other => other.dungeon == (DungeonID)dungeon).home;
    }

    private sealed record Look(int localID, int packID, int mapID, string home, float weight);
}
