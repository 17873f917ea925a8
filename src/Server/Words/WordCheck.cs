namespace Server.Words;

/// <summary>Finds what no name may hold.</summary>
/// <param name="lists">"word" rejects equal texts, "*word*" all that contain it.</param>
internal sealed class WordCheck(IReadOnlyDictionary<string, IReadOnlyList<string>> lists)
{
    /// <summary>The first list that rejects the text; "" if it may be used.</summary>
    public string FindRejecting(string text, IEnumerable<string> names) => names.FirstOrDefault(name => lists.TryGetValue(name, out var words) && words.Any(word => Rejects(word, text))) ?? "";

    private static bool Rejects(string word, string text) => word is ['*', .. var part, '*']
        ? text.Contains(part, StringComparison.OrdinalIgnoreCase)
        : text.Equals(word, StringComparison.OrdinalIgnoreCase);
}
