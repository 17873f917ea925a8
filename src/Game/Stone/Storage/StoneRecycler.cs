namespace Kelvo.CustomMonster;

using CalcType = Kelvo.Recycle.RecycleParameter.CalcType;

/// <summary>Turns stones of the storage into ingredients. Storing the game is for the caller to ask for.</summary>
public static class StoneRecycler
{
    /// <summary>What all the stones gave, as far as the player could keep it, in the order of the items.</summary>
    public static SortedDictionary<Ingredient, int> Recycle(IEnumerable<int> stones, GameData game)
    {
        var (storage, items) = (game.savedata.potentialStorage, game.savedata.itemStorage);
        var calculator = new RecycleCalculator(game.recycleParameter, game.goodsEffectParameter.recycleNumPercent);
        var total = new SortedDictionary<Ingredient, int>();
        foreach (var stone in stones)
        {
            if (CreatePotentialExecutor.CreatePotentialCommandsExecutor(storage.GetData(stone)).header is not { } header)
                continue;
            foreach (var (item, count) in calculator.CalculateMaterial(game.recycleParameter.GetCalcCount(KindOf(header, game.potentialDataManager), header.stageRank)))
            {
                var before = items.GetNum(item);
                items.UpdateNum(item, (short)count);
                total[item] = total.GetValueOrDefault(item) + items.GetNum(item) - before;
            }
            storage.RemoveData(stone);
            game.achievementSaveAccessor.Increment(AwardID.Recycle);
        }
        return total;
    }

    private static CalcType KindOf(CommandHeader header, PotentialDataManager tables) => header.potentialType == PotentialType.SkillLink
        ? CalcType.SkillStone
        : CalcType.PassiveNormal + tables.GetStoneRarity(header.rarity);
}
