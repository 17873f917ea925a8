namespace Kelvo.Item;

/// <summary>An ingredient's row in the item table.</summary>
public sealed class ItemData
{
    public Ingredient m_id;
    public int m_rank; // 1 uncommon, 2 rare, any other common
    public float m_price; // the dearer the ingredients of a dish on average, the better the dish
    public bool m_isRelease;
    public bool m_isConsume;
    public ItemGroup m_group = ItemGroup.None;
    public string m_iconPath = "";
    public ColorGroup m_color;
    public Hardness m_hardness;

    public Ingredient id => m_id;
    public int rank => m_rank;
    public float price => m_price;
    public bool isRelease => m_isRelease;
    public bool isConsume => m_isConsume;
    public ItemGroup group => m_group;
    public string iconPath => m_iconPath;
    public ColorGroup color => m_color;
    public Hardness hardness => m_hardness;
}
