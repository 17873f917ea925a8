namespace Content.Messages;

using Content.Text;
using Content.Values;
using Kelvo.Config;

/// <summary>
/// The small words of a language that follow another one, such as articles. A file lists for each word its forms with what
/// calls for them, the first that fits counting: "le: { many: 'les ', vowel: l', f: 'la ', else: 'le ' }". The game inserts one
/// character at a time, so a word becomes as many rows as its longest form has characters.
/// </summary>
internal sealed class Grammar
{
    public const int GROUP = 18;

    private readonly Dictionary<string, int[]> m_rowsOfWord = [];
    private readonly List<byte[]> m_rows = [];
    private readonly int m_columns;

    private Grammar(Language language) => m_columns = language switch
    {
        Language.English => 6,
        Language.France => 12,
        Language.Germany => 9,
        Language.Italy or Language.Spain => 18,
        _ => 0,
    };

    public IEnumerable<string> words => m_rowsOfWord.Keys;

    /// <summary>The numbers of the rows that spell a word; none if the language has no such word.</summary>
    public int[]? Find(string word) => m_rowsOfWord.GetValueOrDefault(word);

    /// <summary>An empty one for languages without such words.</summary>
    public static Grammar Read(ContentBuild build, Language language)
    {
        var grammar = new Grammar(language);
        var file = $"messages_grammar/{Kelvo.Message.LanguagePath.GetLanguagePath(language)}.yaml";
        if (grammar.m_columns > 0 && build.Exists(file) && build.Yaml(file) is FieldsNode words)
            foreach (var (word, forms) in words.fields.Skip(1))
                grammar.Add(build, language, word, forms);
        return grammar;
    }

    private void Add(ContentBuild build, Language language, TextNode word, Node node)
    {
        if (node is not FieldsNode { fields: [.., { key.text: "else" }] } forms)
        {
            build.Error(node.place, "WrongValue", "A word has forms with what calls for them, and 'else' as the last.");
            return;
        }
        var texts = new string[m_columns];
        for (var column = 0; column < m_columns; column++)
            texts[column] = ((TextNode)forms.fields.First(form => Fits(build, language, form.key, column)).value).text;
        if (texts.SelectMany(text => text).Any(letter => letter > 255))
            build.Error(node.place, "WrongCharacter", "The forms of a word take only the characters of Western Europe; write ' for an apostrophe.");

        var length = texts.Max(text => text.Length);
        m_rowsOfWord[word.text] = [.. Enumerable.Range(0, length).Select(at => RowOf([.. texts.Select(text => at < text.Length ? (byte)text[at] : (byte)0)]))];
        if (m_rows.Count > 255)
            build.Error(word.place, "TooMany", "The grammar has room for 255 different rows of characters. Use fewer or shorter words.");
    }

    private int RowOf(byte[] row)
    {
        var known = m_rows.FindIndex(one => one.AsSpan().SequenceEqual(row));
        if (known >= 0)
            return known;
        m_rows.Add(row);
        return m_rows.Count - 1;
    }

    /// <summary>The column is made of initial sound, gender and number, as the game computes it.</summary>
    private static bool Fits(ContentBuild build, Language language, TextNode key, int column)
    {
        var (sound, gender, number) = language switch
        {
            Language.English => (column % 2, 0, column / 2),
            Language.France => (column % 2, column / 2 % 2, column / 4),
            Language.Germany => (0, column % 3, column / 3),
            _ => (column % 3, column / 3 % 2, column / 6),
        };
        return key.text.Split(' ').All(condition => condition switch
        {
            "else" => true,
            "vowel" => sound == 1,
            "s+" => sound == 2, // Italian: before s and another consonant, z, gn, ps
            "m" => gender == 0,
            "f" => gender == 1,
            "n" => gender == 2,
            "one" => number == 0,
            "many" => number == 1,
            "mass" => number == 2,
            _ => Unknown(condition),
        });

        bool Unknown(string condition)
        {
            build.Error(key.place, "UnknownForm", $"'{condition}' calls for nothing. There are one, many, mass, m, f, n, vowel, s+ (Italian) and else, also several with blanks between.");
            return false;
        }
    }

    public byte[] Write()
    {
        var file = new MemoryStream();
        var writer = new BinaryWriter(file);
        writer.Write((byte)m_rows.Count);
        writer.Write((byte)m_columns);
        for (var row = 0; row < m_rows.Count; row++)
            writer.Write((ushort)(16 + 16 * m_rows.Count + row * m_columns));
        writer.Write(new byte[16 + 16 * m_rows.Count - (int)file.Length]);
        foreach (var row in m_rows)
            writer.Write(row);
        return file.ToArray();
    }
}
