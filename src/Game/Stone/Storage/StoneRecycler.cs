namespace Kelvo.CustomMonster;

using CalcType = Kelvo.Recycle.RecycleParameter.CalcType;

/// <summary>Turns stones of the storage into ingredients. Storing the game is for the caller to ask for.</summary>
public static class StoneRecycler
{
    /// <summary>What they give is drawn later, but it may be more of an ingredient than the player can keep.</summary>
    public static bool MayOverflow(IEnumerable<int> stones, GameData game)
    {
        var most = stones.Sum(stone => (int)MathF.Ceiling((CountFor(stone, game) ?? 0) * game.goodsEffectParameter.recycleNumPercent));
        return Array.Exists(game.recycleParameter.recycleData, data => data.weight > 0 && !game.savedata.itemStorage.HasRoom(data.item, most));
    }

    /// <summary>What all the stones gave, as far as the player could keep it, in the order of the items.</summary>
    public static SortedDictionary<Ingredient, int> Recycle(IEnumerable<int> stones, GameData game)
    {
        var (storage, items) = (game.savedata.potentialStorage, game.savedata.itemStorage);
        var calculator = new RecycleCalculator(game.recycleParameter, game.goodsEffectParameter.recycleNumPercent);
        var total = new SortedDictionary<Ingredient, int>();
        foreach (var stone in stones)
        {
            if (CountFor(stone, game) is not { } number)
                continue;
            foreach (var (item, count) in calculator.CalculateMaterial(number))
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

    /// <summary>How many ingredients a stone is worth before the goods have their say; none if it can't be read.</summary>
    private static int? CountFor(int stone, GameData game) =>
        CreatePotentialExecutor.CreatePotentialCommandsExecutor(game.savedata.potentialStorage.GetData(stone)).header is { } header
            ? game.recycleParameter.GetCalcCount(KindOf(header, game.potentialDataManager), header.stageRank) : null;

    private static CalcType KindOf(CommandHeader header, PotentialDataManager tables) => header.potentialType == PotentialType.SkillLink
        ? CalcType.SkillStone
        : CalcType.PassiveNormal + tables.GetStoneRarity(header.rarity);
}
