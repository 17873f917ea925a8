/*
 * Tests the creature tables against the rules that lookups by species, level, rate or element
 * depend on. Each method marked as a content check receives the tables it compares, keeps no state
 * and sets no order towards the others. Check records a fault and returns instead of stopping, so
 * one run can report many. CheckNum does this for row counts, and IsElement holds the one rule for
 * elements that both species and bonuses must meet.
 */
namespace Kelvo.Glimble;

/// <summary>What the creature rules rely on in their tables. The content compiler runs these checks.</summary>
internal static class CreatureChecks
{
    /// <summary>
    /// Counts number 0, which is nobody. Tables indexed by the species number have this many rows;
    /// those whose first row is species 1 have one less.
    /// </summary>
    private const int SPECIES_NUM = (int)MonsterNo.Max;
    private const int SKILL_NUM_MIN = 4;
    private const int POT_NUM = 4;

    [ContentCheck]
    private static void Species(GlimbleDataSet species, GlimbleCookDataSet cooking, ContentFaults faults)
    {
        CheckNum(species, species.m_datas.Length, SPECIES_NUM, "species, nobody included", faults);
        // Index comes before Skip, so the numbers still match the rows once row 0 is left out.
        foreach (var (number, data) in species.m_datas.Index().Skip(1))
        {
            Check(data, (int)data.m_monsterNo == number, $"Row {number} holds species {(int)data.m_monsterNo}. Put the rows in the order of their numbers.", faults);
            Check(data, IsElement(data.m_type1) && IsElement(data.m_type2), $"{data.m_monsterNo} is of {data.m_type1} and {data.m_type2}. Give it elements that creatures can have.", faults);
            // As uint a negative rate becomes huge (-1 turns into 4294967295), so one comparison
            // covers both ends. The cook table row below is tested in the same way.
            Check(data, (uint)data.m_Rate < TrainingTable.RATE_NUM, $"{data.m_monsterNo} has rate {data.m_Rate}, but the training tables end at {TrainingTable.RATE_NUM - 1}.", faults);
            Check(data, (uint)data.m_cookTableID < cooking.m_datas.Length, $"{data.m_monsterNo} asks for row {data.m_cookTableID} of the cook table, which lacks it.", faults);
            Check(data, data.m_meleePercent <= 100, $"{data.m_monsterNo} is for close up in {data.m_meleePercent} of 100 cases.", faults);
            // Invalid is allowed because it marks an empty place in the list.
            Check(data, data.m_skillIDs.All(skill => skill is >= 0 and < SkillID.Max or SkillID.Invalid), $"{data.m_monsterNo} learns a skill that does not exist.", faults);
            faults.NeedAsset<Template>(data, "fbx_monsters", GlimbleDataManager.GetMonsterModelAssetName(data.m_monsterNo, isRare: false));
            // Training looks for a skill beside the three that a creature may have.
            Check(data, data.m_skillIDs.Where(skill => skill != SkillID.Invalid).Distinct().Count() >= SKILL_NUM_MIN, $"{data.m_monsterNo} needs {SKILL_NUM_MIN} different skills to learn.", faults);
        }
    }

    [ContentCheck]
    private static void Bodies(GlimbleVolumeSet volumes, GlimbleInFrameDataSet frames, ContentFaults faults)
    {
        CheckNum(volumes, volumes.m_volume.Length, SPECIES_NUM, "species, nobody included", faults);
        CheckNum(frames, frames.m_datas.Length, SPECIES_NUM, "species, nobody included", faults);
        // Unlike the species check this one includes row 0, so nobody needs a size too.
        foreach (var (number, volume) in volumes.m_volume.Index())
            Check(volume, volume.m_navMeshAgentHeight > 0 && volume.m_navMeshAgentRadius > 0 && volume.m_colliderRadius > 0,
                $"Species {number} has no height or width. Whoever looks for its place on the field would find none.", faults);
    }

    [ContentCheck]
    private static void Evolutions(EvolutionDataSet evolutions, EvolutionGroupDataSet groups, ContentFaults faults)
    {
        // Row 0 is species 1 here, hence one row less than in the tables by number.
        CheckNum(groups, groups.m_monsterGroupIDs.Length, SPECIES_NUM - 1, "species", faults);
        // EvolutionDataSet.GetData returns the first match, so later rows of a species have no
        // effect. The fault is put on the last of them.
        foreach (var same in evolutions.m_datas.GroupBy(data => data.m_monsterNo).Where(same => same.Count() > 1))
            faults.Add(same.Last(), $"{same.Key} has a second row, which nobody reads. Delete one.");
        foreach (var data in evolutions.m_datas)
        {
            // nextEvolveNum counts filled entries wherever they stand, so with a gap a Null falls
            // among the first that many. For A, Null, B the count is 2 and the second entry is
            // Null. An empty list passes this test, which is why isEvolve is checked as well.
            var isFilledFromFront = data.m_nextMonsterNos.Take(data.nextEvolveNum).All(next => next != MonsterNo.Null);
            Check(data, data.isEvolve && isFilledFromFront, $"{data.m_monsterNo} grows into nobody, or its list has a gap.", faults);
            Check(data, data.m_evolveLevel is > CreatureLimits.LevelMin and <= CreatureLimits.LevelMax, $"{data.m_monsterNo} grows at level {data.m_evolveLevel}, which it never reaches anew.", faults);
            Check(data, data.m_nextMonsterNos.Where(next => next != MonsterNo.Null).All(next => groups.GetEvolutionGroupID(next) == groups.GetEvolutionGroupID(data.m_monsterNo)),
                $"{data.m_monsterNo} grows into another family.", faults);
        }
        // The pattern also fails when the species has no row at all, as GetData then returns null.
        Check(evolutions, evolutions.GetData(MonsterNo.Knitabob) is { nextEvolveNum: 3 }, $"{MonsterNo.Knitabob} needs three ways to grow: more life stones, as many, more attack stones.", faults);
    }

