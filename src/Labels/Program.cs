// Writes the names of all texts and keeps those of skills up to date, for the game's code and its content. It runs before the game
// is compiled, whose code uses them, and so before the content compiler, which in turn uses the game's types.
using System.Security;
using System.Text;
using System.Text.RegularExpressions;
using Content.Text;

if (args is ["skills", var content, var game])
{
    try
    {
        new SkillMembers(content, game).Update();
    }
    catch (ContentException)
    {
        // The content compiler meets it, too, and tells it together with all other faults.
    }
    return 0;
}

if (args is not [var folder, var output])
{
    Console.Error.WriteLine("""
        Usage: Labels MESSAGES_FOLDER OUTPUT_FILE
               Labels skills CONTENT_FOLDER GAME_FOLDER
        """);
    return 2;
}

var (labels, words) = (new StringBuilder(), new StringBuilder());
var taken = new HashSet<string>();
var files = Directory.Exists(folder) ? Directory.GetFiles(folder) : [];
foreach (var file in files.Order(StringComparer.Ordinal))
{
    try
    {
        var name = Path.GetFileNameWithoutExtension(file);
        foreach (var (label, codeName, number, texts) in TextsOf(file))
        {
            var (enumName, wordsName) = ($"Msg{CamelCase(name)}_{label.text}", $"{CamelCase(name)}_{codeName ?? WithoutFile(name, label.text)}");
            if (!Regex.IsMatch(wordsName, @"^\w+$"))
                throw new ContentException(label.place, "WrongName", $"Code cannot call a text '{codeName ?? label.text}'. Use letters, digits and _.");
            if (!taken.Add(wordsName))
                throw new ContentException(label.place, "Twice", $"A second text is called '{codeName ?? label.text}'. Rename or delete one.");
            labels.AppendLine($"    {enumName} = {number},");
            if (English(texts) is not "" and var english)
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

static List<MessageEntry> TextsOf(string file)
{
    var text = File.ReadAllText(file);
    return Path.GetExtension(file) switch
    {
        ".csv" => MessageEntry.ReadAll(CsvText.Read(text, file)),
        ".yaml" => MessageEntry.ReadAll(YamlText.Read(text, new(file))),
        _ => [],
    };
}

static string English(FieldsNode texts) => (texts.Find("en") ?? texts.Find("all")) is TextNode found ? found.text : "";

// "Training_000" in training.yaml is Words.Training_000, not Training_Training_000.
static string WithoutFile(string file, string label) =>
    Regex.Replace(label, $"^{file.Replace("_", "_?")}_(?=.)", "", RegexOptions.IgnoreCase);

static string CamelCase(string name) => string.Concat(name.Split('_').Select(word => char.ToUpperInvariant(word[0]) + word[1..]));
