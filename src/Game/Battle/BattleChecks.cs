namespace Kelvo.Battle;

/// <summary>What a battle relies on in its tables.</summary>
internal static class BattleChecks
{
    private const int PERCENT = 100;

    [ContentCheck]
    private static void EveryTeamHasAShape(FormationDataSet formations, ContentFaults faults)
    {
        foreach (var row in formations.m_datas)
            if (row.m_rangeTypes.Length != row.m_memberNum || row.m_relativePositions.Length != row.m_memberNum)
                faults.Add(row, $"A shape for {row.m_memberNum} has {row.m_rangeTypes.Length} kinds of places and {row.m_relativePositions.Length} positions. Each member needs one of each.");
        for (var members = 1; members <= FormationDefine.MAX_MEMBER; members++)
            for (var shooters = 0; shooters <= members; shooters++)
            {
                var team = new SortedDictionary<int, SkillRangeType>(Enumerable.Range(0, members).ToDictionary(slot => slot, slot => slot < shooters ? SkillRangeType.Range : SkillRangeType.Melee));
                if (!formations.m_datas.Any(row => row.IsMatch(team)))
                    faults.Add(formations, $"There is no shape for a team of {members}, {shooters} of them shooting.");
            }
    }

    [ContentCheck]
    private static void EveryNatureHasAHand(DamageFluctuationData table, ContentFaults faults)
    {
        for (var nature = Seikaku.Fizzy; nature < Seikaku.Max; nature++)
            if (table.m_datas.Count(row => row.m_targets.Contains(nature)) != 1)
                faults.Add(table, $"{nature} belongs to one row and to no other.");
    }

    [ContentCheck]
    private static void EnemiesLeaveSomethingBehind(
        DropProbDataSet chances, DropItemDataSet items, StageItemDropWeightDataSet drops, StageSettingDataSet stages, ContentFaults faults)
    {
        if (chances.m_enemys.Length != Enum.GetValues<Loot>().Length)
            faults.Add(chances, "There is a row for each kind of enemy, in their order.");
        foreach (var row in chances.m_enemys)
            if (row.groupProb_Item + row.groupProb_Stone != PERCENT || row.m_lotteryNumMin > row.m_lotteryNumMax)
                faults.Add(row, "Items and stones make 100 percent together, and the least number of rolls is not above the most.");
        var highest = stages.m_datas.Max(stage => stage.stageLevel);
        foreach (var row in items.m_datas)
        {
            var change = row.m_weightMax - row.m_weightMin;
            if (row.m_itemNo is <= Ingredient.Invalid or >= Ingredient.Max || change % PERCENT != 0)
                faults.Add(row, $"The weight of {row.m_itemNo} moves by a whole number with each of a hundred levels. Let the two ends differ by a multiple of 100.");
            if (row.m_weightMin < 0 || row.m_weightMin + highest * (change / PERCENT) < 0)
                faults.Add(row, $"The weight of {row.m_itemNo} falls below 0 before stage level {highest}.");
        }
        foreach (var weights in drops.m_datas)
            foreach (var level in new[] { StageSettingDataSet.StageLevelMin, highest })
            {
                items.Initialize(level, weights);
                if (items.Lottery() == Ingredient.Invalid)
                    faults.Add(weights, $"Nothing can drop with these weights at stage level {level}.");
            }
    }

    [ContentCheck]
    private static void EveryDungeonHasItsLight(BattleRenderSettingSet looks, ContentFaults faults)
    {
        if (looks.m_datas.Length != (int)DungeonID.tutorial1 + 1)
            faults.Add(looks, "There is a row for each dungeon, in their order.");
    }
}
