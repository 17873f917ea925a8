namespace Kelvo.Glimble.Condition;

/// <summary>How strong, long and likely each state is that a skill can cause.</summary>
public sealed class ConditionDataSet : DataAsset
{
    public List<ConditionData> m_datas = [];

    public ConditionData? GetData(ConditionID id)
    {
        foreach (var data in m_datas)
            if (data.m_id == id)
                return data;
        return null;
    }

    [ContentCheck]
    private static void EverySkillFindsItsStates(ConditionDataSet set, ContentFaults faults)
    {
        foreach (var id in Enum.GetValues<ConditionID>())
            if (id != ConditionID.None && set.m_datas.Count(data => data.m_id == id) != 1)
                faults.Add(set, $"{id} needs exactly one row, since skills name it.");
    }
}

public sealed class ConditionData
{
    public ConditionID m_id;
    public ConditionType m_type;

    /// <summary>What the state adds or takes, as a share; for damage over time, of the attacker's attack each second.</summary>
    public float m_Value_A;

    public float m_Value_B;

    /// <summary>Seconds.</summary>
    public float m_time;

    /// <summary>The chance to take hold; 1 is certain.</summary>
    public float m_ratio;
}
