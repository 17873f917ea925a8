namespace Kelvo.Glimble;

/// <summary>How well an element does against another.</summary>
public enum TypeAboutAffinity { None, Disadvantage, Normal, Advantage }

/// <summary>Which element wins against which, and what that is worth.</summary>
public sealed class TypeAffinityData : DataAsset
{
    private const int TYPE_NUM = (int)Element.None;

    /// <summary>A row for each defending element, a column for each attacking one.</summary>
    public TypeAboutAffinity[] m_table = [];

    /// <summary>By <see cref="TypeAboutAffinity"/>: what is added to a damage factor of 1.</summary>
    public float[] m_percents = [];

    public TypeAboutAffinity GetAffinity(Element attackType, Element defenderType)
    {
        var index = (uint)((int)attackType + (int)defenderType * TYPE_NUM);
        return index < m_table.Length ? m_table[index] : TypeAboutAffinity.Normal;
    }

    /// <summary>The damage factor against a creature of one or two elements.</summary>
    public float GetPercent(Element attackType, Element defenderType1, Element defenderType2)
    {
        var percent = 1 + m_percents[(int)GetAffinity(attackType, defenderType1)];
        return defenderType1 == defenderType2 ? percent : percent + m_percents[(int)GetAffinity(attackType, defenderType2)];
    }
}
