namespace Kelvo.Glimble.Condition;

/// <summary>What all states of one kind have in common; one row for each <see cref="ConditionType"/>, in its order.</summary>
public sealed class ConditionTypeDataSet : DataAsset
{
    public List<ConditionTypeData> m_datas = [];

    public ConditionTypeData GetData(ConditionType type) => m_datas[(int)type];

    /// <summary>The small icons, by <see cref="ConditionType"/>.</summary>
    public List<Sprite?> LoadIconSprites() => [.. m_datas.Select(data => LoadSprite(data.m_iconPath))];

    /// <summary>The large icons of those types that have one.</summary>
    public Dictionary<ConditionType, Sprite?> LoadIconLSizeSprites()
    {
        var sprites = new Dictionary<ConditionType, Sprite?>();
        for (var type = 0; type < m_datas.Count; type++)
            if (m_datas[type].m_iconLSizePath != ConditionTypeData.NO_ICON)
                sprites.Add((ConditionType)type, LoadSprite(m_datas[type].m_iconLSizePath));
        return sprites;
    }

    [ContentCheck]
    private static void RowsStandInTheOrderOfTheTypes(ConditionTypeDataSet set, ContentFaults faults)
    {
        if (set.m_datas.Count != (int)ConditionType.Max)
            faults.Add(set, $"There are {set.m_datas.Count} rows for {(int)ConditionType.Max} types of states, None included.");
        for (var row = 0; row < set.m_datas.Count; row++)
            if (set.m_datas[row].m_id != row)
                faults.Add(set.m_datas[row], $"Type {set.m_datas[row].m_id} stands in row {row}. Rows are found by their place.");
        foreach (var data in set.m_datas)
            if ((ConditionType)data.m_id is ConditionType.Sleep or ConditionType.Freeze && data.m_groupID != ConditionTypeData.SPECIAL_GROUP)
                faults.Add(data, $"{(ConditionType)data.m_id} has to be in group {ConditionTypeData.SPECIAL_GROUP}: bodies only lie still for states of that group.");
    }

    private static Sprite? LoadSprite(string name) => resources.LoadAssetBundle<Sprite>("textures_common", name);
}

public sealed class ConditionTypeData
{
    public enum Category { Buff, Debuff, BadStatus }

    /// <summary>The group of the states that stop a creature altogether.</summary>
    public const int SPECIAL_GROUP = 9;

    public const string NO_ICON = "none";

    /// <summary>What a slot holds that makes no creature immune.</summary>
    public const int RESIST_NONE = 0xFFFF;

    public int m_id;
    public Category m_category;
    public string m_iconPath = "";

    /// <summary>The large icon on blocked skill buttons.</summary>
    public string m_iconLSizePath = NO_ICON;

    public Effect.Types m_effectType = Effect.Types.Unknown;

    /// <summary>Creatures of this element are immune.</summary>
    public int m_resistType_1 = RESIST_NONE;

    public int m_resistType_2 = RESIST_NONE;

    /// <summary>States of one group shut each other out; 0 is no group.</summary>
    public int m_groupID;

    /// <summary>The state takes hold whatever its group holds, and an ailment sweeps away all others.</summary>
    public bool m_force;

    public bool IsResistFromGlimbleType(Element type1, Element type2) =>
        (int)type1 == m_resistType_1 || (int)type1 == m_resistType_2 || (int)type2 == m_resistType_1 || (int)type2 == m_resistType_2;
}
