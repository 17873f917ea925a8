namespace Kelvo.Cook;

/// <summary>A size of pot.</summary>
public sealed class CookVolumeData
{
    public short m_itemNum; // units of the ingredient that every filled place takes
    public int m_glimLevelMin;
    public int m_glimLevelMax;
    public string m_uiPath = "";
    public string m_modelPath = "";
    public float m_cookTime; // in expeditions
    public DataPath m_titleFile;
    public Label m_title;

    public short itemNum => m_itemNum;
    public int glimLevelMin => m_glimLevelMin;
    public int glimLevelMax => m_glimLevelMax;
    public string uiPath => m_uiPath;
    public string modelPath => m_modelPath;
    public float cookTime => m_cookTime;

    /// <summary>None for the smallest pot.</summary>
    public Words? title => m_titleFile == 0 ? null : new(m_titleFile, m_title);
}
