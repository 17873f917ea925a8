namespace Content;

using System.Runtime.CompilerServices;
using Content.Cache;
using Content.Text;
using Content.Values;
using Engine;

/// <summary>
/// What a kind or a derivation may ask for and hands over. Everything it reads goes through here, so that the compiler knows
/// when to run it again. A step may use it from several threads.
/// </summary>
public sealed class ContentBuild
{
    private readonly string m_root;
    private readonly Report m_report;
    private readonly Facts m_facts;
    private readonly ConditionalWeakTable<object, object> m_places = [];
    private string m_firstRead = "";

    internal ContentBuild(string root, Report report, Facts facts) => (m_root, m_report, m_facts) = (root, report, facts);

    internal readonly List<BuiltAsset> assets = [];

    /// <summary>The questions asked so far and their answers.</summary>
    internal readonly SortedDictionary<string, string> answers = new(StringComparer.Ordinal);

    internal bool hasErrors { get; private set; }

    /// <summary>The code is one word for the sort of fault; the text says what is wrong and what to do.</summary>
    public void Error(Place place, string code, string text)
    {
        hasErrors = true;
        m_report.Error(place, code, text);
    }

    /// <summary>Where an object stands that was read here, to report a fault or to tell where one made from it comes from.</summary>
    public Place PlaceOf(object read) => FindPlace(read) ?? new(m_firstRead);

    /// <summary>Tells where an object comes from that code has made, so that faults found later show the line.</summary>
    public T Mark<T>(T made, Place place) where T : class
    {
        m_places.AddOrUpdate(made, place);
        return made;
    }

    internal Place? FindPlace(object read) => m_places.TryGetValue(read, out var place) ? (Place)place : null;

    internal string Ask(string question)
    {
        var answer = m_facts.Ask(question);
        lock (answers)
            return answers[question] = answer;
    }

    /// <summary>To be called for a type whose fields or values decide over the result.</summary>
    public void DependOn(Type type) => Ask($"type|{ContentTypeName.Of(type)}");

    /// <summary>To be called where a single value of an enum decides, so that others can be added to it: a new text is one.</summary>
    internal void DependOn(Type type, string value) => Ask($"value|{ContentTypeName.Of(type)}|{string.Concat(value.Where(letter => !char.IsWhiteSpace(letter)))}");

    /// <summary>A colour of the interface by its name.</summary>
    internal Color? FindColor(string name) => Color.TryParse(Ask($"color|{name}"), out var color) ? color : null;

    /// <summary>The class that content names, or none and what is wrong.</summary>
    internal Type? FindType(string name, Type wanted, out string problem)
    {
        Ask($"class|{name}|{ContentTypeName.Of(wanted)}");
        return ContentTypes.Find(name, wanted, out problem);
    }

    public byte[] Bytes(string path)
    {
        if (m_firstRead == "")
            m_firstRead = path;
        if (!Exists(path))
            throw new ContentException(new(m_firstRead), "MissingFile", $"There is no content file '{path}'.");
        Ask($"file|{path}");
        return File.ReadAllBytes(Path.Combine(m_root, path));
    }

    public bool Exists(string path) => Ask($"exists|{path}") != "";

    public string Text(string path)
    {
        using var reader = new StreamReader(new MemoryStream(Bytes(path)));
        return reader.ReadToEnd();
    }

    /// <summary>All files under content/ that match, sorted by name; * stands for anything but a slash.</summary>
    public IReadOnlyList<string> Files(string folder, string pattern) => Ask($"files|{folder}|{pattern}").Split('|', StringSplitOptions.RemoveEmptyEntries);

    public Node Yaml(string path) => YamlText.Read(Text(path), new(path));

    /// <summary>The rows of a CSV file as objects; columns are the public fields of T.</summary>
    public T[] Rows<T>(string path) => (T[])Make(new ListValue(typeof(T), [.. CsvText.Read(Text(path), path).items.Select(row => BinderFor(path).Bind(row, typeof(T)))]));

    /// <summary>A YAML file as an object.</summary>
    public T Tree<T>(string path) where T : class => (T)Make(BinderFor(path).BindRecord(Yaml(path), typeof(T)) ?? new(typeof(T), new(path), []));

    /// <summary>An asset whose class reads these bytes by itself (<see cref="IBundled{T}"/>), and the assets it uses, by their numbers.</summary>
    public void Add<T>(string bundle, string name, byte[] bytes, Place place, params AssetReference[] uses) where T : Asset, IBundled<T> =>
        Add(new BuiltAsset(bundle, name, typeof(T), new(bytes), BuiltAsset.Pack([place]), place) { references = uses });

    private void Add(BuiltAsset asset)
    {
        lock (assets)
            assets.Add(asset);
    }

    /// <summary>An asset that uses others.</summary>
    internal void Add(string bundle, string name, Type type, ValueWriter writer, Place place, IReadOnlyList<(string path, Type type)>? parts = null) =>
        Add(new BuiltAsset(bundle, name, type, new(writer.Finish()), BuiltAsset.Pack(writer.places), place)
        {
            references = writer.references,
            templateParts = writer.templateParts,
            parts = parts ?? [],
        });

    /// <summary>An object out of fields that code has put together.</summary>
    public object Read(Node node, Type type) => Make(BinderFor(node.place.file).BindRecord(node, type) ?? new(type, node.place, []));

    /// <summary>A table that code has made.</summary>
    public void AddTable(string bundle, string name, DataAsset table) => AddTable(bundle, name, new ObjectValues(this).Of(table, new(m_firstRead)));

    internal void AddTable(string bundle, string name, RecordValue table)
    {
        var writer = new ValueWriter();
        writer.WriteRecord(table);
        Add(bundle, name, table.type, writer, table.place);
    }

    /// <summary>Fills objects from the nodes of this file.</summary>
    internal Binder BinderFor(string path) => new(this, new(path));

    private sealed class Box<T>
    {
        public T value = default!;
    }

    private object Make(object value)
    {
        var type = value is ListValue list ? list.element.MakeArrayType() : ((RecordValue)value).type;
        var box = typeof(Box<>).MakeGenericType(type);
        var field = ContentField.Find(box, nameof(Box<>.value))!;
        var writer = new ValueWriter();
        writer.WriteRecord(new(box, default, [(field, value)]));
        var reader = new ValueReader(writer.Finish()) { created = (number, record) => m_places.Add(record, writer.places[number]) };
        return field.info.GetValue(reader.ReadRecord())!;
    }
}
