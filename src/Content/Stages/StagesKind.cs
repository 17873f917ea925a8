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

    /// <summary>In the middle of the far side, before the landmark of the place.</summary>
    private const int BOSS_CHIP = 1;

    public override void Compile(ContentFile file, ContentBuild build)
    {
        var balance = build.Tree<StageBalance>(file.path);
        var creatures = CreatureBalance.Read(build);
        if (Array.Find(balance.stages, place => place.home != "" && !Array.Exists(creatures.creatures, row => row.home == place.home)) is { } empty)
            throw new ContentException(build.PlaceOf(empty), "UnknownHome", $"No species lives in '{empty.home}'. Correct the name, or let somebody move there in the species table.");
        var maker = new StageMaker(balance, creatures, new(balance, [.. creatures.creatures.Select(row => new BalancedSpecies(creatures, row))], creatures.skills));
        // The first battle tells a story: its enemies stand in a file of their own. It brings the first friend a level.
        var packs = new Dictionary<string, EnemyPack>();
        var stages = new List<StageSettingData> { new() { m_dungeonID = DungeonID.tutorial1, m_enemyRate = maker.GetEnemyRate(1), m_expRate = 5 } };

        foreach (var place in balance.stages)
            for (var stage = 0; stage < place.levels.Length; stage++)
                foreach (var look in place.home == "" ? LooksOf(stage, place, balance) : [new(stage, stage, 0, place.home, 0)])
                {
                    stages.Add(maker.CreateStage(place, stage, look));
                    var name = $"EnemyPack_{place.dungeon}_{look.packID:D3}";
                    if (!packs.ContainsKey(name))
                        packs.Add(name, maker.CreatePack(place, stage, look.home));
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

    /// <summary>The ways in which a stage can look. The last stage of the isles always looks like the hearth.</summary>
    private static IEnumerable<StageLook> LooksOf(int stage, StageBalance.Place place, StageBalance balance)
    {
        var (places, num) = (balance.looks.places, balance.looks.num);
        if (stage == place.levels.Length - 1)
            return [new(stage * num, stage * places, places, HomeOf(places), balance.looks.weight)];
        return Enumerable.Range(0, num).Select(look =>
        {
            var like = look < 2 * places ? look / 2 : look - 2 * places;
            return new StageLook(stage * num + look, stage * places + like, like, HomeOf(like), balance.looks.weight);
        });

        string HomeOf(int dungeon) => balance.stages.First(other => other.dungeon == (DungeonID)dungeon).home;
    }
}
