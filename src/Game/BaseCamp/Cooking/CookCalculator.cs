/*
 * Turns the ingredients of a pot into a dish, a rarity and a cooking time. Initialize has to
 * supply the tables before Cook is called. Cook averages the prices, lets that average choose both
 * recipe and rarity, fills the caller's Result, notes the recipe in the save and then charges the
 * storage.
 */
namespace Kelvo.Cook;

/// <summary>Decides what becomes of the ingredients in a pot.</summary>
public sealed class CookCalculator
{
    private ItemDataSet m_itemDataSet = new();
    private CookRecipeDataSet m_recipeDataSet = new();
    private CookRarityDataSet m_rarityDataSet = new();
    private CookVolumeDataSet m_volumeDataSet = new();

    public void Initialize(ItemDataSet itemDataSet, CookRecipeDataSet recipeDataSet, CookRarityDataSet rarityDataSet, CookVolumeDataSet volumeDataSet)
    {
        m_itemDataSet = itemDataSet;
        m_recipeDataSet = recipeDataSet;
        m_rarityDataSet = rarityDataSet;
        m_volumeDataSet = volumeDataSet;
    }

    /// <summary>Cooks, and takes the ingredients out of the storage: one food for each filled place of the pot.</summary>
    public void Cook(SavedCook saveCook, ItemStorage itemStorage, int volumeID, List<Ingredient> foods, Result result)
    {
        // An ingredient in two places counts twice. The list must not be empty: 0f / 0 is NaN,
        // which reaches no price, so no recipe is found and First throws.
        var average = foods.Aggregate(0f, (sum, food) => sum + m_itemDataSet.GetItem(food).price) / foods.Count;
        var volume = m_volumeDataSet.GetVolume(volumeID);
        var recipe = m_recipeDataSet.GetCookedRecipeData(average, m_itemDataSet, foods);
        var rarityID = m_rarityDataSet.GetRarityFromRankAverage(average);

        result.recipeID = recipe.no;
        result.rarityID = rarityID;
        // The fraction is dropped after adding: 1.5 + 0.75 + 1 gives 3.
        result.Time = (int)(recipe.cookTime + m_rarityDataSet.GetRarity(rarityID).cookTime + volume.cookTime);
        saveCook.lastRecipeID = recipe.no;

        foreach (var food in foods)
            itemStorage.UpdateNum(food, (short)-volume.itemNum);
    }

    public sealed class Result
    {
        public int recipeID;
        public int rarityID;
        public int Time; // in expeditions
    }
}
