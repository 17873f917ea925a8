namespace Kelvo.Visit;

/// <summary>Draws the creatures that visit the camp: for a dish that is done, and as time goes by.</summary>
public static class Visit
{
    /// <summary>Who may come, how many and how strong; goods at the camp bring more of them.</summary>
    public sealed record Tables(VisitParameter visits, GlimbleDataManager species, StageLayerData layers, GoodsEffectParameter goods);

    private const int TIME_VISITOR_MAX = 1;
    private const int NO_RARITY = -1;

    /// <summary>Who comes for a dish.</summary>
    public static void LotteryCook(
        int groupIndex, CookRecipeData recipeData, CookVolumeData volumeData, int rarityID, int rankID, Tables tables, SaveData save) =>
        LotteryCore(
            VisitCharacter.VisitType.Cooking, groupIndex, tables.visits.LotteryCookVisitNum(tables.goods), VisitCharacter.CookingVisitMax,
            recipeData.glimType, recipeData.glimTypeValue, volumeData, rarityID, rankID, tables, save);

    /// <summary>Who comes by after so many visit intervals; never more than one at a time.</summary>
    public static void LotteryTime(int timeCount, int rankID, Tables tables, SaveData save)
    {
        var parameter = tables.visits;
        var least = parameter.LotteryTimeVisitNum();
        var most = Math.Min(parameter.timeVisitNumStockMax, TIME_VISITOR_MAX);
        LotteryCore(
            VisitCharacter.VisitType.Time, 0, Math.Min(Math.Max(timeCount * least, least), most), most,
            GlimType.None, 0, null, NO_RARITY, rankID, tables, save);
    }

    public static void LotteryCore(
        VisitCharacter.VisitType visitType, int groupIndex, int visitNum, int visitMax, GlimType glimType, int glimTypeValue,
        CookVolumeData? volumeData, int rarityID, int rankID, Tables tables, SaveData save)
    {
        if (visitNum <= 0)
            return;
        List<MonsterNo> species = [.. Enumerable.Range(1, (int)MonsterNo.Max - 1).Select(number => (MonsterNo)number)];
        List<int> weights = [.. species.Select(number => CalculateWeight(number, glimType, glimTypeValue, rarityID, tables.species, save.glimbleMemory))];
        // A dish that suits nobody would leave its pot without a guest and occupied for good: then anyone may come.
        if (weights.TrueForAll(weight => weight <= 0))
            weights = [.. species.Select(number => CalculateWeight(number, GlimType.None, 0, NO_RARITY, tables.species, save.glimbleMemory))];

        var clearLayer = tables.layers.GetClearLayerID(save.flagWork);
        for (var i = 0; i < visitNum; i++)
        {
            var spec = new InitialSpec
            {
                monsterNo = LotteryMonsterNo(species, weights),
                talentLevel = rankID,
                multiSlotPercent = tables.goods.multiSlotPercent,
            };
            if (spec.monsterNo == MonsterNo.Null)
                continue;
            spec.level = (ushort)(volumeData == null ? tables.visits.LotteryLevelTime(clearLayer)
                : tables.visits.LotteryLevelCook(volumeData.glimLevelMin, volumeData.glimLevelMax));
            spec.rareLotteryCount = volumeData == null ? tables.visits.TimeRareLotteryCount : tables.visits.CookRareLotteryCount;

            var visitor = ParameterCreator.CreateSaveCharacterData(spec, tables.species)!;
            if (save.visitCharacter.GetDataCount(visitType, groupIndex) < visitMax)
                save.visitCharacter.Add(visitType, groupIndex, visitor);
        }
    }

    /// <summary>Null if nobody has a weight.</summary>
    public static MonsterNo LotteryMonsterNo(List<MonsterNo> list, List<int> weights) =>
        Lots.Draw(System.Runtime.InteropServices.CollectionsMarshal.AsSpan(weights)) is >= 0 and var place ? list[place] : MonsterNo.Null;

    private static int CalculateWeight(
        MonsterNo number, GlimType glimType, int glimTypeValue, int rarityID, GlimbleDataManager species, GlimbleMemory book)
    {
        if (species.GetGlimbleData(number) is not { } data)
            return 0;
        var ratio = rarityID == NO_RARITY ? 1 : species.GetGlimbleCookData(data.m_cookTableID).GetRatio(rarityID);
        return ratio * glimType switch
        {
            GlimType.All => data.m_cookAllWeight,
            GlimType.Color when (int)data.m_color == glimTypeValue => data.m_cookColorWeight,
            GlimType.Type when (int)data.type1 == glimTypeValue || (int)data.type2 == glimTypeValue => data.m_cookTypeWeight,
            GlimType.Legend => data.m_cookLegendWeight,
            GlimType.None => book.GetWinFlag((int)number) ? data.visitWeight : data.visitWeightDefault,
            _ => 0,
        };
    }
}
