namespace Kelvo.Potential;

/// <summary>The colours in which stones are shown.</summary>
public sealed class StoneColorDataSet : DataAsset
{
    public Color[] m_passiveStatusFrame = []; // by rarity class
    public Color[] m_passiveStatusMain = []; // by the places the stone fits
    public Color[] m_skillStatusFrame = []; // by look
    public Color[] m_skillStatusMain = []; // by look

    public Color[] passiveStatusFrame => m_passiveStatusFrame;
    public Color[] passiveStatusMain => m_passiveStatusMain;
    public Color[] skillStatusFrame => m_skillStatusFrame;
    public Color[] skillStatusMain => m_skillStatusMain;
}
