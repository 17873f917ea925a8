namespace Engine.Platform;

/// <summary>Private files that end with the process.</summary>
public sealed class MemoryFiles : IPrivateFiles
{
    private readonly Dictionary<string, byte[]> m_files = [];

    public string folder { get; } = Path.GetFullPath("/memory"); // with a drive on Windows
    public long freeBytes { get; set; } = long.MaxValue;

    public bool Exists(string name) => m_files.ContainsKey(PathOf(name));
    public byte[] Read(string name) => m_files.TryGetValue(PathOf(name), out var content)
        ? (byte[])content.Clone()
        : throw new FileNotFoundException($"There is no private file '{name}'.");
    public void Write(string name, ReadOnlySpan<byte> content) => m_files[PathOf(name)] = content.ToArray();
    public void Copy(string from, string to) => Write(to, Read(from));
    public void Delete(string name) => m_files.Remove(PathOf(name));

    private string PathOf(string name) => Path.GetFullPath(name, folder);
}
