namespace Content.Messages;

using System.Globalization;
using System.Text;
using Content.Text;
using Kelvo.Config;
using Kelvo.Message;

/// <summary>
/// Turns a text with tags in angle brackets into the units that the game expands. What a text tells of itself as a word, such as <f>
/// at its end, becomes its attribute.
/// </summary>
internal sealed class MessageText(ContentBuild build, MessageLanguage language, Grammar grammar)
{
    private const int MALE = 0, FEMALE = 1, NEUTRAL = 2, UNCOUNTABLE = 1 << 4, ALWAYS_PLURAL = 1 << 5;

    private static readonly string[] s_particles = ["은는", "을를", "이가", "과와", "으", "이", "아야"];

    private StringBuilder m_units = new();
    private Place m_place;
    private int m_attribute;
    private uint? m_initialSound;

    /// <summary>The word buffers that the text shows, to be compared with those of the other languages.</summary>
    public readonly SortedSet<int> buffers = [];

    public (string units, ushort attribute) Compile(TextNode node)
    {
        m_place = node.place;
        AddText(node.text);
        var units = m_units.ToString();
        var sound = m_initialSound ?? GrammaticalAttributeUtil.GetInitialSoundType(language.language, units);
        return (units, (ushort)(m_attribute | (int)sound << 2));
    }

    private void AddText(string text)
    {
        for (var i = 0; i < text.Length; i++)
        {
            if (text[i] != '<' || text.AsSpan(i).StartsWith("<<"))
            {
                m_units.Append(text[i]);
                i += text[i] == '<' ? 1 : 0;
                continue;
            }
            var end = EndOfTag(text, i);
            if (end < 0)
            {
                Fault("The tag < is never closed. Write << for the character itself.");
                break;
            }
            AddTag(text[(i + 1)..end]);
            i = end;
        }
    }

    /// <summary>Alternatives have tags of their own: "once" or "&lt;number 0&gt; times".</summary>
    private static int EndOfTag(string text, int start)
    {
        var depth = 0;
        for (var i = start; i < text.Length; i++)
            if (text[i] == '<')
                depth++;
            else if (text[i] == '>' && --depth == 0)
                return i;
        return -1;
    }

    private string UnitsOf(string text)
    {
        (var around, m_units) = (m_units, new());
        AddText(text);
        (var units, m_units) = (m_units.ToString(), around);
        return units;
    }

    private void AddTag(string tag)
    {
        var (head, choices) = tag.IndexOf('|') is >= 0 and var bar ? (tag[..bar], tag[(bar + 1)..].Split('|')) : (tag, []);
        var parts = head.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        var word = parts.Length > 0 ? parts[0] : "";
        var argument = parts.Length > 1 ? parts[1] : "";

        if (choices.Length > 0)
            AddChoice(word, argument, choices);
        else if (int.TryParse(word, out _) || word == "player")
            Add(1, 0, Buffer(word));
        else if (Array.IndexOf(s_particles, word) is >= 0 and var particle)
            Add(25, 0, particle + 1);
        else if (grammar.Find(word) is { } rows)
            foreach (var row in rows)
                Add(Grammar.GROUP, row, Reference(argument));
        else
            AddOther(tag, word, argument);
    }

    private void AddOther(string tag, string word, string argument)
    {
        switch (word)
        {
            case "number": Add(2, 0, Buffer(argument), language.thousands); break;
            case "speaker": Add(1, 20, Number(argument, 1)); break;
            case "sound": Add(189, 0, Number(argument, 1)); break;
            case "wait": Add(189, 1, Number(argument, 2)); break;
            case "singular": Add(16, 0); break;
            case "plural": Add(16, 1); break;
            case "masculine": Add(16, 2); break;
            case "m": SetAttribute(MALE); break;
            case "f": SetAttribute(FEMALE); break;
            case "n": SetAttribute(NEUTRAL); break;
            case "mass": SetAttribute(UNCOUNTABLE); break;
            case "many": SetAttribute(ALWAYS_PLURAL); break;
            case "vowel": m_initialSound = 1; break;
            case "consonant": m_initialSound = 0; break;
            default:
                build.Error(m_place, "UnknownTag", $"<{tag}> ({language.code}) is no tag. There are 0 to 9, player, number, speaker, sound, wait, singular, plural, masculine, " +
                    $"gender|, count|, gender-count|, the attributes m, f, n, mass, many, vowel, consonant, {string.Join(", ", s_particles)}" +
                    (grammar.words.Any() ? $" and the words of this language's grammar: {string.Join(", ", grammar.words)}." : "."));
                break;
        }
    }

    /// <summary>These stand behind the word, with or without a blank.</summary>
    private void SetAttribute(int bits)
    {
        m_attribute |= bits;
        while (m_units.Length > 0 && m_units[^1] == ' ')
            m_units.Length--;
    }

    /// <summary>The alternatives follow the tag as they are, and the game cuts out one.</summary>
    private void AddChoice(string word, string argument, string[] choices)
    {
        var index = word switch
        {
            "gender" => 0,
            "count" => 1,
            "gender-count" => language.language == Language.Germany ? 3 : 2,
            _ => -1,
        };
        choices = [.. choices.Select(UnitsOf)];
        var most = word == "gender" ? 3 : word == "count" ? 2 : 4;
        if (index < 0)
            Fault($"<{word}|...> chooses by nothing. Write gender, count or gender-count.");
        else if (choices.Length > most || choices.Any(static choice => choice.Length > 255) || choices.All(choice => choice.Length == 0))
            Fault($"<{word}|...> takes up to {most} alternatives of up to 255 characters, not all of them empty.");
        else
        {
            var lengths = Enumerable.Range(0, (choices.Length + 1) / 2).Select(pair => choices[2 * pair].Length | (2 * pair + 1 < choices.Length ? choices[2 * pair + 1].Length : 0) << 8);
            Add(17, index, [Reference(argument), .. lengths]);
            m_units.AppendJoin("", choices);
        }
    }

    private void Add(int group, int index, params int[] parameters)
    {
        m_units.Append('\x10').Append((char)(1 + parameters.Length)).Append((char)(group << 8 | index));
        foreach (var parameter in parameters)
            m_units.Append((char)parameter);
    }

    private int Buffer(string text)
    {
        var buffer = text == "player" ? 9 : int.TryParse(text, out var number) ? number : -1;
        if (buffer is < 0 or > 9)
            Fault($"'{text}' is no word buffer. There are 0 to 9 and player.");
        buffers.Add(buffer);
        return buffer;
    }

    /// <summary>The word that decides: a buffer, the player, or the word inserted last if nothing is said.</summary>
    private int Reference(string text) => text == "player" ? 255 : text == "" ? 254 : text is [>= '0' and <= '9'] ? text[0] - '0' : Buffer(text);

    private int Number(string text, float scale)
    {
        if (float.TryParse(text, CultureInfo.InvariantCulture, out var number) && number * scale is >= 0 and <= ushort.MaxValue and var scaled && scaled == MathF.Floor(scaled))
            return (int)scaled;
        Fault($"'{text}' does not fit here: give a number{(scale == 2 ? " of whole or half seconds" : "")}.");
        return 0;
    }

    private void Fault(string text) => build.Error(m_place, "WrongTag", $"{text} ({language.code})");
}
