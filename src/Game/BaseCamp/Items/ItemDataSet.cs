namespace Kelvo.Item;

/// <summary>The ingredients, one row each in the order of <see cref="Ingredient"/>.</summary>
public sealed class ItemDataSet : DataAsset
{
    private const string ICONS = "textures_common";

    public ItemData[] m_datas = [];

    /// <summary>Null for what is no item: the row of an empty slot exists, one past the last ingredient does not.</summary>
    public ItemData? GetData(Ingredient item) => (uint)item < (uint)Math.Min(m_datas.Length, (int)Ingredient.Max) ? m_datas[(int)item] : null;

    public ItemData GetItem(Ingredient item) => GetData(item) ?? throw new ArgumentException($"The table has no ingredient {(int)item}.", nameof(item));

    public IEnumerable<ItemData> GetDataListByGroupAndRank(ItemGroup group_1, ItemGroup group_2, int rank) =>
        m_datas.Where(data => (data.group == group_1 || data.group == group_2) && data.rank == rank);

    public string GetIconResourcePath(Ingredient item) => m_datas[(int)item].iconPath;

    /// <summary>The picture of an ingredient, at once.</summary>
    public Sprite? LoadIcon(Ingredient item) => resources.LoadAssetBundle<Sprite>(ICONS, GetIconResourcePath(item));

    /// <summary>The same without holding up the frame; none if there is none.</summary>
    public Flow<Sprite?> LoadIconCoroutine(Ingredient item) => resources.LoadAssetBundleAsyncCoroutine<Sprite>(ICONS, GetIconResourcePath(item));
}
