namespace Kelvo.Cook;

/// <summary>A dish: what has to be in the pot for it, and who comes to eat.</summary>
public sealed class CookRecipeData
{
    public const int ItemNum = 2;

    public int m_no;
    public int m_cookRank; // among dishes that fit, the highest is cooked
    public GlimType m_glimType;
    public int m_glimTypeValue; // the colour or the element
    public ItemType[] m_itemType = new ItemType[ItemNum];
    public int[] m_itemTypeValue = new int[ItemNum]; // the colour, bite or kind
    public int[] m_itemPoolNumMin = new int[ItemNum];
    public int[] m_itemPoolNumMax = new int[ItemNum];
    public float m_itemPriceAverage;
    public string m_iconPath = "";
    public string m_modelPath = "";
    public bool m_unlock;
    public float m_cookTime; // in expeditions

    public int no => m_no;
    public int cookRank => m_cookRank;
    public GlimType glimType => m_glimType;
    public int glimTypeValue => m_glimTypeValue;
    public ItemType itemType1 => m_itemType[0];
    public ItemType itemType2 => m_itemType[1];
    public int itemTypeValue1 => m_itemTypeValue[0];
    public int itemTypeValue2 => m_itemTypeValue[1];
    public int itemPoolNumMin1 => m_itemPoolNumMin[0];
    public int itemPoolNumMin2 => m_itemPoolNumMin[1];
    public int itemPoolNumMax1 => m_itemPoolNumMax[0];
    public int itemPoolNumMax2 => m_itemPoolNumMax[1];
    public float itemPriceAverage => m_itemPriceAverage;
    public string iconPath => m_iconPath;
    public string modelPath => m_modelPath;
    public float cookTime => m_cookTime;

    /// <summary>Whether the player knows the dish.</summary>
    public bool IsOpen(SavedCook saveCook) => m_unlock || saveCook.IsOpenRecipe(m_no);
}
