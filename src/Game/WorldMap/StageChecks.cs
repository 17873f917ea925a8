/*
 * Checks the tables of stages, dungeons, drops, species and enemy packs against the rules that map
 * and battle need. Each method marked ContentCheck takes the tables it needs as parameters and
 * adds a fault for what breaks a rule, together with the row or table to mend. The methods keep no
 * state and don't call one another, so their order is free. A fault does not end a check, so one
 * run can report several. Rows are tied to dungeons by position or id, and packs by name.
 */
namespace Kelvo.Stage;

/// <summary>What map and battle rely on in the tables of stages and enemies.</summary>
internal static class StageChecks
{
    /// <summary>
    /// Rows of the dungeon table are matched to DungeonID by position, so the count is the number
    /// of tutorial1 plus one. An id added behind tutorial1 would not be counted.
    /// </summary>
    private const int DUNGEONS = (int)DungeonID.tutorial1 + 1;
    private const int FOLLOWERS_MAX = 8;
    private const int ENEMIES_MAX = BattleBreakData.DropSeedNum / 2; // each uses up two stored seeds

    [ContentCheck]
    private static void EveryDungeonOpens(StageLayerData layers, ContentFaults faults)
    {
        // Invalid marks an empty place and may stand in many steps, so it is dropped before the
        // doubles are counted.
        var works = layers.m_datas.SelectMany(layer => layer.targetWorks).Where(work => work != Work.Invalid).ToList();
        foreach (var work in works.CountBy(work => work).Where(count => count.Value > 1))
            faults.Add(layers, $"{work.Key} opens twice. Keep it in one step.");
        // The length is tested first, since an empty table has no step 0 to look into.
        if (layers.m_datas.Length == 0 || !layers.m_datas[0].Contains(GameProgressDefine.WORK_DUNGEON_START))
            faults.Add(layers, "The first dungeon does not stand in the first step, but new games begin with it.");
        // Step 0 needs no step that leads to it, and a negative nextLayerIndex ends the chain.
        // With three steps, 1, 2, -1 passes; with 1, -1, -1 nothing leads to step 2, and that one
        // is reported.
        foreach (var (index, layer) in layers.m_datas.Index())
            if (layer.nextLayerIndex >= layers.m_datas.Length || index > 0 && layers.m_datas.All(other => other.nextLayerIndex != index))
                faults.Add(layer, $"Nothing leads to step {index}, or it leads to one that does not exist. Correct m_nextLayerIndex.");
        // The ending opens the last dungeon by itself.
        if (layers.GetData(Work.Dungeon00_10) is { } last && (last.targetWorks.Count(work => work != Work.Invalid) != 1 ||
            last.nextLayerIndex < 0 || !layers.m_datas[last.nextLayerIndex].Contains(Work.Dungeon00_11)))
            faults.Add(last, "The last dungeon of the story stands alone in its step and leads to the extra one.");
    }

