namespace Content;

using System.Reflection;
using Content.Cache;
using Content.Models;
using Content.Text;
using Engine;

/// <summary>
/// Compiles a content folder into bundles. Each file and each derivation is a step of its own; a step runs only if something
/// has changed that it asked for the last time.
/// </summary>
public sealed class Compiler
{
    private static readonly Type[] s_types = typeof(Compiler).Assembly.GetTypes();

    private static readonly Dictionary<string, ContentKind> s_kinds = s_types
        .SelectMany(type => type.GetCustomAttributes<KindAttribute>().Select(kind => (kind.name, type)))
        .ToDictionary(pair => pair.name, pair => (ContentKind)Activator.CreateInstance(pair.type)!);

    /// <summary>They begin first: each keeps a thread busy for seconds, while other long steps share their work among all.</summary>
    private const string SONGS = "sounds_common/music/";

    /// <summary>Bytes. The arrays of pictures, meshes and songs are few and large: left to itself, the runtime would only look at gigabytes of old ones.</summary>
    private const long ENOUGH = 1 << 30;

    private readonly Report m_report = new();
    private readonly string m_root, m_output;
    private readonly Store m_store;

    /// <summary>The store keeps what was made, for the next time; see <see cref="Store"/>.</summary>
    public Compiler(string root, string output, string store)
    {
        (m_root, m_output) = (root, output);
        facts = new(root);
        m_store = new(store, facts);
    }

    /// <summary>All that the compiler knows, unless a test has its own.</summary>
    public IEnumerable<DerivedContent> derived { get; init; } = s_types
        .Where(type => type.IsSubclassOf(typeof(DerivedContent)) && !type.IsAbstract)
        .OrderBy(type => type.FullName, StringComparer.Ordinal)
        .Select(type => (DerivedContent)Activator.CreateInstance(type)!);

    /// <summary>The assemblies whose checks run, with blanks between.</summary>
    public string checkedBy { get; init; } = "Engine Game";

    internal Facts facts { get; }

    /// <summary>How many steps had to run.</summary>
    public int ranSteps => m_ranSteps;
    private int m_ranSteps;

    public static ContentKind? KindOf(string name) => s_kinds.GetValueOrDefault(name);

    public Report Compile()
    {
        var files = Directory.Exists(m_root) ? Directory.EnumerateFiles(m_root, "*", SearchOption.AllDirectories) : [];
        var steps = files.Select(file => Path.GetRelativePath(m_root, file).Replace('\\', '/')).Order(StringComparer.Ordinal)
            .Select(path => (name: path, run: (Action<ContentBuild>)(build => CompileFile(new(path), build))))
            .Concat(derived.Select(one => (name: one.GetType().FullName!, run: (Action<ContentBuild>)(build => Derive(one, build)))))
            .OrderByDescending(step => step.name.StartsWith(SONGS, StringComparison.Ordinal))
            .ToArray();
        var made = new IReadOnlyList<BuiltAsset>[steps.Length];
        // On threads of their own: those of the pool belong to what a step shares out. Otherwise they would go on to new steps, and
        // dozens would lie half done, each with all its memory.
        var next = -1;
        Task.WaitAll([.. Enumerable.Range(0, Environment.ProcessorCount).Select(_ => Task.Factory.StartNew(() =>
        {
            for (int i; (i = Interlocked.Increment(ref next)) < steps.Length;)
            {
                made[i] = m_store.Find(steps[i].name) ?? Run(steps[i].name, steps[i].run);
                if (GC.GetTotalMemory(forceFullCollection: false) > ENOUGH)
                    GC.Collect();
            }
        }, TaskCreationOptions.LongRunning))]);

        var assets = made.SelectMany(some => some).ToList();
        if (!m_report.hasErrors)
            assets = new Linker(m_report, assets).Link();
        if (!m_report.hasErrors)
            new Checks(m_report, facts, m_store, assets, checkedBy).Run();
        if (!m_report.hasErrors)
            Write([.. assets, .. ManifestWriter.Write(assets, new(m_root, m_report, facts))]);
        if (m_ranSteps > 0)
            m_store.CleanUp();
        return m_report;
    }

    private IReadOnlyList<BuiltAsset> Run(string name, Action<ContentBuild> step)
    {
        Interlocked.Increment(ref m_ranSteps);
        var build = new ContentBuild(m_root, m_report, facts);
        try
        {
            step(build);
            if (!build.hasErrors)
                return m_store.Add(name, build.answers, build.assets);
        }
        catch (Exception error) when (error is not OutOfMemoryException)
        {
            foreach (var one in error is AggregateException many ? many.Flatten().InnerExceptions : [error])
                if (one is ContentException fault)
                    build.Error(fault.place, fault.code, fault.Message);
                else if (one is LineException drawing)
                    build.Error(new(drawing.file, drawing.line), "Drawing", drawing.Message);
                else if (!build.hasErrors) // or it comes of what has been told already. One line, so that the build shows it whole; the other steps go on.
                    build.Error(new(name), "Crash", $"The compiler does not cope with this: {one.ToString().ReplaceLineEndings(" ")}");
        }
        return build.assets;
    }

    private static void Derive(DerivedContent derived, ContentBuild build)
    {
        build.Ask($"code|{ContentTypeName.Of(derived.GetType())}");
        derived.Build(build);
    }

    private static void CompileFile(ContentFile file, ContentBuild build)
    {
        if (!Run($"{file.bundle}/") && file.ending is not (".csv" or ".md" or ".ttf") && !Run(file.ending == ".yaml" ? FirstWord() : file.ending))
            build.Error(new(file.path), "UnknownKind", $"Nothing compiles this sort of file. There are {string.Join(", ", s_kinds.Keys.Order())}.");

        bool Run(string name)
        {
            build.Ask($"kind|{name}");
            if (KindOf(name) is not { } kind)
                return false;
            build.Ask($"code|{ContentTypeName.Of(kind.GetType())}");
            kind.Compile(file, build);
            return true;
        }

        string FirstWord() => build.Yaml(file.path) is FieldsNode { fields: [var first, ..] } ? first.key.text : "";
    }

    private void Write(List<BuiltAsset> assets)
    {
        var folder = Path.Combine(m_output, "AssetBundle");
        Directory.CreateDirectory(folder);
        var bundles = assets.ToLookup(asset => asset.bundle);
        foreach (var old in Directory.GetFiles(folder).Where(file => !bundles.Contains(Path.GetFileName(file))))
            File.Delete(old);
        var code = facts.Ask($"code|{ContentTypeName.Of(typeof(BundleWriter))}");
        Parallel.ForEach(bundles, bundle => BundleWriter.Write(Path.Combine(folder, bundle.Key), code, [.. bundle.OrderBy(asset => asset.name, StringComparer.Ordinal).ThenBy(asset => asset.type.FullName, StringComparer.Ordinal)]));
    }
}
