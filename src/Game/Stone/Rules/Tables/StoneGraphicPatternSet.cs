/*
 * Translates a property type into a look by taking the first row that matches, so of two rows for
 * one type the later has no effect; a type without a row gets Attack.
 */
namespace Kelvo.Potential;

/// <summary>Which look a board stone gets from its main property.</summary>
public sealed class StoneGraphicPatternSet : DataAsset
{
    public StoneGraphicPattern[] m_datas = [];

    public StoneGraphicType FindMathType(PropertyType propertyType) =>
        Array.Find(m_datas, data => data.Match(propertyType))?.stoneGraphicType ?? StoneGraphicType.Attack;
}

public sealed class StoneGraphicPattern
{
    public StoneGraphicType m_stoneGraphicType;
    public PropertyType m_targetType;

    public StoneGraphicType stoneGraphicType => m_stoneGraphicType;

    public bool Match(PropertyType propertyType) => m_targetType == propertyType;
}
