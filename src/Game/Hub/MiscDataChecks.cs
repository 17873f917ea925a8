namespace Kelvo.Misc;

/// <summary>Numbers that formulas divide by, or that have to keep to each other.</summary>
internal static class MiscDataChecks
{
    private const int RARITY_CLASSES = 4;

    [ContentCheck]
    private static void FormulasGetWhatTheyNeed(MiscData misc, StageSettingDataSet stages, ContentFaults faults)
    {
        var (drop, result) = (misc.battle.drop, misc.battle.result);
        var passive = drop.passiveProperty;
        Expect(drop.enemy.stageRankThreshold > 0 && drop.propertyNum is { medianStageRankThreshold: > 0, valueA: > 0, m_valueB_d: > 0, rareDropAroundNum: >= 1 },
            misc.battle.drop, "Thresholds and divisors of the drops are above 0.");
        Expect(passive.calcMinRatios.Length == passive.calcMinRatioStagelevels.Length && IsRising([.. passive.calcMinRatioStagelevels.Reverse()]) &&
            passive is { rankIncrement: >= 1, calcMaxValueA: > 0, calcRankdValueA: > 0, calcRankdValueB: > 0 },
            passive, "Levels fall, each has its ratio, and increment and exponents are above 0.");

        var highest = stages.m_datas.Max(stage => stage.expRate);
        Expect(result.expCalclateRate_A - result.expCalclateRate_B * (highest - 1) > 0, result, $"Stages of level {highest} would take experience away. Lower B.");

        var graphic = misc.potential.stoneGraphic;
        Expect(IsRising(graphic.rankThresholds) && IsRising(graphic.rarityThresholds) && graphic.rarityThresholds.Length == RARITY_CLASSES - 1,
            graphic, $"Thresholds rise, and those of rarity make {RARITY_CLASSES} classes.");
        Expect(misc.stageCommon.dungeonColor.Length == (int)DungeonID.tutorial1 + 1, misc.stageCommon, "Each dungeon has a colour.");

        void Expect(bool isRight, object place, string message)
        {
            if (!isRight)
                faults.Add(place, message);
        }
    }

    [ContentCheck]
    private static void LimitsFitTheScreens(MiscData misc, ContentFaults faults)
    {
        if (misc.inputSettingDataSet.m_playerNameData.m_characterLimit > 16 || misc.inputSettingDataSet.m_glimbleNameData.m_characterLimit * 2 > CreatureLimits.MonsterNameLength)
            faults.Add(misc.inputSettingDataSet, "A save holds 32 characters of the player's name and 12 of a creature's; other languages get twice the limit.");
        if (misc.fsGiftTicket is { oneDayIntervalHour: < 1 or > 24 } or { max: > 99999 })
            faults.Add(misc.fsGiftTicket, "Tickets come every 1 to 24 hours and have at most five digits.");
        if (misc.characterStorage.maxCapacity > 999 || misc.potentialStorage.maxCapacity > 999)
            faults.Add(misc, "Storages are shown with three digits.");
        var places = misc.visitGlimblePosition;
        if (places.time.points.Length < Save.VisitCharacter.TimeVisitMax || places.tutorial.points.Length < Save.VisitCharacter.TutorialVisitMax ||
            places.dlc.points.Length < Save.VisitCharacter.DLCVisitMax || places.cooking.cookingGroups.Length != Save.VisitCharacter.CookingGroupMax ||
            places.cooking.cookingGroups.Any(group => group.points.Length != Save.VisitCharacter.CookingVisitMax))
            faults.Add(places, "Every guest needs a place to stand.");
    }

    private static bool IsRising(int[] numbers) => numbers.Zip(numbers.Skip(1)).All(pair => pair.First < pair.Second);
}
