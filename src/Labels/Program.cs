// Writes the names of all texts, for the game's code and its content. It runs before the game is compiled, whose code uses
// them, and so before the content compiler, which in turn uses the game's types.
using System.Security;
using System.Text;
using System.Text.RegularExpressions;
using Content.Text;

if (args is not [var folder, var output])
{
    Console.Error.WriteLine("Usage: Labels MESSAGES_FOLDER OUTPUT_FILE");
    return 2;
}

var (labels, words) = (new StringBuilder(), new StringBuilder());
var taken = new HashSet<string>();
var files = Directory.Exists(folder) ? Directory.GetFiles(folder) : [];
foreach (var file in files.Order(StringComparer.Ordinal))
{
    try
    {
        var (name, number) = (Path.GetFileNameWithoutExtension(file), 0);
        foreach (var (label, english) in TextsOf(file))
        {
            var (enumName, wordsName) = ($"Msg{CamelCase(name)}_{label.text}", $"{CamelCase(name)}_{WithoutFile(name, label.text)}");
            if (!taken.Add(wordsName))
                throw new ContentException(label.place, "Twice", $"A second text is called '{label.text}'. Rename or delete one.");
            labels.AppendLine($"    {enumName} = {number++},");
            if (english != "")
                words.AppendLine($"    /// <summary>{SecurityElement.Escape(english.ReplaceLineEndings(" "))}</summary>");
            words.AppendLine($"    public static Words {wordsName} => new(DataPath.{name.ToUpperInvariant()}, Label.{enumName});");
        }
    }
    catch (ContentException error)
    {
        Console.WriteLine($"{error.place}: error {error.code}: {error.Message}");
        return 1;
    }
}
File.WriteAllText(output, $$"""
    namespace Kelvo.Message;

    /// <summary>The place of a text in its file. Numbers repeat, so a label always goes with its <see cref="DataPath"/>: see <see cref="Words"/>.</summary>
    public enum Label
    {
    {{labels}}}

    public readonly partial record struct Words
    {
    {{words}}}

    """);
return 0;

static IEnumerable<(TextNode label, string english)> TextsOf(string file)
{
    var text = File.ReadAllText(file);
    return Path.GetExtension(file) switch
    {
        ".csv" => CsvText.Read(text, file).items.Select(row => (((FieldsNode)row).Find("label") as TextNode ??
            throw new ContentException(row.place, "NoLabel", "This text has no name in the column 'label'."), English(row))),
        ".yaml" when YamlText.Read(text, new(file)) is FieldsNode texts => texts.fields.Select(one => (one.key, English(one.value))),
        _ => [],
    };
}

static string English(Node text) => ((text as FieldsNode)?.Find("en") ?? (text as FieldsNode)?.Find("all")) is TextNode found ? found.text : "";

// "Training_010" in training.yaml is Words.Training_010, not Training_Training_010.
static string WithoutFile(string file, string label) =>
    Regex.Replace(label, $"^{file.Replace("_", "_?")}_(?=.)", "", RegexOptions.IgnoreCase);

static string CamelCase(string name) => string.Concat(name.Split('_').Select(word => char.ToUpperInvariant(word[0]) + word[1..]));
