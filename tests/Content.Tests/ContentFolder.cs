namespace Content.Tests;

using Engine;

/// <summary>A content folder of its own with a few files, compiled into bundles beside it, and a game that opens them.</summary>
public sealed class ContentFolder : IDisposable
{
    private readonly string m_root = Directory.CreateTempSubdirectory("content").FullName;
    private readonly Session m_session = Session.Begin();

    public ContentFolder(params (string path, string text)[] files)
    {
        foreach (var (path, text) in files)
            Write(path, text);
    }

    public void Write(string path, string text)
    {
        var file = Path.Combine(m_root, "content", path);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, text);
    }

    public void Delete(string path) => File.Delete(Path.Combine(m_root, "content", path));

    /// <summary>As if nobody had built for so long.</summary>
    public void AgeStore(int days)
    {
        foreach (var file in new DirectoryInfo(Path.Combine(m_root, "store")).EnumerateFiles("*", SearchOption.AllDirectories))
            file.LastWriteTimeUtc = file.LastWriteTimeUtc.AddDays(-days);
    }

    /// <summary>Returns the errors.</summary>
    public IReadOnlyList<string> Compile()
    {
        var compiler = new Compiler(Path.Combine(m_root, "content"), Path.Combine(m_root, "bundles"), Path.Combine(m_root, "store")) 
        {
            derived = derived,
            checkedBy = "Engine Content.Tests",
        };
        var errors = compiler.Compile().errors.ToList();
        ranSteps = compiler.ranSteps;
        return errors;
    }

    public DerivedContent[] derived { get; init; } = [];

    /// <summary>How many steps the last compilation had to run.</summary>
    public int ranSteps { get; private set; }

    public T? Load<T>(string bundle, string asset) where T : Asset => Open(bundle).Load<T>(asset);

    public Bundle Open(string bundle)
    {
        Assert.Empty(Compile());
        return Bundle.Open(Path.Combine(m_root, "bundles", "AssetBundle", bundle))!;
    }

    public void Dispose()
    {
        m_session.Dispose();
        Directory.Delete(m_root, true);
    }
}
