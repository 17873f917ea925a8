namespace Engine;

using System.Text;

/// <summary>Finds face, width and possible line ends for the characters of a text.</summary>
internal static class TextShaper
{
    /// <summary>Fills the array, which grows when it has to, and returns how many letters there are.</summary>
    public static int Shape(string text, Font? font, ref Letter[] letters)
    {
        if (font == null || text.Length == 0)
            return 0;
        if (letters.Length < text.Length)
            letters = new Letter[Math.Max(text.Length, letters.Length * 2)];

        var (isEastAsian, hasKana) = (false, false);
        foreach (var unit in text)
        {
            isEastAsian |= Script.IsEastAsian(unit);
            hasKana |= Script.IsKana(unit);
        }

        var hasMarks = text.IndexOf('\u200B') is >= 0 and var mark && mark < text.Length - 1;
        var count = 0;
        for (var at = 0; at < text.Length;)
        {
            Rune.DecodeFromUtf16(text.AsSpan(at), out var rune, out var length);
            letters[count++] = Measure(rune.Value, at, font, isEastAsian);
            at += length;
        }

        for (var i = 0; i < count; i++)
        {
            ref var letter = ref letters[i];
            letter.breakCost = i + 1 < count ? Script.BreakCost(i > 0 ? letters[i - 1].codepoint : 0, letter.codepoint, letters[i + 1].codepoint, hasKana, hasMarks)
                : letter.codepoint == '\n' ? Letter.MUST_BREAK : Letter.NO_BREAK;
            if (i + 1 < count)
                CloseUp(ref letter, letters[i + 1]);
        }
        return count;
    }

    private static Letter Measure(int codepoint, int index, Font font, bool isEastAsian)
    {
        var letter = new Letter { index = index, codepoint = codepoint, isSpace = Script.IsSpace(codepoint) };
        var shown = codepoint switch
        {
            0xAD => '-',
            '\t' or 0xA0 or 0x2009 or 0x202F => ' ',
            _ => codepoint,
        };
        if (codepoint != '\t' && (char.IsControl((char)codepoint) && codepoint <= char.MaxValue || codepoint is 0x200B or 0x2060 or 0xFEFF or >= 0xFE00 and <= 0xFE0F))
            return letter;

        var face = font.FindFace(shown, isEastAsian) ?? font.FindFace(0x25A1, isEastAsian) ?? font.FindFace('?', isEastAsian);
        if (face == null)
            return letter;
        if (!face.Has(shown))
            letter.codepoint = shown = face.Has(0x25A1) ? 0x25A1 : '?'; // a name may hold what no face has
        var glyph = face.Find(shown)!.Value;
        if (codepoint == 0xAD)
            return letter with { face = face, inkRight = glyph.advance };

        letter.advance = codepoint is 0x202F or 0x2009 ? glyph.advance * 0.6f : glyph.advance;
        if (glyph.bounds.width <= 0)
            return letter;
        return letter with { face = face, inkLeft = glyph.bounds.x, inkRight = glyph.bounds.xMax };
    }

    /// <summary>Two wide signs in a row, such as a full stop and a closing bracket, would leave a hole between them.</summary>
    private static void CloseUp(ref Letter letter, in Letter next)
    {
        if (letter.face == null || next.face == null || !Script.IsWideSign(letter.codepoint) || !Script.IsWideSign(next.codepoint))
            return;
        var gap = letter.advance - letter.inkRight + next.inkLeft;
        if (gap > 0.5f)
            letter.advance -= MathF.Min(0.5f, gap - 0.25f);
    }
}
