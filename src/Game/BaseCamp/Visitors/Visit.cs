namespace Kelvo.Visit;

using Engine;
using Kelvo.Cook;
using Kelvo.GameSystem;
using Kelvo.Glimble;
using Kelvo.Save;

/// <summary>Draws the creatures that visit the camp: for a dish that is done, and as time goes by.</summary>
public static class Visit
{
    private const int TIME_VISITOR_MAX = 1;
    private const int NO_RARITY = -1;

    /// <summary>Who comes for a dish.</summary>
    public static void LotteryCook(int groupIndex, CookRecipeData recipeData, CookVolumeData volumeData, int rarityID, int rankID) =>
        LotteryCore(
            VisitCharacter.VisitType.Cooking, groupIndex, GameData.instance.visitParameter.LotteryCookVisitNum(), VisitCharacter.CookingVisitMax,
            recipeData.glimType, recipeData.glimTypeValue, volumeData, rarityID, rankID);

    /// <summary>Who comes by after so many visit intervals; never more than one at a time.</summary>
    public static void LotteryTime(int timeCount, int rankID)
    {
        var parameter = GameData.instance.visitParameter;
        var least = parameter.LotteryTimeVisitNum();
        var most = Math.Min(parameter.timeVisitNumStockMax, TIME_VISITOR_MAX);
        LotteryCore(
            VisitCharacter.VisitType.Time, 0, Math.Min(Math.Max(timeCount * least, least), most), most,
            GlimType.None, 0, null, NO_RARITY, rankID);
    }

    public static void LotteryCore(
        VisitCharacter.VisitType visitType, int groupIndex, int visitNum, int visitMax, GlimType glimType, int glimTypeValue,
        CookVolumeData? volumeData, int rarityID, int rankID)
    {
        if (visitNum <= 0)
            return;
        var (hub, save) = (GameData.instance, GameData.instance.savedata);
        List<MonsterNo> species = [.. Enumerable.Range(1, (int)MonsterNo.Max - 1).Select(number => (MonsterNo)number)];
        List<int> weights = [.. species.Select(number => CalculateWeight(number, glimType, glimTypeValue, rarityID))];
        // A dish that suits nobody would leave its pot without a guest and occupied for good: then anyone may come.
        if (weights.TrueForAll(weight => weight <= 0))
            weights = [.. species.Select(number => CalculateWeight(number, GlimType.None, 0, NO_RARITY))];

        var clearLayer = hub.stageLayerData.GetClearLayerID(save.flagWork);
        for (var i = 0; i < visitNum; i++)
        {
            var spec = new InitialSpec { monsterNo = LotteryMonsterNo(species, weights), talentLevel = rankID };
            if (spec.monsterNo == MonsterNo.Null)
                continue;
            spec.level = (ushort)(volumeData == null ? hub.visitParameter.LotteryLevelTime(clearLayer)
                : hub.visitParameter.LotteryLevelCook(volumeData.glimLevelMin, volumeData.glimLevelMax));
            spec.rareLotteryCount = volumeData == null ? hub.visitParameter.TimeRareLotteryCount : hub.visitParameter.CookRareLotteryCount;

            var visitor = ParameterCreator.CreateSaveCharacterData(spec, hub.glimbleDataManager)!;
            if (save.visitCharacter.GetDataCount(visitType, groupIndex) < visitMax)
                save.visitCharacter.Add(visitType, groupIndex, visitor);
        }
    }

    /// <summary>Null if nobody has a weight.</summary>
    public static MonsterNo LotteryMonsterNo(List<MonsterNo> list, List<int> weights) =>
        Lots.Draw(System.Runtime.InteropServices.CollectionsMarshal.AsSpan(weights)) is >= 0 and var place ? list[place] : MonsterNo.Null;

    private static int CalculateWeight(MonsterNo number, GlimType glimType, int glimTypeValue, int rarityID)
    {
        var hub = GameData.instance;
        if (hub.glimbleDataManager.GetGlimbleData(number) is not { } data)
            return 0;
        var ratio = rarityID == NO_RARITY ? 1 : hub.glimbleDataManager.GetGlimbleCookData(data.m_cookTableID).GetRatio(rarityID);
        return ratio * glimType switch
        {
            GlimType.All => data.m_cookAllWeight,
            GlimType.Color when (int)data.m_color == glimTypeValue => data.m_cookColorWeight,
            GlimType.Type when (int)data.type1 == glimTypeValue || (int)data.type2 == glimTypeValue => data.m_cookTypeWeight,
            GlimType.Legend => data.m_cookLegendWeight,
            GlimType.None => hub.savedata.glimbleMemory.GetWinFlag((int)number) ? data.visitWeight : data.visitWeightDefault,
            _ => 0,
        };
    }
}
