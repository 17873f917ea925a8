using System.Globalization;
using System.Text.RegularExpressions;
using Content.Skills;
using Content.Text;
using Engine.Sound;

/// <summary>
/// Skills, their sounds and their looks also stand in code, as members of three enums. This keeps them as the content has them:
/// what is new is added behind the others, what is renamed or gone there changes here. Numbers never move: saves hold them.
/// </summary>
internal sealed partial class SkillMembers(string content, string game)
{
    private const string ROWS = "datas_skill/skills.csv";

    /// <summary>Ordinary attacks sound like their element, so they have no event of their own.</summary>
    private const int ORDINARY = 36;

    private sealed record Skill(int id, string name, string element)
    {
        public string path { get; } = SkillPath.Of(name);
    }

    /// <summary>Changes nothing if the content has faults: its compiler, which runs later, tells about all of them together.</summary>
    public void Update()
    {
        var skills = CsvText.Read(File.ReadAllText(Path.Combine(content, ROWS)), ROWS).items.Cast<FieldsNode>()
            .Select(row => new Skill(int.TryParse(Cell(row, "id"), out var id) ? id : -1, Cell(row, "name"), Cell(row, "element"))).ToList();
        if (skills.Where((skill, row) => skill.id != row || skill.name == "").Any())
            return;
        Change("Core/Ids/SkillID.cs", text => WithSkills(text, skills));
        Change("Core/Sound/EventID.cs", text => WithMembers(text, EventLine(), [.. SoundsOf(skills)], (name, _) => SoundId.Of(name)));
        var looks = Directory.GetFiles(Path.Combine(content, "fbx_effects"), "*.effects").Order(StringComparer.Ordinal)
            .SelectMany(file => EffectLine().Matches(File.ReadAllText(file))).Select(match => match.Groups[1].Value).ToList();
        Change("Core/Effects/Types.cs", text => WithMembers(text, LookLine(), looks, (_, others) => others.Max() + 1));
    }

    private static string Cell(FieldsNode row, string column) => (row.Find(column) as TextNode)?.text ?? "";

    private void Change(string file, Func<string, string> change)
    {
        var path = Path.Combine(game, file);
        var (before, after) = (File.ReadAllText(path), change(File.ReadAllText(path)));
        if (after == before)
            return;
        File.WriteAllText(path, after);
        Console.WriteLine($"{Path.GetFileName(path)} follows the skills of the content.");
    }

    /// <summary>The table's skills come first in the enum, in the order of their ids; other names for some of them follow.</summary>
    private static string WithSkills(string text, List<Skill> skills)
    {
        var end = text.IndexOf("\n\n    /// ", text.IndexOf('{', StringComparison.Ordinal), StringComparison.Ordinal);
        var (table, rest) = (text[..end], text[end..]);
        var known = MemberName().Matches(CommentLine().Replace(table, "")).Select(match => match.Groups[1].Value).ToList();
        foreach (var skill in skills)
            if (skill.id >= known.Count)
                table += $"\n    {skill.path},";
            else if (known[skill.id] != skill.path)
                (table, rest) = (Renamed(table, known[skill.id], skill.path), Renamed(rest, known[skill.id], skill.path));
        foreach (var gone in known.Skip(skills.Count))
            table = Regex.Replace(table, $@"\s*\b{gone}\b,", "");
        return table + rest;

        static string Renamed(string code, string from, string to) => Regex.Replace(code, $@"\b{from}\b", to);
    }

    /// <summary>Lines of one sort, one for each name.</summary>
    private static string WithMembers(string text, Regex line, List<string> names, Func<string, IEnumerable<uint>, uint> numberOf)
    {
        var last = line.Matches(text)[^1];
        var numbers = MemberNumber().Matches(text).Select(match => uint.Parse(match.Groups[1].Value, CultureInfo.InvariantCulture)).ToList();
        var added = "";
        foreach (var name in names.Where(name => !text.Contains($" {name} = ", StringComparison.Ordinal)))
        {
            numbers.Add(numberOf(name, numbers));
            added += $"    {name} = {numbers[^1]},\n";
        }
        return line.Replace(text.Insert(last.Index + last.Length, added), match => names.Contains(match.Groups[1].Value) ? match.Value : "");
    }

    /// <summary>Each skill has a sound, and more if its own text names them. Those with a look of their own (ESP) bring it along.</summary>
    private IEnumerable<string> SoundsOf(List<Skill> skills)
    {
        var texts = Directory.GetFiles(Path.Combine(content, "bytes_skills"), "*.yaml").Select(file => YamlText.Read(File.ReadAllText(file), new(file)))
            .SelectMany(file => ((file as FieldsNode)?.Find("skills") as FieldsNode)?.fields ?? []).ToLookup(skill => skill.key.text, skill => skill.value);
        foreach (var skill in skills.Skip(ORDINARY))
        {
            var own = texts[skill.name].SelectMany(WordsOf).Where(word => SoundName().IsMatch(word)).ToHashSet();
            if (!own.Any(word => word.StartsWith("Play_ESP_", StringComparison.Ordinal)))
                own.Add("Play_SP_*_@");
            foreach (var word in own.Order(StringComparer.Ordinal))
                yield return word.Replace("*", skill.element).Replace("@", skill.path);
        }
    }

    private static IEnumerable<string> WordsOf(Node node) => node switch
    {
        TextNode text => [text.text],
        ListNode list => list.items.SelectMany(WordsOf),
        FieldsNode fields => fields.fields.SelectMany(field => WordsOf(field.value)),
        _ => [],
    };

    [GeneratedRegex(@"^ *//.*$", RegexOptions.Multiline)]
    private static partial Regex CommentLine();

    [GeneratedRegex(@"(\w+)(?: = \d+)?,")]
    private static partial Regex MemberName();

    [GeneratedRegex(@" = (\d+),")]
    private static partial Regex MemberNumber();

    [GeneratedRegex(@"^Play_E?SP_\*_@")]
    private static partial Regex SoundName();

    [GeneratedRegex(@"^    (Play_E?SP_\w+) = \d+,\n", RegexOptions.Multiline)]
    private static partial Regex EventLine();

    [GeneratedRegex(@"^    (E_SP_\w+) = \d+,\n", RegexOptions.Multiline)]
    private static partial Regex LookLine();

    [GeneratedRegex(@"^effect (E_SP_\w+)", RegexOptions.Multiline)]
    private static partial Regex EffectLine();
}
