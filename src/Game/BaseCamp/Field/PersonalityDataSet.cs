namespace Kelvo.BaseCamp.Data;

public sealed class PersonalityData
{
    public Seikaku m_seikaku;
    public GroupType m_groupType;

    public Seikaku Seikaku => m_seikaku;
    public GroupType GroupType => m_groupType;
}

/// <summary>A row for each nature.</summary>
public sealed class PersonalityDataSet : DataAsset
{
    public PersonalityData[] m_datas = [];

    public GroupType GetGroupType(Seikaku seikaku) => m_datas[(int)seikaku].GroupType;
    public bool IsMatch(IEnumerable<GroupType> types, Seikaku seikaku) => types.Contains(GetGroupType(seikaku));
}
