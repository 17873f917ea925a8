namespace Kelvo.Tutorial;

/// <summary>The guides, in the order of <see cref="HowToType"/>.</summary>
public sealed class TutorialDataSet : DataAsset
{
    public TutorialData[] m_datas = [];

    public TutorialData? GetData(int id) => (uint)id < m_datas.Length ? m_datas[id] : null;
}

public sealed class TutorialData
{
    public int m_pageNum = 1;
    public Flag m_viewFlagNo; // set once it has been shown

    public int pageNum => m_pageNum;
    public Flag viewFlagNo => m_viewFlagNo;
}
