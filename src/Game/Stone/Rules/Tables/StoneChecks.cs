/*
 * Tests the stone tables for what the draws and the pictures take for granted, so that a bad row
 * becomes a fault with a message. Each method marked ContentCheck gets the tables it compares and
 * keeps nothing between runs, so their order doesn't matter. The conditions all go through Check,
 * which names the row or table concerned. Several of them repeat a rule that a table applies when
 * it is read, so a change to one has to be made in both.
 */
namespace Kelvo.Potential;

/// <summary>What the stone rules rely on in their tables. The content compiler runs these checks.</summary>
internal static class StoneChecks
{
    private const int STAGE_MAX = 150;

    /// <summary>
    /// A skill stone's look and first property have to form one of these pairs: SkillExtend with
    /// Parameter_ExtendNum passes, SkillExtend with Parameter_NwayValue is a fault. A new kind of
    /// skill stone needs its pair here.
    /// </summary>
    private static readonly (StoneGraphicType look, CommandID mainProperty)[] s_skillStones =
    [
        (StoneGraphicType.SkillCharge, CommandID.Parameter_ChargeSecondPercent), (StoneGraphicType.SkillContinue, CommandID.Parameter_SkillLoopNum),
        (StoneGraphicType.SkillExtend, CommandID.Parameter_ExtendNum), (StoneGraphicType.SkillNway, CommandID.Parameter_NwayValue),
        (StoneGraphicType.SkillAddTeamBuff, CommandID.Parameter_BuffSharePercent), (StoneGraphicType.SkillBuffTimeUp, CommandID.Parameter_BuffTimePercent),
    ];

    [ContentCheck]
    private static void Draws(StoneTypeSet types, PropertyNumSet nums, ContentFaults faults)
    {
        // StoneTypeSet.Initialize keeps a row once the stage level has reached its openRank, so a
        // board stone with 0 or less stays in the draw at each level from 0 up.
        Check(types, types.m_datas.Any(data => data is { type: PotentialType.Passive, openRank: <= 0 }), "Board stones have to drop from the first stage on.", faults);
        foreach (var data in nums.m_datas)
            Check(data, data.num is >= StoneLimits.PropertyMin and <= StoneLimits.PropertyMax, $"A stone has {StoneLimits.PropertyMin} to {StoneLimits.PropertyMax} properties.", faults);
    }

    [ContentCheck]
    private static void Weights(PropertyNumSet nums, MiscData misc, ContentFaults faults)
    {
        // Each level is tried because the weight follows a curve. With m_weightMin 10,
        // m_weightMedian 60 and a median threshold of 50, level 25 gives 10 + 50 / 50 * 25 = 35.
        // Above the threshold a scaled part of m_weightMax - m_weightMedian is added, which is
        // negative if m_weightMax is the smaller and can pull the weight below 0.
        for (var stage = 1; stage <= STAGE_MAX; stage++)
            foreach (var data in nums.m_datas)
                Check(data, data.CalculateWeight(stage, misc.battle.drop.propertyNum) >= 0, $"At stage level {stage} {data.num} properties get a weight below 0.", faults);
    }

    [ContentCheck]
    private static void Groups(PassivePropertyGroupSet groups, PassivePropertySet properties, ContentFaults faults)
    {
        // Groups of the first lessons are left out, so the rules on opening and order bind only
        // the others. Equal levels count as ordered: 0, 10, 10 passes, 0, 20, 10 doesn't.
        var normal = groups.m_datas.Where(group => !group.isTutorial).ToList();
        Check(groups, normal.Any(group => group.groupOpenRank <= 0), "One group has to be open from the first stage on.", faults);
        // Stones remember their group by its place, however many are open where they are found.
        Check(groups, normal.Select(static group => group.groupOpenRank).SequenceEqual(normal.Select(static group => group.groupOpenRank).Order()),
            "Groups stand in the order in which they open. Stones remember their places, so change the level of a group, not its row.", faults);
        // Stones from the first lessons look for their group among the others when they are changed.
        Check(groups, groups.m_datas.Count(group => group.isTutorial) is var num && num >= 1 && num <= normal.Count, "The first lessons need a group of their own, but no more than there are others.", faults);
        foreach (var group in groups.m_datas)
        {
            // The two arrays belong together by index. The Zip further down stops at the shorter
            // one, so it would pass over surplus entries without a word.
            Check(group, group.commandID.Length == group.openRanks.Length, "Every property needs the stage level from which it appears.", faults);
            Check(group, group.commandID.Distinct().Count() == group.commandID.Length, "A property stands in a group once.", faults);
            Check(group, !group.commandID.Contains(CommandID.Parameter_ConditionProbPercent), $"{CommandID.Parameter_ConditionProbPercent} needs a condition, and stones are drawn without.", faults);
            foreach (var id in group.commandID)
                Check(group, properties.GetData(id) != null, $"{id} has no values. Add it to the board properties.", faults);
            if (group.isTutorial)
                continue;
            Check(group, !group.commandID.Any(IsMain), "Attack and life are drawn beside the group: take them out.", faults);
            // The main property takes one of the PropertyMax places, which leaves the rest to the
            // group. If PropertyMax were 4, a group that opens at 20 would need three properties
            // with a level of 20 or lower.
            Check(group, group.commandID.Zip(group.openRanks).Count(entry => entry.Second <= group.groupOpenRank) >= StoneLimits.PropertyMax - 1,
                $"{StoneLimits.PropertyMax - 1} properties have to be there from the beginning, for a rare stone.", faults);
        }

        static bool IsMain(CommandID id) => id != CommandID.Invalid && StoneLimits.MainPropertyCommandIDs.Contains(id);
    }

