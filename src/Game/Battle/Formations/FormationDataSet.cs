namespace Kelvo.Battle.Formation;

using Engine;
using Kelvo.Glimble;

/// <summary>The shapes of a team; of those that fit, the first one counts.</summary>
public sealed class FormationDataSet : DataAsset
{
    public FormationData[] m_datas = [];

    public FormationData GetData(SortedDictionary<int, SkillRangeType> dictionary, out int id)
    {
        id = Math.Max(Array.FindIndex(m_datas, data => data.IsMatch(dictionary)), 0);
        return m_datas[id];
    }
}
