namespace Content.Skills;

using Content.Text;
using Kelvo.Battle.Skill;
using Kelvo.Battle.Skill.Command;
using Kelvo.Potential.Command;

/// <summary>
/// Makes the file of one skill out of its text. Commands have names there, by which others refer to the hit objects that
/// they create; in the file they become link numbers. In values * stands for the skill's element and @ for its name.
/// </summary>
internal sealed class SkillBuilder(ContentBuild build, SkillRow row, FieldsNode text)
{
    private static readonly string[] s_sequences = ["start", "main", "end"];

    private static readonly Dictionary<string, SkillCommandID> s_commands = SkillRecords.commands.Keys.ToDictionary(id => id switch
    {
        SkillCommandID.CreateSkillObjectOnetime => "Onetime",
        SkillCommandID.CreateSkillObjectContinue => "Continue",
        SkillCommandID.CreateSKillObjectDecoy => "Decoy",
        _ => id.ToString(),
    });

    /// <summary>The hit objects so far: their link, and the sequence and second in which they appear.</summary>
    private readonly Dictionary<string, (byte link, int sequence, float second)> m_hits = [];

    /// <summary>The stones that the skill does not take although they would change something.</summary>
    public List<EffectType> refusedStones => Read<Stones>(Only(text, "refuses")).refuses ?? [];

    /// <summary>Nothing in the text was misunderstood, so that it makes sense to look at what it does.</summary>
    public bool isSound { get; private set; } = true;

    public SkillFile Build()
    {
        var file = new SkillFile
        {
            header = Read<SkillDataHeader>(new(text.place,
            [
                Field("id", row.id), Field("distance", row.reach), Field("type", row.element),
                .. SkillText.Without(text, [.. s_sequences, "refuses"]).fields,
            ])),
        };
        for (var sequence = 0; sequence < s_sequences.Length; sequence++)
            if (text.Find(s_sequences[sequence]) is { } commands)
                BuildSequence(file.sequences[sequence], sequence, commands);
        return file;
    }

    private void BuildSequence(SkillFile.Sequence sequence, int index, Node node)
    {
        if (node is not FieldsNode commands)
        {
            Error(node.place, "WrongValue", "Here belong commands, each with a name of its own.");
            return;
        }
        foreach (var (name, value) in commands.fields)
            if (FindLike(value, commands) is { } command && s_commands.TryGetValue(command.tag, out var id))
                BuildCommand(sequence, index, name, id, command);
            else
                Error(value.place, "UnknownCommand", $"Say what '{name.text}' does, as in !Move {{ ... }}. There are {string.Join(", ", s_commands.Keys.Order())}.");
        if (sequence.commands.Count > SkillDataParser.COMMAND_MAX || sequence.additionalEffects.Count > SkillDataParser.COMMAND_MAX)
            Error(node.place, "TooMany", $"A sequence holds up to {SkillDataParser.COMMAND_MAX} commands and as many effects of hits.");
    }

    /// <summary>A command may take over another one of its sequence, as patterns do.</summary>
    private FieldsNode? FindLike(Node value, FieldsNode commands)
    {
        if (value is not FieldsNode command || command.Find(SkillText.LIKE) is not { } like)
            return value as FieldsNode;
        if (like is TextNode name && commands.Find(name.text) is FieldsNode other && other.Find(SkillText.LIKE) is null)
            return SkillText.Merge(other, SkillText.Without(command, SkillText.LIKE));
        Error(like.place, "UnknownCommand", $"Name another command of this sequence that is not 'like' a third: {string.Join(", ", commands.fields.Select(field => field.key.text))}.");
        return null;
    }

