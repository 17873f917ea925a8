namespace Kelvo.Glimble.Condition;

using Engine;

/// <summary>What all states of one kind have in common; one row for each <see cref="Type"/>, in its order.</summary>
public sealed class ConditionTypeDataSet : DataAsset
{
    public List<ConditionTypeData> m_datas = [];

    public ConditionTypeData GetData(Type type) => m_datas[(int)type];
}

public sealed class ConditionTypeData
{
    public enum Category { Buff, Debuff, BadStatus }

    /// <summary>The group of the states that stop a creature altogether.</summary>
    public const int SPECIAL_GROUP = 9;

    /// <summary>What a slot holds that makes no creature immune.</summary>
    public const int RESIST_NONE = 0xFFFF;

    public int m_id;
    public Category m_category;
    public string m_iconPath = "";

    /// <summary>The large icon on blocked skill buttons; "none" without one.</summary>
    public string m_iconLSizePath = "none";

    public Effect.Types m_effectType = Effect.Types.Unknown;

    /// <summary>Creatures of this element are immune.</summary>
    public int m_resistType_1 = RESIST_NONE;

    public int m_resistType_2 = RESIST_NONE;

    /// <summary>States of one group shut each other out; 0 is no group.</summary>
    public int m_groupID;

    /// <summary>The state takes hold whatever its group holds, and an ailment sweeps away all others.</summary>
    public bool m_force;

    public bool IsResistFromGlimbleType(Glimble.Type type1, Glimble.Type type2) =>
        (int)type1 == m_resistType_1 || (int)type1 == m_resistType_2 || (int)type2 == m_resistType_1 || (int)type2 == m_resistType_2;
}
