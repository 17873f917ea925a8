namespace Content.Models;

/// <summary>Finds what somebody may have meant.</summary>
public static class Similarity
{
    private const int MOST = 12;

    /// <summary>The names that are there, for whoever has written one that is not: the most similar first, with commas between.</summary>
    public static string Sort(string word, IEnumerable<string> names)
    {
        string[] sorted = [.. names.OrderBy(name => Distance(name, word))];
        return string.Join(", ", sorted.Take(MOST)) + (sorted.Length > MOST ? " and others" : "");
    }

    /// <summary>How many letters have to be changed, added or left out to get from one word to the other.</summary>
    private static int Distance(string a, string b)
    {
        var row = Enumerable.Range(0, b.Length + 1).ToArray();
        for (var i = 1; i <= a.Length; i++)
        {
            var diagonal = row[0];
            row[0] = i;
            for (var j = 1; j <= b.Length; j++)
                (diagonal, row[j]) = (row[j], Math.Min(Math.Min(row[j], row[j - 1]) + 1, diagonal + (char.ToLowerInvariant(a[i - 1]) == char.ToLowerInvariant(b[j - 1]) ? 0 : 1)));
        }
        return row[^1];
    }
}
