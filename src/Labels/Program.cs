// Writes the names of all texts as an enum. It runs before the game is compiled, whose code uses them, and so before the
// content compiler, which in turn uses the game's types.
using System.Text;
using System.Text.RegularExpressions;
using Content.Text;

if (args is not [var folder, var output])
{
    Console.Error.WriteLine("Usage: Labels MESSAGES_FOLDER OUTPUT_FILE");
    return 2;
}

var code = new StringBuilder("""
    namespace Kelvo.Message;

    /// <summary>The place of a text in its file. Numbers repeat, so a label always goes with its <see cref="DataPath"/>.</summary>
    public enum Label
    {

    """);
var files = Directory.Exists(folder) ? Directory.GetFiles(folder) : [];
foreach (var file in files.Order(StringComparer.Ordinal))
{
    try
    {
        var known = new HashSet<string>();
        foreach (var label in LabelsOf(file))
        {
            if (!known.Add(label.text))
                throw new ContentException(label.place, "Twice", $"A second text is called '{label.text}'. Rename or delete one.");
            code.AppendLine($"    Msg{CamelCase(Path.GetFileNameWithoutExtension(file))}_{label.text} = {known.Count - 1},");
        }
    }
    catch (ContentException error)
    {
        Console.WriteLine($"{error.place}: error {error.code}: {error.Message}");
        return 1;
    }
}
File.WriteAllText(output, code.AppendLine("}").ToString());
return 0;

// In YAML each text is a field of the file itself, so its name stands at the very beginning of a line.
static IEnumerable<TextNode> LabelsOf(string file)
{
    var text = File.ReadAllText(file);
    return Path.GetExtension(file) switch
    {
        ".csv" => CsvText.Read(text, file).items.Select(row => (TextNode?)((FieldsNode)row).Find("label") ??
            throw new ContentException(row.place, "NoLabel", "This text has no name in the column 'label'.")),
        ".yaml" => Regex.Matches(text, @"^(\w+):", RegexOptions.Multiline)
            .Select(match => new TextNode(new(file, text.AsSpan(0, match.Index).Count('\n') + 1), match.Groups[1].Value, false)),
        _ => [],
    };
}

static string CamelCase(string name) => string.Concat(name.Split('_').Select(word => char.ToUpperInvariant(word[0]) + word[1..]));
