namespace Kelvo.Story;

/// <summary>The sounds that pages of the story ask for by number.</summary>
public sealed class StorySoundEventDataSet : DataAsset
{
    public StorySoundEventData[] m_datas = [];

    public StorySoundEventData? GetData(int id) => (uint)id < (uint)m_datas.Length ? m_datas[id] : null;
}

public sealed class StorySoundEventData
{
    public EventID m_soundEventID;

    public EventID soundEventID => m_soundEventID;
}