    [ContentCheck]
    private static void EveryStageCanBePlayed(
        StageSettingDataSet stages, DungeonDataSet dungeons, StageItemDropWeightDataSet drops, IReadOnlyList<EnemyPack> packs, ContentFaults faults)
    {
        if (dungeons.m_datas.Length != DUNGEONS)
            faults.Add(dungeons, $"There are {dungeons.m_datas.Length} rows for {DUNGEONS} dungeons. Add or remove rows.");
        // Dungeon and local id together name one row, and a drawn look is handed on as its local
        // id alone. A second row with the same pair could not be told from the first.
        foreach (var same in stages.m_datas.GroupBy(row => (row.dungeonID, row.localID)).Where(same => same.Count() > 1))
            faults.Add(same.Last(), $"{same.Key.dungeonID} has two rows {same.Key.localID}. Give each a number of its own.");
        // It is the local id that must be 0 here, not stageNo. special2 may go without such a row.
        for (var dungeon = DungeonID.grass1; dungeon <= DungeonID.tutorial1; dungeon++)
            if (dungeon != DungeonID.special2 && !stages.m_datas.Any(row => row.dungeonID == dungeon && row.localID == 0))
                faults.Add(stages, $"{dungeon} has no stage 0.");
        // This stops at extra1, so ids behind it need no pictures. The names must be spelled as
        // DungeonDescription builds them when it loads the sprites.
        for (var dungeon = DungeonID.grass1; dungeon <= DungeonID.extra1; dungeon++)
        {
            faults.NeedAsset<Sprite>(dungeons, "textures_worldmap", $"world_dungeonicon_{dungeon}");
            faults.NeedAsset<Sprite>(dungeons, "textures_worldmap", $"place_{dungeon}");
        }

        foreach (var row in stages.m_datas)
        {
            // The description leaves its ring untouched when this row is missing, so the shares of
            // another place could stay on screen unnoticed.
            if (drops.GetData(row.itemDropWeightID) == null)
                faults.Add(row, $"Stage {row.stageNo + 1} of {row.dungeonID} asks for drop weights {row.itemDropWeightID}, which do not exist.");
            // The id is padded to three digits: pack 7 of grass1 must be called
            // EnemyPack_grass1_007.
            if (packs.All(pack => pack.name != $"EnemyPack_{row.dungeonID}_{row.m_enemyPackID:D3}"))
                faults.Add(row, $"Stage {row.stageNo + 1} of {row.dungeonID} has no enemies: the pack {row.m_enemyPackID} is missing.");
            // The best results of the extra dungeon are times; the first places and the last of the story are played in peace.
            if (row.dungeonID == DungeonID.extra1 != row.m_timeLimitSecond > 0 && row.dungeonID is DungeonID.grass1 or DungeonID.special1 or DungeonID.extra1 or DungeonID.tutorial1)
                faults.Add(row, $"Stage {row.stageNo + 1} of {row.dungeonID} has a time limit of {row.m_timeLimitSecond} seconds. Only the extra dungeon has one, and always.");
        }
    }

    /// <summary>
    /// Weighs each favoured element against the enemies of the place through GetAdvantage, where a
    /// sum above 0 means it deals more than it takes.
    /// </summary>
    [ContentCheck]
    private static void PlacesFavourWhoDoesWellThere(
        DungeonDataSet dungeons, IReadOnlyList<EnemyPack> packs, GlimbleDataSet species, TypeAffinityData elements, ContentFaults faults)
    {
        foreach (var (index, dungeon) in dungeons.m_datas.Index())
            foreach (var favourite in dungeon.targetTypes.Where(type => type != Element.None))
            {
                // The underscore at the end keeps out a dungeon whose longer name begins in the
                // same way.
                var here = packs.Where(pack => pack.name.StartsWith($"EnemyPack_{(DungeonID)index}_", StringComparison.Ordinal)).ToList();
                // A sum of 0 is a fault too, and so is a place without such enemies, as an empty
                // sum is 0.
                if (GetAdvantage(favourite, here.SelectMany(pack => pack.normalPrimaryEnemySets.Concat(pack.normalSecondaryEnemySets).Concat(pack.normalTertiaryEnemySets))) <= 0)
                    faults.Add(dungeon, $"{(DungeonID)index} favours {favourite}, which loses to most who live there. Choose another element.");
                // Against the boss a draw is enough, so only a sum below 0 counts.
                if (GetAdvantage(favourite, here.Select(pack => pack.GetBossEnemySet(EnemySpawnPoint.Type.Primary))) < 0)
                    faults.Add(dungeon, $"{(DungeonID)index} favours {favourite}, which loses to its boss. Choose another element.");
                // A weight of 0 means the species doesn't visit by default. Either of its two
                // types may be the favoured one.
                if (!species.m_datas.Any(one => one.m_visitWeightDefault > 0 && (one.m_type1 == favourite || one.m_type2 == favourite)))
                    faults.Add(dungeon, $"{(DungeonID)index} favours {favourite}, but no young guest has that element.");
            }

        // What it deals to them beside others, less what it takes.
        float GetAdvantage(Element favourite, IEnumerable<EnemySet> enemies) => enemies.SelectMany(set => set.registDatas).Sum(enemy =>
        {
            // First throws if no species has this number, so each enemy in these sets needs a row
            // there.
            var kind = species.m_datas.First(one => one.m_monsterNo == enemy.enemyData.monsterNo);
            // The enemy may strike with either type, so the mean of both counts. If they deal 150
            // and 50, taken is 100; a favourite that deals 200 then adds 100 times the lottery
            // rate, and common enemies weigh more.
            var taken = (elements.GetPercent(kind.m_type1, favourite, favourite) + elements.GetPercent(kind.m_type2, favourite, favourite)) / 2;
            return enemy.lotteryRate * (elements.GetPercent(favourite, kind.m_type1, kind.m_type2) - taken);
        });
    }