    /// <summary>Players wait for it for hours.</summary>
    [ContentCheck]
    private static void GrowingUpPays(EvolutionDataSet evolutions, GlimbleDataSet species, PotentialGrowDataSet patches, ContentFaults faults)
    {
        foreach (var data in evolutions.m_datas)
            foreach (var next in data.m_nextMonsterNos.Where(static next => next != MonsterNo.Null))
            {
                // The first row of the patch table is level 1, so the level at which the species
                // grows is at index level - 1. Both growth types are read from that same row.
                var (young, grown, places) = (species.m_datas[(int)data.m_monsterNo], species.m_datas[(int)next], patches.m_datas[data.m_evolveLevel - 1]);
                // Compares what each level adds, not the stats at level 0.
                Check(data, grown.m_hpGrow >= young.m_hpGrow && grown.m_attackGrow >= young.m_attackGrow, $"{data.m_monsterNo} would lose life or attack as {next}.", faults);
                // A progress holds the open places before the point and the way to the next one
                // after it, so one comparison covers both. Going from 3.4 to 3.2 keeps three
                // places but sets back the fourth, and is a fault.
                Check(data, places.m_progresses[(int)grown.m_growType] >= places.m_progresses[(int)young.m_growType], $"The patch of {data.m_monsterNo} would open later once it is {next}.", faults);
            }
    }

    [ContentCheck]
    private static void Affinities(TypeAffinityData affinities, ContentFaults faults)
    {
        // The table is a square with one side for each number below Element.None, laid out in a
        // single array.
        CheckNum(affinities, affinities.m_table.Length, (int)Element.None * (int)Element.None, "pairs of elements", faults);
        CheckNum(affinities, affinities.m_percents.Length, 4, "factors", faults);
        // The lines below index the factors and take their minimum, which would throw on an empty
        // array.
        if (affinities.m_percents.Length != 4)
            return;
        Check(affinities, affinities.m_percents[(int)TypeAboutAffinity.Normal] == 0, "Elements that are even with each other change nothing: their factor has to be 0.", faults);
        // The factor of each of the two elements is added to 1, so the lowest one counted twice is
        // the worst case. With -0.4 a share of 0.2 remains; with -0.5 nothing does.
        Check(affinities, 1 + 2 * affinities.m_percents.Min() > 0, "A creature of two elements that are both strong against the skill would take no damage, or be healed by it.", faults);
    }

    [ContentCheck]
    private static void Bonuses(BingoDataSet bonuses, ContentFaults faults)
    {
        CheckNum(bonuses, bonuses.m_datas.Length, SPECIES_NUM - 1, "species", faults);
        foreach (var data in bonuses.m_datas)
            for (var line = 0; line < CreatureLimits.BingoMax; line++)
            {
                // The second values say which element or condition a bonus is about.
                var (ids, about) = (data.GetCommandIDs(line), data.GetValues(1, line));
                var isWhole = new[] { ids.Length, data.GetValues(0, line).Length, about.Length, data.GetWeights(line).Length }.All(num => num == CreatureLimits.BingoPropertyMax);
                Check(data, isWhole, $"Row {line + 1} needs {CreatureLimits.BingoPropertyMax} choices.", faults);
                // Zip below ends with the shorter array and would silently pass over the choices
                // beyond it.
                if (!isWhole)
                    continue;
                // Invalid stands for a row that gives no bonus, so its second value doesn't
                // matter.
                foreach (var (id, value) in ids.Zip(about).Where(choice => choice.First != CommandID.Invalid))
                {
                    // Bonuses are made anew whenever a creature is looked at, so nothing about them may be drawn.
                    Check(data, id != CommandID.Parameter_AttackPercentType, $"{id} draws its element each time and cannot be a bonus.", faults);
                    // The command is made only to see what the factory returns for this id; its
                    // first value plays no part in the checks, so 0 will do.
                    CommandFactory.CreateCommand(out var command, id, new(0, value, 1, true));
                    Check(data, command.id == id, $"{id} is no property.", faults);
                    // The sign is tested before the cast, because the cast cuts towards zero: -0.5
                    // would become 0 and pass for an element.
                    Check(data, command is not TypeCommand || (value >= 0 && IsElement((Element)(int)value)), $"{id} needs an element as its second value.", faults);
                    Check(data, id != CommandID.Parameter_ConditionProbPercent || value is >= 0 and < (int)ConditionType.Max, $"{id} needs a condition as its second value.", faults);
                }
            }
    }

