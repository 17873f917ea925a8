namespace Kelvo.Glimble;

/// <summary>How well the rarity of a dish suits a species, by the species' cook table.</summary>
public sealed class GlimbleCookDataSet : DataAsset
{
    public GlimbleCookData[] m_datas = [];
}

public sealed class GlimbleCookData
{
    public int m_rare1_ratio;
    public int m_rare2_ratio;
    public int m_rare3_ratio;
    public int m_rare4_ratio;

    /// <param name="rare">The rarity of the dish, 0 to 3.</param>
    public int GetRatio(int rare)
    {
        switch (rare)
        {
            case 0: return m_rare1_ratio;
            case 1: return m_rare2_ratio;
            case 2: return m_rare3_ratio;
            case 3: return m_rare4_ratio;
            default:
                Log.Info($"There is no dish of rarity {rare}; taken as a plain one.");
                return m_rare1_ratio;
        }
    }
}
