/*
 * Holds the rarities and picks the one with the highest price threshold that an average reaches,
 * or the last row if it reaches none.
 */
namespace Kelvo.Cook;

public sealed class CookRarityDataSet : DataAsset
{
    /// <summary>
    /// Each row's no must equal its position, because GetRarity takes it as an index.
    /// </summary>
    public CookRarityData[] m_datas = [];

    public CookRarityData? GetData(int id) => id < m_datas.Length ? m_datas[id] : null;

    public CookRarityData GetRarity(int id) => GetData(id) ?? throw new ArgumentException($"The table has no rarity of dishes {id}.", nameof(id));

    /// <summary>The best rarity that the average price of the ingredients reaches.</summary>
    public int GetRarityFromRankAverage(float average) =>
        (m_datas.OrderByDescending(data => data.itemPriceAverage).FirstOrDefault(data => average >= data.itemPriceAverage) ?? m_datas[^1]).no;
}
