namespace Content.Skills;

using Content.Text;

/// <summary>
/// Everything that is written about how skills run. A text says only in what it differs from the pattern it is like, and so
/// do patterns: fields are taken over by name, all the way down, and a field set to ~ is taken away.
/// </summary>
internal sealed class SkillText
{
    private const string FOLDER = "bytes_skills";
    public const string LIKE = "like";

    private readonly Dictionary<string, FieldsNode> m_patterns = [];
    private readonly Dictionary<string, FieldsNode> m_skills = [];
    private readonly ContentBuild m_build;

    public SkillText(ContentBuild build)
    {
        m_build = build;
        foreach (var file in build.Files(FOLDER, "*.yaml"))
            foreach (var (key, value) in Fields(build.Yaml(file)))
                Read(key, value);
    }

    public IEnumerable<string> skillNames => m_skills.Keys;
    public Place PlaceOf(string skill) => m_skills[skill].place;

    /// <summary>All that holds for a skill: its pattern, changed by its own text if it has one.</summary>
    public FieldsNode? Find(string skill, string pattern, Place place)
    {
        var from = FindPattern(new(place, pattern, false), []);
        return from is not null && m_skills.TryGetValue(skill, out var own) ? Merge(from, own) : from;
    }

    private void Read(TextNode key, Node value)
    {
        var target = key.text switch { "skills" => m_skills, "patterns" => m_patterns, _ => null };
        if (target is null)
            m_build.Error(key.place, "UnknownField", $"Here belong 'skills' or 'patterns', not '{key.text}'.");
        else
            foreach (var (name, text) in Fields(value))
                if (!target.TryAdd(name.text, new(name.place, Fields(text))))
                    m_build.Error(name.place, "Twice", $"'{name.text}' is written at {target[name.text].place} already. Delete one of them.");
    }

    private IReadOnlyList<(TextNode key, Node value)> Fields(Node node)
    {
        if (node is FieldsNode fields)
            return fields.fields;
        if (!IsNothing(node))
            m_build.Error(node.place, "WrongValue", "Here belong named fields.");
        return [];
    }

    private FieldsNode? FindPattern(TextNode name, HashSet<string> followed)
    {
        if (!m_patterns.TryGetValue(name.text, out var pattern))
            m_build.Error(name.place, "UnknownPattern", $"There is no pattern '{name.text}'. There are {string.Join(", ", m_patterns.Keys.Order())}.");
        else if (!followed.Add(name.text))
            m_build.Error(name.place, "Circle", $"The pattern '{name.text}' is like itself in the end. Cut the circle.");
        else if (pattern.Find(LIKE) is not TextNode like)
            return pattern;
        else if (FindPattern(like, followed) is { } from)
            return Merge(from, Without(pattern, LIKE));
        return null;
    }

    /// <summary>The fields of the first, changed by those of the second.</summary>
    public static FieldsNode Merge(FieldsNode from, FieldsNode own)
    {
        var fields = from.fields.ToList();
        foreach (var (key, value) in own.fields)
        {
            var index = fields.FindIndex(field => field.key.text == key.text);
            if (IsNothing(value) && index >= 0)
                fields.RemoveAt(index);
            else if (index < 0)
                fields.Add((key, value));
            else
                fields[index] = (key, value is FieldsNode ownFields && fields[index].value is FieldsNode fromFields ? Merge(fromFields, ownFields) : value);
        }
        return new(own.place, fields) { tag = own.tag == "" ? from.tag : own.tag };
    }

    public static FieldsNode Without(FieldsNode node, params string[] names) =>
        node with { fields = [.. node.fields.Where(field => !names.Contains(field.key.text))] };

    private static bool IsNothing(Node node) => node is TextNode { isQuoted: false, text: "~" or "" };
}

/// <summary>Skill texts are read all together, not file by file.</summary>
[Kind("skills"), Kind("patterns")]
internal sealed class SkillTextKind : ContentKind
{
    public override void Compile(ContentFile file, ContentBuild build) { }
}
