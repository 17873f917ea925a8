namespace Kelvo.Potential.Command;

using Engine;

public static class Util
{
    /// <summary>The elements that a property can be drawn for: all but Soot, which no creature carries.</summary>
    public static readonly Glimble.Type[] GlimbleTypeLotteryTable =
        [.. Enum.GetValues<Glimble.Type>().Where(type => type is not (Glimble.Type.Soot or Glimble.Type.None))];

    public static Glimble.Type LotteryGlimbleType() =>
        GlimbleTypeLotteryTable[Rng.Range(0, GlimbleTypeLotteryTable.Length)];
}
