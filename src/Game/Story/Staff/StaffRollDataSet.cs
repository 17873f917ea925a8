namespace Kelvo.StaffRoll;

/// <summary>The credits, in the order in which they pass.</summary>
public sealed class StaffRollDataSet : DataAsset
{
    public StaffRollData[] m_datas = [];

    public IReadOnlyList<StaffRollData> datas => m_datas;
}

public sealed class StaffRollData
{
    public Type m_type;
    public string m_colorString = "";
    public int m_height; // in units of the canvas
    public string m_text_English = "";
    public int m_logo_ID;

    public Type type => m_type;
    public int heihght => m_height;
    public string text_English => m_text_English;
    public int logo_ID => m_logo_ID;

    /// <summary>White if nothing else is told.</summary>
    public Color color => Color.TryParse(m_colorString, out var parsed) ? parsed : Color.white;
}

/// <summary>What a row of the credits shows; small names have a largest size.</summary>
public enum Type { Title, Logo, Staff, Staff_S }
