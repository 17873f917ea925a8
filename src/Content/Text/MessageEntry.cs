namespace Content.Text;

using System.Globalization;

/// <summary>One of the texts of a file in content/messages, as the code's names and the game's languages are made from it.</summary>
/// <param name="label">What content calls it.</param>
/// <param name="name">What code calls it, if not by its label.</param>
/// <param name="number">Its place among the texts that the game loads from this file.</param>
/// <param name="texts">Every language, beside what is said above.</param>
public sealed record MessageEntry(TextNode label, string? name, int number, FieldsNode texts)
{
    private const int MOST = 10_000;

    /// <summary>A text without a number comes after the one before it.</summary>
    public static List<MessageEntry> ReadAll(Node file)
    {
        var entries = new List<MessageEntry>();
        var taken = new HashSet<int>();
        foreach (var (label, texts) in Labelled(file))
        {
            var number = entries.Count == 0 ? 0 : entries[^1].number + 1;
            if (texts.Find("number") is { } given && (!int.TryParse((given as TextNode)?.text, NumberStyles.None, CultureInfo.InvariantCulture, out number) || number >= MOST))
                throw new ContentException(given.place, "WrongValue", $"The number of {label.text} is no whole number below {MOST}.");
            if (!taken.Add(number))
                throw new ContentException(label.place, "Twice", $"{label.text} has the number {number} of a text above. Give it one that is free.");
            entries.Add(new(label, (texts.Find("name") as TextNode)?.text, number, texts));
        }
        return entries;
    }

    private static IEnumerable<(TextNode label, FieldsNode texts)> Labelled(Node file) => file switch
    {
        ListNode rows => rows.items.Cast<FieldsNode>().Select(row => (row.Find("label") as TextNode ??
            throw new ContentException(row.place, "NoLabel", "This text has no name in the column 'label'."), row)),
        FieldsNode fields => fields.fields.Select(text => (text.key, text.value as FieldsNode ??
            throw new ContentException(text.key.place, "WrongValue", $"{text.key.text} has no languages. Write them below it, as 'en: ...'."))),
        _ => throw new ContentException(file.place, "WrongValue", "A message file has texts, each as 'Label:' with its languages."),
    };
}