    private void BuildCommand(SkillFile.Sequence sequence, int index, TextNode name, SkillCommandID id, FieldsNode command)
    {
        var times = Read<Times>(Only(command, "at", "for"));
        var fields = SkillText.Without(command, "at", "for", "of", "from", "causes", "size").fields.ToList();
        var link = SkillCommandDataHeader.LINK_NONE;

        if (command.Find("of") is { } of)
            link = FindHits(of, index, times.at);
        if (command.Find("from") is { } from)
        {
            fields.Add(Field("createPointType", SkillObjectBase.CreatePointType.SkillObject));
            fields.Add(Field("createPointSkillLinkID", FindHits(from, index, times.at)));
        }
        if (SkillRecords.CreatesHitObjects(id))
        {
            link = (byte)m_hits.Count;
            if (!m_hits.TryAdd(name.text, (link, index, times.at)))
                Error(name.place, "Twice", $"The skill has hit objects called '{name.text}' already. Choose another name.");
            AddVolume(command, fields);
            foreach (var (effectName, effect) in (command.Find("causes") as FieldsNode)?.fields ?? [])
                AddEffect(sequence, link, effectName, effect);
        }

        sequence.commands.Add((
            new() { id = id, startSecond = times.at, life = times.@for, linkID = link },
            (ISkillCommandData)Read(new(command.place, fields), SkillRecords.commands[id].type)));
    }

    private byte FindHits(Node name, int sequence, float second)
    {
        var hits = m_hits.GetValueOrDefault((name as TextNode)?.text ?? "", (SkillCommandDataHeader.LINK_NONE, -1, 0));
        if (hits.link == SkillCommandDataHeader.LINK_NONE)
            Error(name.place, "UnknownLink", $"No command above creates hit objects of this name. There are {string.Join(", ", m_hits.Keys)}.");
        else if (hits.sequence == sequence && hits.second > second)
            Error(name.place, "TooEarly", $"At {second} s there are no such hit objects yet: they appear at {hits.second} s.");
        return hits.link;
    }

    private void AddVolume(FieldsNode command, List<(TextNode key, Node value)> fields)
    {
        if (command.Find("size") is ListNode { items: [var x, var y, var z] } box)
            fields.Add(Volume(box.place, nameof(BoxColliderVolume), ("sizeX", x), ("sizeY", y), ("sizeZ", z)));
        else if (command.Find("size") is TextNode radius)
        {
            fields.Add(Volume(radius.place, nameof(SphereColliderVolume), ("radius", radius)));
            fields.RemoveAll(static field => field.key.text == "sizeExtendType");
            fields.Add(Field("sizeExtendType", SkillObjectBase.ExtendType.Radius));
        }
        else
            Error(command.place, "WrongValue", "Say how large the hit objects are: 'size: [width, height, depth]' of a box or 'size: radius' of a ball.");
    }

    private void AddEffect(SkillFile.Sequence sequence, byte link, TextNode name, Node value)
    {
        if (value is FieldsNode effect && Enum.TryParse<AdditionalEffectCommandID>(effect.tag, out var id) &&
            SkillRecords.additionalEffects.TryGetValue(id, out var format))
            sequence.additionalEffects.Add((new() { id = id, linkID = link }, (IAdditionalEffectCommandData)Read(effect with { tag = "" }, format.type)));
        else
            Error(value.place, "UnknownEffect", $"Say what '{name.text}' is: !Knockback, !Attention or !Condition with its fields.");
    }

    private (TextNode key, Node value) Field(string name, object value) => (new(text.place, name, false), new TextNode(text.place, $"{value}", false));

    private void Error(Place place, string code, string fault)
    {
        isSound = false;
        build.Error(place, code, fault);
    }

    private static (TextNode key, Node value) Volume(Place place, string type, params (string name, Node value)[] sizes) =>
        (new(place, "colliderVolume", false), new FieldsNode(place, [.. sizes.Select(size => (new TextNode(place, size.name, false), size.value))]) { tag = type });

    private static FieldsNode Only(FieldsNode node, params string[] names) => new(node.place, [.. node.fields.Where(field => names.Contains(field.key.text))]);

    private T Read<T>(FieldsNode fields) => (T)Read(fields, typeof(T));

    private object Read(FieldsNode fields, Type type) => build.Read(FillIn(fields), type);

    private Node FillIn(Node node) => node switch
    {
        TextNode value => value with { text = value.text.Replace("*", row.element.ToString()).Replace("@", row.path) },
        ListNode list => list with { items = [.. list.items.Select(FillIn)] },
        FieldsNode fields => fields with { fields = [.. fields.fields.Select(field => (field.key, FillIn(field.value)))] },
        _ => node,
    };

    private sealed record Stones(List<EffectType>? refuses = null);

    private sealed record Times(float at = 0, float @for = 0);
}
