namespace Content.Models;

using System.Globalization;

/// <summary>
/// A line of a description: what it is about, then words and numbers, and options in any order: `grow clover 44 0 0 24 clear=11`.
/// It notes what it is asked for. Whatever is left at its end is misspelt, or means nothing there.
/// </summary>
public sealed class WrittenLine
{
    private const string MISSING = "Something is missing here.";

    public readonly string kind;
    public readonly float[] numbers;

    /// <summary>Everything in its order, beginning with the kind.</summary>
    public readonly string[] parts;

    /// <summary>As it stands in the file, and where.</summary>
    public readonly string text;
    public readonly int place;

    private readonly List<string> m_words = [];
    private readonly Dictionary<string, string> m_options = [];
    private readonly HashSet<string> m_read = [], m_known = [];

    private WrittenLine(string text, int place, string[] parts)
    {
        (this.text, this.place, this.parts, kind) = (text, place, parts, parts[0]);
        foreach (var part in parts.Skip(1))
            if (part.IndexOf('=') is >= 0 and var sign)
                m_options[part[..(sign + 1)]] = part[(sign + 1)..];
            else
                m_words.Add(part);
        numbers = [.. m_words.Where(IsNumber).Select(Parse)];
    }

    /// <summary>Hands over every line that says something; behind # stand notes. What is wrong with one is told with its place.</summary>
    public static void ReadAll(string text, string file, Action<WrittenLine> read)
    {
        var place = 0;
        foreach (var row in text.Split('\n'))
        {
            place++;
            var parts = row.Split('#')[0].Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);
            if (parts.Length == 0)
                continue;
            try
            {
                var line = new WrittenLine(row, place, parts);
                read(line);
                line.CheckAllIsRead();
            }
            catch (Exception error) when (error is InvalidDataException or FormatException or ArgumentException or IndexOutOfRangeException)
            {
                var fault = error is IndexOutOfRangeException or ArgumentOutOfRangeException ? MISSING : error.Message;
                throw new LineException(file, place, $"'{row.Trim()}': {fault}", error);
            }
        }
    }

    private void CheckAllIsRead()
    {
        if (m_words.Concat(m_options.Keys).FirstOrDefault(word => !m_read.Contains(word) && !m_known.Contains(word) && !IsNumber(word)) is { } unknown)
            throw new InvalidDataException($"'{unknown}' means nothing here.{(m_known.Count > 0 ? $" There are {string.Join(' ', m_known.Order())}." : "")}");
    }

    /// <summary>The word at a place of its own, a name for example. Numbers count, too.</summary>
    public string Word(int at) => FindWord(at) ?? throw new InvalidDataException(MISSING);
    public string? FindWord(int at)
    {
        var word = m_words.ElementAtOrDefault(at);
        if (word != null)
            m_read.Add(word);
        return word;
    }

    /// <summary>The word behind a sign, as in `&lt;head`.</summary>
    public string? FindBehind(char sign)
    {
        var word = m_words.Find(word => word[0] == sign);
        if (word != null)
            m_read.Add(word);
        return word?[1..];
    }

    /// <summary>Whether a word stands anywhere in the line.</summary>
    public bool Has(string word)
    {
        m_known.Add(word);
        return m_words.Contains(word);
    }

    /// <summary>What stands behind `option=`.</summary>
    public string? Find(string option)
    {
        m_known.Add(option + "=");
        return m_options.GetValueOrDefault(option + "=");
    }
    public string Text(string option, string otherwise) => Find(option) ?? otherwise;
    public float Number(string option, float otherwise) => Find(option) is { } text ? Parse(text) : otherwise;

    /// <summary>Those of these options that are given.</summary>
    public Dictionary<string, string> Options(params string[] names) => names.Where(name => Find(name) != null).ToDictionary(static name => name, name => Find(name)!);

    /// <summary>For whoever reads all <see cref="parts"/> in a way of its own.</summary>
    public string[] TakeAll()
    {
        m_read.UnionWith([.. m_words, .. m_options.Keys]);
        return parts;
    }

    public static float Parse(string text) => float.Parse(text, NumberStyles.Float, CultureInfo.InvariantCulture);
    private static bool IsNumber(string text) => float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out _);

    /// <summary>One of the names of an enum, in small letters or large ones.</summary>
    public static T Choice<T>(string name) where T : struct, Enum => Enum.TryParse(name, ignoreCase: true, out T value) && Enum.IsDefined(value) ? value
        : throw new InvalidDataException($"'{name}' is unknown. There are {Similarity.Sort(name, Enum.GetNames<T>())}.");
}
