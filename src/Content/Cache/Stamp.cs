namespace Content.Cache;

using System.Text;

/// <summary>
/// Tells at a glance that nothing at all has changed since the last build: no file of the content and none of this program,
/// by size and time.
/// </summary>
internal sealed class Stamp(string root, string output)
{
    private readonly string m_file = output + ".stamp";
    private readonly string m_content = Describe(root, "*", SearchOption.AllDirectories);

    public string program { get; } = Describe(AppContext.BaseDirectory, "*.dll", SearchOption.TopDirectoryOnly);

    public bool isFresh => Directory.Exists(output) && File.Exists(m_file) && File.ReadAllText(m_file) == m_content + program;

    /// <summary>To be called only when everything has been written.</summary>
    public void Set() => File.WriteAllText(m_file, m_content + program);

    private static string Describe(string folder, string pattern, SearchOption option)
    {
        var files = Directory.Exists(folder) ? new DirectoryInfo(folder).EnumerateFiles(pattern, option) : [];
        return Facts.Hash(Encoding.UTF8.GetBytes(string.Join('\n', files.Select(file => $"{file.FullName}|{file.Length}|{file.LastWriteTimeUtc.Ticks}").Order(StringComparer.Ordinal))));
    }
}