    [ContentCheck]
    private static void Growth(PotentialGrowDataSet growth, TrainingExpDataSet exp, TrainingSkillDataSet skills, ContentFaults faults)
    {
        CheckNum(growth, growth.m_datas.Length, CreatureLimits.LevelMax, "levels", faults);
        CheckNum(exp, exp.m_datas.Length, CreatureLimits.LevelMax, "levels", faults);
        CheckNum(skills, skills.m_datas.Length, CreatureLimits.LevelMax, "levels", faults);
        // A species' rate picks the column in both training tables, and the species check holds it
        // below the same RATE_NUM.
        Check(exp, exp.m_datas.All(row => row.m_exps.Length == TrainingTable.RATE_NUM), $"Every level needs {TrainingTable.RATE_NUM} rates.", faults);
        Check(skills, skills.m_datas.All(row => row.m_ratio.Length == TrainingTable.RATE_NUM), $"Every level needs {TrainingTable.RATE_NUM} rates.", faults);
        foreach (var type in Enum.GetValues<GrowType>())
        {
            // GetOpenSlotNum drops the fraction, so only whole places are compared from level to
            // level.
            var nums = growth.m_datas.Select(row => row.GetOpenSlotNum(type)).ToList();
            // A list that equals its sorted self never falls. 1, 2, 2, 3 passes, while 1, 3, 2
            // sorts to 1, 2, 3 and fails.
            Check(growth, nums.All(num => num is >= 1 and <= CreatureLimits.PotentialSlotMax) && nums.SequenceEqual(nums.Order()),
                $"{type}: open places run from 1 to {CreatureLimits.PotentialSlotMax} and never close again.", faults);
        }
    }

    [ContentCheck]
    private static void Others(HenshinData shapes, TalentDataSet talents, HiramekiDataSet ideas, GlimbleCookDataSet cooking, ContentFaults faults)
    {
        Check(shapes, shapes.m_ignoreMonsters.Contains(MonsterNo.Impostamp), $"{MonsterNo.Impostamp} has always met itself. List it, or it copies itself.", faults);
        Check(talents, talents.m_datas.Length > 0, "Every new creature needs the first row.", faults);
        Check(cooking, cooking.m_datas.Length > 0, "The first row stands in for missing ones.", faults);
        // The sum of both bounds ranks a talent row like its average would: 10 to 20 gives 30, 15
        // to 25 gives 40. Only life is compared, and only in the first POT_NUM rows.
        var pots = talents.m_datas.Take(POT_NUM).Select(talent => talent.m_hpLower + talent.m_hpHigher).ToList();
        Check(talents, pots.SequenceEqual(pots.Order()), "The guests of a larger pot are no worse than those of a smaller one.", faults);
        // Equal bounds are fine, since the draw adds 1 to the upper one and so still has one value
        // to pick.
        foreach (var talent in talents.m_datas)
            Check(talent, talent.m_hpLower >= 0 && talent.m_hpLower <= talent.m_hpHigher && talent.m_atkLower >= 0 && talent.m_atkLower <= talent.m_atkHigher,
                "Talent lies between a lower and a higher bound, neither below 0.", faults);
        // The loop includes both ends, as a creature may have no unique skill or the full number.
        // Without a row HiramekiDataSet.CalculateProb gives 0, and such a creature would never
        // have an idea.
        for (var num = 0; num <= CreatureLimits.SkillUniqIndexMax; num++)
            Check(ideas, ideas.GetData(num) != null, $"A row for creatures with {num} unique skills is missing.", faults);
    }

    /// <summary>
    /// Soot is ruled out by name, whatever its number, and None by the upper bound.
    /// </summary>
    private static bool IsElement(Element type) => type is >= 0 and < Element.None and not Element.Soot;

    /// <summary>
    /// Only reports a wrong count; the caller goes on, and has to return by itself where later
    /// lines need the rows.
    /// </summary>
    private static void CheckNum(object table, int num, int expected, string what, ContentFaults faults) =>
        Check(table, num == expected, $"There are {num} rows for {expected} {what}.", faults);

    /// <summary>
    /// Callers build the message before the test, even when all is right, so whatever they put into
    /// it must also work for good rows. The place is the table or row that the fault is attached
    /// to.
    /// </summary>
    private static void Check(object place, bool isRight, string message, ContentFaults faults)
    {
        if (!isRight)
            faults.Add(place, message);
    }
}