    [ContentCheck]
    private static void HigherStagesTeachMore(StageSettingDataSet stages, MiscData misc, ContentFaults faults)
    {
        // Rates are put in order before the experience is worked out, so the results should rise
        // by themselves. Results of 10, 30, 20 differ from their sorted order and are reported;
        // equal neighbours pass.
        var exps = stages.m_datas.Select(row => row.expRate).Distinct().Order().Select(rate => ExpCalculator.CalculateStageExp(rate, misc.battle.result, 1)).ToList();
        if (!exps.SequenceEqual(exps.Order()))
            faults.Add(misc, "Some stages give less experience than others of a lower level. Lower m_expCalclateRate_B.");
    }

    /// <summary>
    /// Walks the groups of a pack in order: a primary group opens a wave, and those behind it
    /// belong to it until the next primary one.
    /// </summary>
    [ContentCheck]
    private static void EnemiesComeInWaves(IReadOnlyList<EnemyPack> packs, ContentFaults faults)
    {
        foreach (var pack in packs)
        {
            var groups = pack.registDatas;
            if (groups.Length == 0 || !groups[0].isPrimary)
            {
                faults.Add(pack, $"{pack.name} does not begin with a primary group, which opens a wave.");
                // Without a primary group in front, waves can't be counted, so the other rules are
                // skipped for this pack.
                continue;
            }
            // The first group is primary, so this finds an index of 0 or more.
            var lastWave = Array.FindLastIndex(groups, group => group.isPrimary);
            var followers = 0;
            foreach (var (index, group) in groups.Index())
            {
                // Eight groups behind a primary one pass. The ninth is reported, and so is each
                // further one of that wave.
                followers = group.isPrimary ? 0 : followers + 1;
                if (followers > FOLLOWERS_MAX)
                    faults.Add(group, $"A wave of {pack.name} has more than {FOLLOWERS_MAX} groups beside the first.");
                // The primary group that opens the last wave has this very index, so it may be a
                // boss itself.
                if (group.isBoss && index < lastWave)
                    faults.Add(group, $"{pack.name} has a boss before its last wave.");
                // A group with an enemy of its own needs no set. A set that is missing and one
                // that is empty count alike.
                if (group.enemyData == null && EnemiesOf(pack, group) is not { Length: > 0 })
                    faults.Add(group, $"Group {index} of {pack.name} has neither an enemy nor a set to draw one from.");
            }
            // The whole pack is summed, not a single wave. A max of 0 still counts as one enemy:
            // 0, 3 and 2 make 6.
            if (groups.Sum(group => Math.Max(group.max, 1)) > ENEMIES_MAX)
                faults.Add(pack, $"{pack.name} can bring more than {ENEMIES_MAX} enemies.");
        }
    }

    /// <summary>
    /// Finds the set a group draws from, or null if its index lies outside the list.
    /// </summary>
    private static EnemySet.RegistData[]? EnemiesOf(EnemyPack pack, EnemyPack.RegistData group)
    {
        // A boss set is found by its type alone; setIndex plays no part.
        if (group.isBoss)
            return pack.GetBossEnemySet(group.setType).registDatas;
        var sets = group.setType switch
        {
            EnemySpawnPoint.Type.Secondary => pack.normalSecondaryEnemySets,
            EnemySpawnPoint.Type.Tertiary => pack.normalTertiaryEnemySets,
            EnemySpawnPoint.Type.Quarternary => pack.normalQuaternaryEnemySets,
            _ => pack.normalPrimaryEnemySets,
        };
        // As uint a negative index becomes a huge number, so one comparison refuses both -1 and an
        // index past the end.
        return (uint)group.setIndex < (uint)sets.Length ? sets[group.setIndex].registDatas : null;
    }
}
