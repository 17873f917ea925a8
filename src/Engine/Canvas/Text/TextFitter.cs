namespace Engine;

using System.Numerics;

/// <summary>Finds the size in which a text fits into its rectangle.</summary>
internal static class TextFitter
{
    /// <summary>A text may shrink this far before it takes a second line.</summary>
    private const float SINGLE_LINE_SHARE = 0.9f;
    private const float STEP = 0.5f;

    /// <summary>And this much further, if that saves it from ending a line inside a word.</summary>
    private const float GOOD_BREAKS_SHARE = 0.93f;
    private const float BAD_BREAK = 0.3f;

    /// <summary>Working room.</summary>
    private sealed class Lines : List<Line>;

    /// <param name="isWrapping">Whether more lines may be used; tells afterwards whether they should.</param>
    public static float Fit(ReadOnlySpan<Letter> letters, Vector2 room, float largest, float smallest, float lineHeight, ref bool isWrapping)
    {
        if (letters.Length == 0)
            return largest;
        var unbroken = MathF.Min(largest, Unbroken(letters, room, lineHeight));
        if (isWrapping && unbroken < largest * SINGLE_LINE_SHARE)
        {
            for (var size = largest; size > MathF.Max(unbroken, smallest); size -= STEP)
                if (LineBreaker.TryCount(letters, room.X / size, out var count) && Height(count, lineHeight) * size <= room.Y)
                    return WithGoodBreaks(letters, room.X, size, MathF.Max(smallest, size * GOOD_BREAKS_SHARE));
        }
        isWrapping = false;
        // Whole steps keep the number of sizes small in which letters have to be drawn.
        var stepped = unbroken < largest && unbroken > 8 ? MathF.Floor(unbroken / STEP) * STEP : unbroken;
        return MathF.Max(stepped, MathF.Max(smallest, 0.01f));
    }

    /// <summary>Whether a text rather shrinks than takes more lines than it has by itself.</summary>
    public static bool StaysUnbroken(ReadOnlySpan<Letter> letters, float width, float largest) =>
        Unbroken(letters, new(width, float.PositiveInfinity), 1) >= largest * SINGLE_LINE_SHARE;

    private static float WithGoodBreaks(ReadOnlySpan<Letter> letters, float width, float largest, float smallest)
    {
        var lines = Session.Get<Lines>();
        for (var size = largest; size >= smallest; size -= STEP)
        {
            LineBreaker.Break(letters, width / size, countsLast: true, lines);
            var isGood = true;
            for (var i = 0; i < lines.Count - 1; i++)
                isGood &= letters[lines[i].end - 1].breakCost < BAD_BREAK;
            if (isGood)
                return size;
        }
        return largest;
    }

    /// <summary>The size at which the text fits with the lines that it has by itself.</summary>
    private static float Unbroken(ReadOnlySpan<Letter> letters, Vector2 room, float lineHeight)
    {
        var (widest, lines, start) = (0.01f, 1, 0);
        for (var i = 0; i <= letters.Length; i++)
        {
            if (i < letters.Length && letters[i].breakCost != Letter.MUST_BREAK)
                continue;
            widest = MathF.Max(widest, LineBreaker.Width(letters, start, i));
            start = i + 1;
            if (i < letters.Length)
                lines++;
        }
        return MathF.Min(room.X / widest, room.Y / Height(lines, lineHeight));
    }

    /// <summary>In em. Above the first line and below the last one the distance between lines isn't needed.</summary>
    private static float Height(int lines, float lineHeight) => (lines - 1) * lineHeight + 1;
}
