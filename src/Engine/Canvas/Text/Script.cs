namespace Engine;

/// <summary>What line breaking has to know about single characters.</summary>
internal static class Script
{
    private const string NEVER_FIRST =
        "、。，．・：；！？」』）］｝〉》】〕〗…‥ーっゃゅょぁぃぅぇぉゎッャュョァィゥェォヮヵヶ々〻〜～％℃ゝゞヽヾ,.!?:;)]}»”’%";

    private const string NEVER_LAST = "「『（［｛〈《【〔〖“‘«([{第＄￥＃";

    /// <summary>Signs of Latin and of East Asian writing, which take half an em there and a whole one here.</summary>
    private const string SHARED = "“”‘’…—·";

    /// <summary>Signs that French sets apart from the word before them; they stay with it all the same.</summary>
    private const string SET_APART = "!?:;»%";

    /// <summary>The one that stays with the word after it.</summary>
    private const char OPENS_APART = '«';

    /// <summary>Japanese: stand behind the word to which they belong.</summary>
    private const string PARTICLES = "はがをにのでともへて";

    /// <summary>Chinese: end the word or the sentence before them.</summary>
    private const string ENDINGS = "吗嗎呢吧了的们們过過着著啊呀";

    private const string PAUSES = "、。，！？；：…,.!?;:";

    public static bool IsSpace(int c) => c is ' ' or '\t' or '\n' or '\r' or 0x3000 or 0x2009 or 0x200B;
    public static bool IsHiragana(int c) => c is >= 0x3041 and <= 0x309F;
    public static bool IsKatakana(int c) => c is >= 0x30A1 and <= 0x30FF;
    public static bool IsKana(int c) => IsHiragana(c) || IsKatakana(c);
    public static bool IsHan(int c) => c is >= 0x3400 and <= 0x9FFF or >= 0xF900 and <= 0xFAFF or >= 0x20000 and <= 0x3FFFF or 0x3005 or 0x3007;
    public static bool IsHangul(int c) => c is >= 0xAC00 and <= 0xD7A3 or >= 0x1100 and <= 0x11FF or >= 0x3130 and <= 0x318F;

    /// <summary>Punctuation and letters that fill a whole em.</summary>
    public static bool IsWideSign(int c) => c is >= 0x3001 and <= 0x303F or >= 0xFF01 and <= 0xFF60;

    /// <summary>Written without spaces, so that a line can end almost anywhere.</summary>
    public static bool IsUnspaced(int c) => IsHan(c) || IsKana(c) || IsWideSign(c);

    public static bool IsEastAsian(int c) => IsUnspaced(c) || IsHangul(c);
    public static bool IsShared(int c) => c <= char.MaxValue && SHARED.Contains((char)c);
    public static bool NeverFirst(int c) => c <= char.MaxValue && NEVER_FIRST.Contains((char)c);
    public static bool NeverLast(int c) => c <= char.MaxValue && NEVER_LAST.Contains((char)c);

    /// <summary>What a line break between two characters costs; see <see cref="Letter.breakCost"/>.</summary>
    /// <param name="earlier">The character in front of these two, 0 if there is none.</param>
    /// <param name="hasKana">Whether the text is Japanese, where kana show the borders of words.</param>
    /// <param name="hasMarks">Whether the text itself shows where its words end, by spaces without width.</param>
    public static float BreakCost(int earlier, int before, int after, bool hasKana, bool hasMarks)
    {
        if (before == '\n')
            return Letter.MUST_BREAK;
        if (before is 0xA0 or 0x202F or 0x2060 || after is 0xA0 or 0x202F or 0x2060 || IsSpace(after))
            return Letter.NO_BREAK;
        if (IsSpace(before))
            return earlier == OPENS_APART || after <= char.MaxValue && SET_APART.Contains((char)after) ? Letter.NO_BREAK : 0;
        if (before == 0xAD)
            return 0.15f;
        if (before is '-' or 0x2013 or 0x2014 && !IsUnspaced(after))
            return after is >= '0' and <= '9' ? Letter.NO_BREAK : 0.05f;
        if (!IsUnspaced(before) && !IsUnspaced(after) || NeverFirst(after) || NeverLast(before))
            return Letter.NO_BREAK;
        if (before is >= '0' and <= '9' && IsHan(after))
            return Letter.NO_BREAK; // a number stays with what it counts
        if (before <= char.MaxValue && PAUSES.Contains((char)before) || NeverLast(after))
            return 0;
        if (hasMarks)
            return 0.6f;
        if (!hasKana && after <= char.MaxValue && ENDINGS.Contains((char)after))
            return 0.4f;
        return hasKana ? JapaneseCost(before, after) : 0.15f;
    }

    /// <summary>Words mostly begin where kana end or behind a particle; loan words, compounds and endings hold together.</summary>
    private static float JapaneseCost(int before, int after)
    {
        if (IsHiragana(before) && IsHiragana(after))
            return PARTICLES.Contains((char)after) ? 0.2f : PARTICLES.Contains((char)before) ? 0.05f : 0.12f;
        if (IsHiragana(before))
            return 0.02f;
        if (IsHiragana(after))
            return 0.3f;
        return IsKatakana(before) && IsKatakana(after) ? 0.35f : 0.2f;
    }
}
