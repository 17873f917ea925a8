namespace Kelvo.Message;

/// <summary>How the beginning of a word and a number bend the words around them.</summary>
public static class GrammaticalAttributeUtil
{
    /// <summary>One bit for each character below 256 that is a vowel.</summary>
    private static readonly uint[] IsVowelAlphabetTable = [0, 0, 2130466, 2130466, 0, 0, 528285503, 528285503];

    /// <summary>
    /// The class of a word's initial sound: 1 for a vowel, and in Italian 2 for the sounds that take "lo" and "gli".
    /// </summary>
    public static uint GetInitialSoundType(Language language, string word)
    {
        var first = word.Length > 0 ? word[0] : '\0';
        var second = word.Length > 1 ? word[1] : '\0';
        return language switch
        {
            Language.Italy => GetItalian(first, second),
            Language.France => GetFrench(first, second),
            _ => IsVowel(first) ? 1u : 0,
        };
    }

    /// <summary>French counts 0 as one thing, the others as many.</summary>
    public static bool IsPluralNumber(Language language, int number) => language == Language.France ? (uint)number > 1 : number != 1;

    private static bool IsVowel(char letter) => letter < 256 && (IsVowelAlphabetTable[letter / 32] >> letter % 32 & 1) != 0;

    private static uint GetFrench(char first, char second) => first switch
    {
        _ when IsVowel(first) => 1,
        'Æ' or 'æ' or 'Œ' or 'œ' => 1,
        'Y' or 'y' => IsVowel(second) ? 0u : 1,
        _ => 0,
    };

    private static uint GetItalian(char first, char second) => (char.ToLowerInvariant(first), char.ToLowerInvariant(second)) switch
    {
        ('\0', _) => 0,
        _ when IsVowel(first) => 1,
        ('x' or 'y' or 'z', _) => 2,
        (_, '\0') => 0,
        ('g', 'n') or ('p', 'n' or 's') => 2,
        ('h', _) when IsVowel(second) => 1,
        ('s', _) when !IsVowel(second) => 2,
        _ => 0,
    };
}
