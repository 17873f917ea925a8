namespace Kelvo.Battle.Formation;

/// <summary>The shapes of a team; of those that fit, the first one counts.</summary>
public sealed class FormationDataSet : DataAsset
{
    public TeamFormation[] m_datas = [];

    /// <summary>The shape for a saved team, ready for use.</summary>
    public TeamFormation GetDataAndInitialize(IReadOnlyList<TeamMember> memberDatas, CharacterStorage characterStorage)
    {
        var dictionary = CreateRangeTypeDictionary(memberDatas, characterStorage);
        var data = GetData(dictionary, out var id);
        data.Initialize(id, dictionary);
        return data;
    }

    /// <summary>The range of each member's ordinary attack, by its slot in the team.</summary>
    public static SortedDictionary<int, SkillRangeType> CreateRangeTypeDictionary(
        IReadOnlyList<TeamMember> memberDatas, CharacterStorage characterStorage)
    {
        var dictionary = new SortedDictionary<int, SkillRangeType>();
        for (var slot = 0; slot < memberDatas.Count; slot++)
            if (!memberDatas[slot].isEmpty && characterStorage.GetData(memberDatas[slot].storageIndex) is { } creature)
                dictionary[slot] = SkillUtility.GetSkillRangeType((SkillID)creature.potential.potentialSkill[0].skillID);
        return dictionary;
    }

    public TeamFormation GetData(SortedDictionary<int, SkillRangeType> dictionary, out int id)
    {
        id = Math.Max(Array.FindIndex(m_datas, data => data.IsMatch(dictionary)), 0);
        return m_datas[id];
    }
}
