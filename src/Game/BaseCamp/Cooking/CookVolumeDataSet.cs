namespace Kelvo.Cook;

/// <summary>The sizes of pot, by their number.</summary>
public sealed class CookVolumeDataSet : DataAsset
{
    public CookVolumeData[] m_datas = [];

    public CookVolumeData? GetData(int id) => id < m_datas.Length ? m_datas[id] : null;

    public CookVolumeData GetVolume(int id) => GetData(id) ?? throw new ArgumentException($"The table has no size of pot {id}.", nameof(id));

    public int GetDataCount() => m_datas.Length;
}
