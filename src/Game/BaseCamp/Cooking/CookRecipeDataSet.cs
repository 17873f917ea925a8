/*
 * Holds the dishes and finds the one that a set of ingredients becomes. A dish fits if the average
 * price reaches its own and both its ingredient conditions pass IsMatchItem. The two conditions
 * are counted separately, so one ingredient can serve both. Among dishes of equal rank the earlier
 * row wins.
 */
namespace Kelvo.Cook;

public sealed class CookRecipeDataSet : DataAsset
{
    public CookRecipeData[] m_datas = [];

    public CookRecipeData? GetData(int id) => id < m_datas.Length ? m_datas[id] : null;

    public CookRecipeData GetRecipe(int id) => GetData(id) ?? throw new ArgumentException($"The table has no dish {id}.", nameof(id));

    public int GetDataCount() => m_datas.Length;

    /// <summary>The one that draws friends of an element.</summary>
    public CookRecipeData? FindDish(Element element) => Array.Find(m_datas, dish => dish.glimType == GlimType.Type && dish.glimTypeValue == (int)element);

    /// <summary>The highest-ranked dish that these ingredients, one for each filled place, can become.</summary>
    public CookRecipeData GetCookedRecipeData(float average, ItemDataSet itemDataSet, List<Ingredient> foods) =>
        m_datas.Where(data => average >= data.itemPriceAverage &&
                IsMatchItem(itemDataSet, data.itemType1, data.itemTypeValue1, data.itemPoolNumMin1, data.itemPoolNumMax1, foods) &&
                IsMatchItem(itemDataSet, data.itemType2, data.itemTypeValue2, data.itemPoolNumMin2, data.itemPoolNumMax2, foods))
            .OrderByDescending(data => data.cookRank)
            .First(); // content has a dish that anything becomes

    public bool IsMatchItem(ItemDataSet itemDataSet, ItemType itemType, int itemTypeValue, int itemPoolNumMin, int itemPoolNumMax, List<Ingredient> foods)
    {
        // One legendary ingredient is enough; the minimum and maximum are not looked at.
        if (itemType == ItemType.Legend)
            return foods.Contains(Ingredient.Legend);

        // itemType decides what itemTypeValue is compared with. An ingredient without data gives
        // null, which equals no value.
        var matching = foods.Count(food => itemType switch
        {
            ItemType.All => true,
            ItemType.Color => (int?)itemDataSet.GetData(food)?.color == itemTypeValue,
            ItemType.Hardness => (int?)itemDataSet.GetData(food)?.hardness == itemTypeValue,
            ItemType.Category => (int?)itemDataSet.GetData(food)?.group == itemTypeValue,
            _ => false,
        });
        // Both bounds are included: with 2 to 3, four matching places fail. An undefined type
        // counts 0, which a minimum of 0 would let through without the IsDefined test.
        return Enum.IsDefined(itemType) && matching >= itemPoolNumMin && matching <= itemPoolNumMax;
    }
}
