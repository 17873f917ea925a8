namespace Kelvo.Intro;

public sealed class SelectGlimbleParameterSet : DataAsset
{
    public SelectGlimbleParameter[] m_datas = [];

    /// <summary>New creatures each time, in the order of the templates.</summary>
    public SaveCharacterData[] Create(GlimbleDataManager manager) => [.. m_datas.Select(data => data.Create(manager))];
}
