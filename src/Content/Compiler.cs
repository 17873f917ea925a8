namespace Content;

using System.Reflection;
using Content.Text;

/// <summary>Compiles a content folder into bundles.</summary>
public sealed class Compiler(string root, string output)
{
    private static readonly Type[] s_types = typeof(Compiler).Assembly.GetTypes();

    private static readonly Dictionary<string, ContentKind> s_kinds = s_types
        .SelectMany(type => type.GetCustomAttributes<KindAttribute>().Select(kind => (kind.name, type)))
        .ToDictionary(pair => pair.name, pair => (ContentKind)Activator.CreateInstance(pair.type)!);

    private static readonly DerivedContent[] s_derived = [.. s_types
        .Where(type => type.IsSubclassOf(typeof(DerivedContent)) && !type.IsAbstract)
        .Select(type => (DerivedContent)Activator.CreateInstance(type)!)];

    private readonly Report m_report = new();

    public Report Compile()
    {
        var files = Directory.Exists(root) ? Directory.EnumerateFiles(root, "*", SearchOption.AllDirectories) : [];
        var steps = files.Select(file => new ContentFile(Path.GetRelativePath(root, file).Replace('\\', '/')))
            .Order(Comparer<ContentFile>.Create((a, b) => string.CompareOrdinal(a.path, b.path)))
            .Select(file => (Action<ContentBuild>)(build => CompileFile(file, build)))
            .Concat(s_derived.Select(derived => (Action<ContentBuild>)derived.Build));
        var assets = steps.AsParallel().AsOrdered().SelectMany(Run).ToList();

        assets = new Linker(m_report, assets).Link();
        if (!m_report.hasErrors)
            new Checks(m_report, assets).Run();
        if (!m_report.hasErrors)
            Write([.. assets, .. ManifestWriter.Write(assets)]);
        return m_report;
    }

    private IReadOnlyList<BuiltAsset> Run(Action<ContentBuild> step)
    {
        var build = new ContentBuild(root, m_report);
        try
        {
            step(build);
        }
        catch (ContentException error)
        {
            m_report.Error(error.place, error.code, error.Message);
        }
        return build.assets;
    }

    private static void CompileFile(ContentFile file, ContentBuild build)
    {
        if (s_kinds.TryGetValue(file.folder + "/", out var ofFolder))
        {
            ofFolder.Compile(file, build);
            return;
        }
        // Rows are read by the files that name them.
        if (file.ending is ".csv" or ".md")
            return;
        var kind = file.ending;
        if (kind == ".yaml")
            kind = build.Yaml(file.path) is FieldsNode { fields: [var first, ..] } ? first.key.text : "";
        if (s_kinds.TryGetValue(kind, out var found))
            found.Compile(file, build);
        else
            build.Error(new(file.path), "UnknownKind", $"Nothing compiles '{kind}'. There are {string.Join(", ", s_kinds.Keys.Order())}.");
    }

    private void Write(List<BuiltAsset> assets)
    {
        var folder = Path.Combine(output, "AssetBundle");
        Directory.CreateDirectory(folder);
        foreach (var bundle in assets.GroupBy(asset => asset.bundle))
            WriteIfChanged(Path.Combine(folder, bundle.Key), BundleWriter.Write([.. bundle]));
    }

    // An untouched file keeps its time, so that nothing after this copies it again.
    private static void WriteIfChanged(string path, byte[] bytes)
    {
        if (!File.Exists(path) || !File.ReadAllBytes(path).AsSpan().SequenceEqual(bytes))
            File.WriteAllBytes(path, bytes);
    }
}
