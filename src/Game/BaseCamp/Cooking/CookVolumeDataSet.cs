namespace Kelvo.Cook;

/// <summary>The sizes of pot, by their number.</summary>
public sealed class CookVolumeDataSet : DataAsset
{
    public CookVolumeData[] m_datas = [];

    public CookVolumeData? GetData(int id) => id < m_datas.Length ? m_datas[id] : null;

    public CookVolumeData GetVolume(int id) => GetData(id) ?? throw new ArgumentException($"The table has no size of pot {id}.", nameof(id));

    public int GetDataCount() => m_datas.Length;
}

public static class OpenVolumes
{
    /// <summary>The smallest volume that is not open yet, or the largest if all are.</summary>
    public static int GetNextOpenVolumeDataIndex(this SavedCook cook, CookVolumeDataSet cookVolumeDataSet)
    {
        var count = cookVolumeDataSet.GetDataCount();
        for (var i = 0; i < count; i++)
            if (!cook.IsOpenVolume(i))
                return i;
        return count - 1;
    }

    /// <summary>Opens that one.</summary>
    public static void OpenVolume(this SavedCook cook, CookVolumeDataSet cookVolumeDataSet) =>
        cook.OpenVolume(cook.GetNextOpenVolumeDataIndex(cookVolumeDataSet));
}
