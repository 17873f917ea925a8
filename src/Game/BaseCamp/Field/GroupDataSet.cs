namespace Kelvo.BaseCamp.Data;

/// <summary>A row for each <see cref="GroupActionType"/>.</summary>
public sealed class GroupDataSet : DataAsset
{
    public GroupData[] m_datas = [];

    public GroupData GetDataToGroupActionType(GroupActionType type) => m_datas[(int)type];

    public GroupActionType GetGroupActionType(GroupData data) =>
        Array.IndexOf(m_datas, data) is >= 0 and var row ? (GroupActionType)row : GroupActionType.boketto;

    /// <summary>What those who are there can do. How many there are of a type doesn't matter, only that there is one.</summary>
    public List<GroupData> GetDataListToGroupType(IReadOnlyList<GroupType> types) =>
        [.. m_datas.Where(data => GetGroupMemberCount(data) is >= 1 and var count && count <= types.Count &&
            data.GroupTypes.All(type => type == GroupType.Invalid || types.Contains(type)))];

    public static int GetGroupMemberCount(GroupData data) => data.GroupTypes.Count(static type => type != GroupType.Invalid);
}
