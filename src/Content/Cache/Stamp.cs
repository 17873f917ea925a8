namespace Content.Cache;

using System.Text;

/// <summary>
/// Tells at a glance that nothing at all has changed since the last build: no file of the content and none of this program,
/// by size and time.
/// </summary>
internal sealed class Stamp(string root, string output)
{
    private readonly string m_file = output + ".stamp";
    private readonly string m_now = Describe(root);

    public bool isFresh => Directory.Exists(output) && File.Exists(m_file) && File.ReadAllText(m_file) == m_now;

    /// <summary>To be called only when everything has been written.</summary>
    public void Set() => File.WriteAllText(m_file, m_now);

    private static string Describe(string root)
    {
        var text = new StringBuilder();
        foreach (var folder in new DirectoryInfo[] { new(root), new(AppContext.BaseDirectory) })
            if (folder.Exists)
                foreach (var file in folder.EnumerateFiles("*", folder.FullName == root ? SearchOption.AllDirectories : SearchOption.TopDirectoryOnly).OrderBy(file => file.FullName, StringComparer.Ordinal))
                    text.Append(file.FullName).Append('|').Append(file.Length).Append('|').Append(file.LastWriteTimeUtc.Ticks).Append('\n');
        return Facts.Hash(Encoding.UTF8.GetBytes(text.ToString()));
    }
}
