namespace Engine;

using System.Numerics;

/// <summary>Where something stands in a larger rectangle. Lines of text are centred on their capitals.</summary>
public enum TextAlignment { TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight }

public static class TextAlignments
{
    /// <summary>How much of the room to spare lies left of it and above it, from 0 to 1.</summary>
    public static Vector2 Share(this TextAlignment alignment) => new((int)alignment % 3 / 2f, (int)alignment / 3 / 2f);
}
