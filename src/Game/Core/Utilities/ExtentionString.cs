using System.Globalization;

public static class ExtentionString
{
    public static string ToTitleCase(this string text) => CultureInfo.CurrentCulture.TextInfo.ToTitleCase(text.ToLower());

    public static int[] SplitToIntegerArray(this string text, char[] separator) => [.. text.Split(separator).Select(int.Parse)];

    /// <summary>The text of a fixed array of characters, without the empty ones at its ends.</summary>
    public static string CharArrayToString(this IEnumerable<char> chars) => string.Concat(chars).Trim('\0');
}

public static class ExtentionInteger
{
    public static string[] ConvertStringArray(this int[] values, string separator) => [.. values.Select(value => value + separator)];
}
