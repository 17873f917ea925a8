namespace Kelvo.Cook;

/// <summary>How well a dish turns out.</summary>
public sealed class CookRarityData
{
    public int m_no;
    public float m_itemPriceAverage; // from this average price of the ingredients on
    public string m_modelPath = "";
    public float m_cookTime; // in expeditions
    public DataPath m_titleFile;
    public Label m_title;

    public int no => m_no;
    public float itemPriceAverage => m_itemPriceAverage;
    public string modelPath => m_modelPath;
    public float cookTime => m_cookTime;

    /// <summary>None for a plain dish.</summary>
    public Words? title => m_titleFile == 0 ? null : new(m_titleFile, m_title);
}
