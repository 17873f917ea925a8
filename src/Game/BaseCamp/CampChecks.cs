namespace Kelvo.BaseCamp;

/// <summary>What the code of the camp relies on in its tables.</summary>
internal static class CampChecks
{
    private const int DISH_MAX = 30; // the save remembers known dishes in the bits of a signed number
    private const int POT_PLACES = 5;
    private const int FIRST_TREASURE = 312;
    private const int TREASURES = 10;

    [ContentCheck]
    private static void EveryIngredientHasItsRow(ItemDataSet items, ContentFaults faults)
    {
        if (items.m_datas.Length != (int)Ingredient.Max)
            faults.Add(items, $"There are {items.m_datas.Length} rows for the {(int)Ingredient.Max} ingredients, the empty one included. Add or remove rows.");
        foreach (var (index, row) in items.m_datas.Index())
            if ((int)row.id != index)
                faults.Add(row, $"The row of {row.id} stands in the place of {(Ingredient)index}. Rows follow the order of the ingredients.");
    }

    [ContentCheck]
    private static void EveryPotBecomesADish(CookRecipeDataSet recipes, CookRarityDataSet rarities, CookVolumeDataSet volumes, ContentFaults faults)
    {
        foreach (var (index, row) in recipes.m_datas.Index())
            if (row.no != index || index > DISH_MAX)
                faults.Add(row, $"Dish {row.no} stands in row {index}. Rows follow the numbers, and those end at {DISH_MAX}.");
        if (!recipes.m_datas.Any(row => row is { itemPriceAverage: <= 0, itemType1: ItemType.All, itemType2: ItemType.All } &&
            Math.Max(row.itemPoolNumMin1, row.itemPoolNumMin2) <= 1 && Math.Min(row.itemPoolNumMax1, row.itemPoolNumMax2) >= POT_PLACES))
            faults.Add(recipes, "Nothing takes what fits no dish. Add one without any conditions.");

        foreach (var (index, row) in rarities.m_datas.Index())
            if (row.no != index)
                faults.Add(row, $"Rarity {row.no} stands in row {index}. Rows follow the numbers.");
        if (rarities.m_datas.All(row => row.itemPriceAverage > 0))
            faults.Add(rarities, "The cheapest dish has no rarity. Let one begin at price 0.");

        var shortest = recipes.m_datas.Min(row => row.cookTime) + rarities.m_datas.Min(row => row.cookTime) + volumes.m_datas.Min(row => row.cookTime);
        if (shortest < 1)
            faults.Add(recipes, $"A dish can be done after {shortest} expeditions and would never be served. Together the times have to reach 1.");
    }

    [ContentCheck]
    private static void EveryDishCanBeSeen(CookRecipeDataSet recipes, CookRarityDataSet rarities, CookVolumeDataSet volumes, ContentFaults faults)
    {
        foreach (var row in recipes.m_datas)
        {
            faults.NeedAsset<Sprite>(row, "textures_cookrecipe", row.iconPath);
            faults.NeedAsset<Template>(row, "fbx_basecamp", row.modelPath);
        }
        foreach (var row in rarities.m_datas.Skip(1))
            faults.NeedAsset<Template>(row, "prefabs_basecamp", row.modelPath);
        foreach (var row in volumes.m_datas)
            foreach (var ending in BaseCampCookingPot.modelEndings)
                faults.NeedAsset<Template>(row, "fbx_basecamp", $"{row.modelPath}_{ending}");
    }

    [ContentCheck]
    private static void GroupsCanStand(GroupDataSet groups, PersonalityDataSet natures, ContentFaults faults)
    {
        if (groups.m_datas.Length != Enum.GetValues<GroupActionType>().Length)
            faults.Add(groups, $"There are {groups.m_datas.Length} rows for {Enum.GetValues<GroupActionType>().Length} group actions. Their order is that of the enum.");
        foreach (var row in groups.m_datas)
        {
            if (row.GroupTypes.SkipWhile(static type => type != GroupType.Invalid).Any(static type => type != GroupType.Invalid))
                faults.Add(row, "An unused place comes before a used one: its creature would vanish. Put the used places first.");
            if (!row.IsLayers[0] && row.IsLayers.Contains(true))
                faults.Add(row, "Somebody stands on others, but the first one carries nobody, so that they would stand inside each other. Mark the first place, too.");
        }
        if (natures.m_datas.Length != (int)Seikaku.Max || natures.m_datas.Index().Any(static one => (int)one.Item.Seikaku != one.Index))
            faults.Add(natures, "There has to be a row for each nature, in their order.");
    }

    [ContentCheck]
    private static void GuestsComeInTime(VisitParameter visits, ContentFaults faults)
    {
        if (visits.HourInterval < 1)
            faults.Add(visits, "Visitors come every 0 hours. Make m_HourInterval at least 1.");
        if (visits.m_CookGlimNumMin < 1 || visits.m_CookGlimNumMax > Save.VisitCharacter.CookingVisitMax || visits.m_CookGlimNumWeights.Sum() < 1)
            faults.Add(visits, $"A dish draws from 1 to {Save.VisitCharacter.CookingVisitMax} guests, with a weight for each number. Correct m_CookGlimNum...");
        if (visits.m_levelRange.Length == 0 || visits.m_levelRange.Any(range => range.min > range.max))
            faults.Add(visits, "Each range of levels goes from a lower to a higher one.");
    }

    [ContentCheck]
    private static void GoodsCanBeHad(
        GoodsDataSet goods, GoodsShopDataSet shop, GoodsTreasureDataSet treasures, GoodsGameFirstDataSet first, ContentFaults faults)
    {
        foreach (var same in goods.datas.GroupBy(row => row.id).Where(same => same.Count() > 1 || same.Key < 0))
            faults.Add(same.Last(), $"Goods {same.Key} are there twice or have no number. Give them one of their own.");
        foreach (var row in goods.datas)
        {
            faults.NeedAsset<Template>(row, "fbx_goods", row.modelPath);
            faults.NeedAsset<Sprite>(row, "textures_goods", row.iconPath);
            if (row.effectValues.Length < (row.effectID is EffectID.ItemDropNumUp or EffectID.ExpUpLv ? 2 : row.effectID == EffectID.None ? 0 : 1))
                faults.Add(row, $"The bonus {row.effectID} of goods {row.id} lacks a value.");
        }
        foreach (var row in treasures.datas)
            faults.NeedAsset<Template>(row, "fbx_treasure", row.modelPath);

        foreach (var (row, id) in shop.datas.Select(row => ((object)row, row.goodsID)).Concat(treasures.datas.Select(row => ((object)row, row.goodsID)))
            .Concat(first.datas.Select(row => ((object)row, row.goodsID))))
            if (goods.GetData(id) == null)
                faults.Add(row, $"There are no goods {id}. Correct the number or add them to the goods table.");

        for (var number = 1; number <= TREASURES; number++)
            if (treasures.datas.Count(row => row.dungeonClearNum == number && row.storyID_A != 0) != 1)
                faults.Add(treasures, $"There is no treasure, or more than one, for {number} cleared dungeons. Each clear brings one, with its story.");
        foreach (var row in shop.datas)
            if (row.goodsID is >= FIRST_TREASURE and < FIRST_TREASURE + TREASURES or DLC.DLCManager.SpecialGoodsID or DLC.DLCManager.FriendlyShopSpecialGoodsID)
                faults.Add(row, $"The shop sells goods {row.goodsID}, which are a present. A bought treasure would never be found.");
    }
}
