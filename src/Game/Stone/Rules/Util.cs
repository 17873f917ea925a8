namespace Kelvo.Potential.Command;

public static class Util
{
    /// <summary>The elements that a property can be drawn for: all but Soot, which no creature carries.</summary>
    public static readonly Element[] GlimbleTypeLotteryTable =
        [.. Enum.GetValues<Element>().Where(type => type is not (Element.Soot or Element.None))];

    public static Element LotteryGlimbleType() =>
        GlimbleTypeLotteryTable[Rng.Range(0, GlimbleTypeLotteryTable.Length)];
}
