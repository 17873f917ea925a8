namespace Engine;

/// <summary>
/// Divides letters into lines: as few as possible, then of like length, and ending where the language likes it. Works in em.
/// A session has one game thread, so the working room is shared.
/// </summary>
internal static class LineBreaker
{
    /// <summary>For a line that ends inside a word, because the word is longer than a line.</summary>
    private const float TORN = 1;

    /// <summary>For a last line that is short or holds one word only.</summary>
    private const float LONELY = 0.1f;

    private sealed class Room
    {
        public Best[] best = new Best[64];
        public readonly List<int> ends = [];
    }

    private static Room room => Session.Get<Room>();

    /// <param name="width">Infinite to break only where the text itself does.</param>
    /// <param name="countsLast">Whether the last line should be as long as the others, as in centred text.</param>
    public static void Break(ReadOnlySpan<Letter> letters, float width, bool countsLast, List<Line> lines)
    {
        lines.Clear();
        var start = 0;
        for (var i = 0; i < letters.Length; i++)
            if (letters[i].breakCost == Letter.MUST_BREAK)
            {
                BreakParagraph(letters, start, i + 1, width, countsLast, lines);
                start = i + 1;
            }
        BreakParagraph(letters, start, letters.Length, width, countsLast, lines);
    }

    /// <summary>How many lines it takes at least; false when a word is longer than a line.</summary>
    public static bool TryCount(ReadOnlySpan<Letter> letters, float width, out int count)
    {
        count = 1;
        var (line, word) = (0f, 0f);
        for (var i = 0; i < letters.Length; i++)
        {
            ref readonly var letter = ref letters[i];
            var isEnd = letter.breakCost < Letter.NO_BREAK || i == letters.Length - 1;
            word += letter.advance;
            if (!isEnd)
                continue;
            var ink = word - SpaceAtEnd(letters, i) + HyphenAtEnd(letter);
            if (ink > width)
                return false;
            if (line > 0 && line + ink > width)
            {
                count++;
                line = 0;
            }
            line += word;
            word = 0;
            if (letter.breakCost == Letter.MUST_BREAK)
            {
                count++;
                line = 0;
            }
        }
        return true;
    }

    /// <summary>Width of the letters from one place to another as a line of their own.</summary>
    public static float Width(ReadOnlySpan<Letter> letters, int start, int end)
    {
        var width = 0f;
        for (var i = start; i < end; i++)
            width += letters[i].advance;
        return end > start ? width - SpaceAtEnd(letters[start..end], end - start - 1) : 0;
    }

    private static void BreakParagraph(ReadOnlySpan<Letter> letters, int start, int end, float width, bool countsLast, List<Line> lines)
    {
        if (float.IsInfinity(width) || Width(letters, start, end) <= width)
        {
            lines.Add(new(start, end));
            return;
        }

        // best[i] is the best way to set the letters before i.
        var room = LineBreaker.room;
        if (room.best.Length <= end)
            room.best = new Best[end * 2];
        var best = room.best.AsSpan(start, end - start + 1);
        best.Fill(new(int.MaxValue, float.PositiveInfinity, -1));
        best[0] = new(0, 0, -1);

        for (var from = start; from < end; from++)
        {
            var before = best[from - start];
            if (before.lines == int.MaxValue)
                continue;

            var (length, hasBreak) = (0f, false);
            for (var to = from + 1; to <= end; to++)
            {
                ref readonly var last = ref letters[to - 1];
                length += last.advance;
                var ink = length - SpaceAtEnd(letters[from..to], to - from - 1) + HyphenAtEnd(last);
                if (ink > width && to > from + 1)
                {
                    // A word that doesn't even fit on a line of its own is torn where the line is full.
                    if (!hasBreak)
                        Offer(best, to - 1 - start, before, from - start, TORN);
                    break;
                }
                if (to < end && last.breakCost == Letter.NO_BREAK)
                    continue;

                var slack = MathF.Max(0, width - ink) / width;
                var cost = to < end ? last.breakCost + slack * slack : countsLast ? slack * slack : slack > 0.85f || !hasBreak ? LONELY : 0;
                hasBreak = true;
                Offer(best, to - start, before, from - start, cost);
            }
        }

        AddLines(best, start, end, lines);
    }

    /// <summary>Follows the best way back from its end.</summary>
    private static void AddLines(ReadOnlySpan<Best> best, int start, int end, List<Line> lines)
    {
        var ends = room.ends;
        ends.Clear();
        for (var at = end - start; at > 0; at = best[at].previous)
            ends.Add(start + at);
        for (var i = ends.Count - 1; i >= 0; i--)
        {
            lines.Add(new(start, ends[i]));
            start = ends[i];
        }
    }

    private static void Offer(Span<Best> best, int at, in Best before, int previous, float cost)
    {
        ref var known = ref best[at];
        var (lines, total) = (before.lines + 1, before.cost + cost);
        if (lines < known.lines || lines == known.lines && total < known.cost)
            known = new(lines, total, previous);
    }

    private static float SpaceAtEnd(ReadOnlySpan<Letter> letters, int last)
    {
        var space = 0f;
        for (; last >= 0 && letters[last].isSpace; last--)
            space += letters[last].advance;
        return space;
    }

    /// <summary>A soft hyphen takes room only where the line ends with it.</summary>
    private static float HyphenAtEnd(in Letter letter) => letter.isSoftHyphen ? letter.inkRight : 0;

    private readonly record struct Best(int lines, float cost, int previous);
}

/// <summary>From one letter up to but without another.</summary>
internal readonly record struct Line(int start, int end);
