namespace Kelvo.Message;

/// <summary>Korean particles, which follow the last sound of the word before them.</summary>
public static class Hungle
{
    private const char SYLLABLE_BASE = '가';
    private const int SYLLABLE_COUNT = 11172;
    private const int PATCHIM_COUNT = 28;

    /// <summary>The final consonant that one particle counts as none.</summary>
    private const int PATCHIM_RIEUL = 8;

    /// <summary>The digits that end in a consonant when they are read, one bit each.</summary>
    private const int PATCHIM_BITS_NUMBER = 0b01_1100_1011;
    private const int PATCHIM_BITS_NUMBER_NI = 0b00_0100_1001;

    private const int PARTICLE_ID_NI = 5;

    private static readonly string[] s_afterVowel = ["", "는", "를", "가", "와", "", "", "야"];
    private static readonly string[] s_afterConsonant = ["", "은", "을", "이", "과", "으", "이", "아"];

    public static bool IsSyllable(char letter) => letter >= SYLLABLE_BASE && letter < SYLLABLE_BASE + SYLLABLE_COUNT;

    /// <summary>The final consonant of a syllable, 0 if it ends in a vowel.</summary>
    public static int GetPatchim(char syllable) => (syllable - SYLLABLE_BASE) % PATCHIM_COUNT;

    public static string GetParticle(char last_char, int particle_id)
    {
        if (particle_id < 0 || particle_id >= s_afterVowel.Length)
            return "";
        var endsInConsonant = last_char switch
        {
            _ when IsSyllable(last_char) => GetPatchim(last_char) is var final && final != 0 && !(particle_id == PARTICLE_ID_NI && final == PATCHIM_RIEUL),
            >= '0' and <= '9' => ((particle_id == PARTICLE_ID_NI ? PATCHIM_BITS_NUMBER_NI : PATCHIM_BITS_NUMBER) >> last_char - '0' & 1) != 0,
            _ => false,
        };
        return (endsInConsonant ? s_afterConsonant : s_afterVowel)[particle_id];
    }
}
