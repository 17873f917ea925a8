namespace Kelvo.Potential;

/// <summary>What a property is made from. A second value of -1 means that none is given.</summary>
/// <param name="value1">The property's value.</param>
/// <param name="value2">The element or condition it is about, as a number.</param>
/// <param name="rank">The rank shown beside its name.</param>
/// <param name="isFirst">True when the property is made, false when an existing one gets new values.</param>
public readonly struct ICommandDescription(float value1, float value2, int rank, bool isFirst)
{
    public const int ValuesMax = 2;

    public readonly float[] values = [value1, value2];
    public readonly int rank = rank;
    public readonly bool isFirst = isFirst;
}
