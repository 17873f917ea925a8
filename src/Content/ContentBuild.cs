namespace Content;

using Content.Text;
using Content.Values;
using Engine;

/// <summary>One finished asset on its way into a bundle.</summary>
public sealed record BuiltAsset(string bundle, string name, Type type, byte[] bytes, Place place)
{
    public IReadOnlyList<AssetReference> references { get; init; } = [];

    public IReadOnlyList<TemplatePart> templateParts { get; init; } = [];

    /// <summary>For templates: what stands at each path below the root, so that others can point at it.</summary>
    public ILookup<string, Type>? parts { get; init; }

    /// <summary>Where its records come from, so that a check can show the line.</summary>
    public IReadOnlyList<Place> places { get; init; } = [];
}

/// <summary>What a kind or a derivation may ask for and hands over: everything it reads goes through here.</summary>
public sealed class ContentBuild(string root, Report report)
{
    private readonly string m_root = root;
    private string m_firstRead = "";

    public readonly List<BuiltAsset> assets = [];

    /// <summary>The code is one word for the sort of fault; the text says what is wrong and what to do.</summary>
    public void Error(Place place, string code, string text) => report.Error(place, code, text);

    public byte[] Bytes(string path)
    {
        if (m_firstRead == "")
            m_firstRead = path;
        if (!Exists(path))
            throw new ContentException(new(m_firstRead), "MissingFile", $"There is no content file '{path}'.");
        return File.ReadAllBytes(Path.Combine(m_root, path));
    }

    public bool Exists(string path) => File.Exists(Path.Combine(m_root, path));

    public string Text(string path)
    {
        using var reader = new StreamReader(new MemoryStream(Bytes(path)));
        return reader.ReadToEnd();
    }

    /// <summary>All files under content/ that match, sorted by name; * stands for anything but a slash.</summary>
    public IReadOnlyList<string> Files(string folder, string pattern)
    {
        var directory = Path.Combine(m_root, folder);
        return Directory.Exists(directory)
            ? [.. Directory.EnumerateFiles(directory, pattern).Select(file => Path.GetRelativePath(m_root, file).Replace('\\', '/')).Order(StringComparer.Ordinal)]
            : [];
    }

    public Node Yaml(string path) => YamlText.Read(Text(path), new(path));

    /// <summary>The rows of a CSV file as objects; columns are the public fields of T.</summary>
    public T[] Rows<T>(string path) => (T[])Make(new ListValue(typeof(T), [.. CsvText.Read(Text(path), path).items.Select(row => BinderFor(path).Bind(row, typeof(T)))]));

    /// <summary>A YAML file as an object.</summary>
    public T Tree<T>(string path) where T : class => (T)Make(BinderFor(path).BindRecord(Yaml(path), typeof(T)) ?? new(typeof(T), new(path), []));

    /// <summary>An asset whose class reads these bytes by itself (<see cref="IBundled{T}"/>).</summary>
    public void Add<T>(string bundle, string name, byte[] bytes, Place place) where T : Asset, IBundled<T> => assets.Add(new(bundle, name, typeof(T), bytes, place));

    /// <summary>An asset that uses others.</summary>
    internal void Add(string bundle, string name, Type type, ValueWriter writer, Place place, ILookup<string, Type>? parts = null) =>
        assets.Add(new(bundle, name, type, writer.Finish(), place)
        {
            places = writer.places,
            references = writer.references,
            templateParts = writer.templateParts,
            parts = parts,
        });

    /// <summary>An object out of fields that code has put together.</summary>
    public object Read(Node node, Type type) => Make(BinderFor(node.place.file).BindRecord(node, type) ?? new(type, node.place, []));

    /// <summary>A table that code has made.</summary>
    public void AddTable(string bundle, string name, DataAsset table) => AddTable(bundle, name, ObjectValues.Of(table, new(m_firstRead)));

    internal void AddTable(string bundle, string name, RecordValue table)
    {
        var writer = new ValueWriter();
        writer.WriteRecord(table);
        Add(bundle, name, table.type, writer, table.place);
    }

    /// <summary>Fills objects from the nodes of this file.</summary>
    internal Binder BinderFor(string path) => new(report, new ContentFile(path).bundle, file =>
    {
        var rows = Path.Combine(Path.GetDirectoryName(path)!, file.text).Replace('\\', '/');
        if (Exists(rows))
            return CsvText.Read(Text(rows), rows);
        report.Error(file.place, "MissingFile", $"There is no content file '{rows}'.");
        return null;
    });

    private sealed class Box<T>
    {
        public T value = default!;
    }

    private static object Make(object value)
    {
        var type = value is ListValue list ? list.element.MakeArrayType() : ((RecordValue)value).type;
        var box = typeof(Box<>).MakeGenericType(type);
        var field = ContentField.Find(box, nameof(Box<>.value))!;
        var writer = new ValueWriter();
        writer.WriteRecord(new(box, default, [(field, value)]));
        return field.info.GetValue(new ValueReader(writer.Finish()).ReadRecord())!;
    }
}