    [ContentCheck]
    private static void Properties(PassivePropertySet properties, StoneGraphicPatternSet looks, ContentFaults faults)
    {
        foreach (var data in properties.m_datas)
            Check(data, data.rankMin != data.rankMax && data.increment > 0, $"{data.commandID} needs two different values and a step between them.", faults);
        // The null test comes first, so that GetPropertyType is asked only about a property with
        // values. FindMathType answers Attack when no pattern matches, so the life property is the
        // one that can't pass without a pattern.
        foreach (var (id, look) in new[] { (CommandID.Parameter_AttackValue, StoneGraphicType.Attack), (CommandID.Parameter_HpValue, StoneGraphicType.Defence) })
            Check(properties, properties.GetData(id) != null && looks.FindMathType(properties.GetPropertyType(id)) == look, $"{id} is a main property: it needs values and the look {look}.", faults);
    }

    [ContentCheck]
    private static void SkillStones(SkillPropertyGroupSet stones, ContentFaults faults)
    {
        // GetData returns the first row with a number, so a second row with the same number could
        // not be reached through it.
        Check(stones, stones.m_datas.Select(data => data.id).Distinct().Count() == stones.m_datas.Length, "Two stones have the same number.", faults);
        for (var gift = 1; gift <= 6; gift++)
            Check(stones, stones.GetData(gift) != null, $"The gift stone {gift} is missing.", faults);
        foreach (var data in stones.m_datas)
        {
            Check(data, data.commandIDs.Length is >= 1 and <= 3 && data.commandIDs.Length == data.values.Length, "A stone has one to three properties, each with a value.", faults);
            // The look says which skills take the stone, the first property counts for the awards.
            Check(data, s_skillStones.Contains((data.stoneGraphicType, data.commandIDs.FirstOrDefault(CommandID.Invalid))), $"Stone {data.id} looks like {data.stoneGraphicType}, but its first property is another one's.", faults);
            Check(data, !data.commandIDs.Contains(CommandID.Parameter_ConditionProbPercent), $"{CommandID.Parameter_ConditionProbPercent} needs a condition, and stones are made without.", faults);
        }
    }

    [ContentCheck]
    private static void EnemyStones(EnemyStoneSet stones, ContentFaults faults)
    {
        Check(stones, stones.m_datas.Select(data => data.id).Distinct().Count() == stones.m_datas.Length, "Two stones have the same number.", faults);
        foreach (var data in stones.m_datas)
        {
            Check(data, data.id is >= 0 and <= short.MaxValue, $"The number {data.id} does not fit onto a board.", faults);
            Check(data, data.commandIDs.Length == data.valuesA.Length && data.commandIDs.Length == data.valuesB.Length, "Every property needs two values.", faults);
            foreach (var (id, about) in data.commandIDs.Zip(data.valuesB))
            {
                // Only for this property is the second value the number of a ConditionType, from 0
                // up to but not including Max.
                Check(data, id != CommandID.Parameter_ConditionProbPercent || about is >= 0 and < (int)ConditionType.Max, $"{id} needs a condition as its second value.", faults);
                Check(data, id != CommandID.Parameter_AttackPercentType, $"{id} always draws its element. Take another property.", faults);
            }
        }
    }

    [ContentCheck]
    private static void Looks(StoneGraphicDataSet pictures, StoneColorDataSet colors, ContentFaults faults)
    {
        // Max itself is no look, and one added before it is checked without a change here. A look
        // without a row fails too, because null doesn't match the pattern.
        for (var look = StoneGraphicType.Attack; look < StoneGraphicType.Max; look++)
            Check(pictures, pictures.GetData(look) is { iconPath: var path } && path.Contains("{0}") && path.Contains("{1}"), $"{look} needs a picture for each rim {{0}} and rank {{1}}.", faults);
        Check(colors, colors.passiveStatusFrame.Length == (int)Rarity.Max && colors.passiveStatusMain.Length == (int)SlotPropertyType.Max, "Board stones need a frame for each rim and a ground for each kind of place.", faults);
        Check(colors, colors.skillStatusFrame.Length == (int)StoneGraphicType.Max && colors.skillStatusMain.Length == (int)StoneGraphicType.Max, "Every look needs a frame and a ground.", faults);
    }

    [ContentCheck]
    private static void Ranges(PotentialParameterRangeData ranges, ContentFaults faults)
    {
        // Reflection finds the public fields of type Set, so a new one is checked without being
        // named here. Records within the record are not entered, which is why m_glimTypeValues is
        // passed by itself. Equal bounds, such as 0 to 0, are a fault.
        CheckSets(ranges);
        CheckSets(ranges.m_glimTypeValues);
        Check(ranges, ranges.m_revivalTimePercent.m_min > -1, "Nobody gets up again at once: keep the revival time above -1.", faults);

        void CheckSets(object record)
        {
            foreach (var field in record.GetType().GetFields())
                if (field.GetValue(record) is PotentialParameterRangeData.Set set)
                    Check(ranges, set.m_min < set.m_max, $"{field.Name} runs from {set.m_min} to {set.m_max}, so the bonus would not exist.", faults);
        }
    }

    /// <summary>
    /// Callers don't learn the outcome, so later checks have to cope with a row that has already
    /// failed. The message is built even when the check passes.
    /// </summary>
    private static void Check(object place, bool isRight, string message, ContentFaults faults)
    {
        if (!isRight)
            faults.Add(place, message);
    }
}
