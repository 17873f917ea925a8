namespace Server.Keys;

/// <summary>Letters and digits that people read out and type: none looks like another.</summary>
internal static class Base32
{
    public const string DIGITS = "0123456789ABCDEFGHJKMNPQRSTVWXYZ";

    /// <summary>What somebody has typed from paper, in groups or not: a letter that is no digit stands for the one that looks like it.</summary>
    public static string Read(string typed) => typed.Replace(" ", "").ToUpperInvariant().Replace('O', '0').Replace('I', '1').Replace('L', '1');

    /// <summary>Eight digits for each five bytes.</summary>
    public static string Write(ReadOnlySpan<byte> bytes)
    {
        Span<char> text = stackalloc char[bytes.Length * 8 / 5];
        for (var i = 0; i < text.Length; i++)
        {
            var (first, shift) = (i * 5 / 8, i * 5 % 8);
            var pair = bytes[first] << 8 | (first + 1 < bytes.Length ? bytes[first + 1] : 0);
            text[i] = DIGITS[pair >> 11 - shift & 31];
        }
        return new(text);
    }
}
