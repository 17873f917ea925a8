namespace Engine;

using System.Text;
using Microsoft.Win32.SafeHandles;

/// <summary>
/// A file of assets. Opening reads only its list; each asset is read when it is first asked for, and everyone who asks gets
/// the same object. Whoever opens a bundle closes it.
/// </summary>
public sealed class Bundle
{
    public const uint MAGIC = 0x31424950; // "PIB1"

    private static readonly Dictionary<string, Bundle> s_open = [];
    private static readonly Dictionary<string, BundleRequest> s_opening = [];

    private sealed class Entry(string name, string kind, string type, long offset, int length)
    {
        public readonly string name = name, kind = kind, type = type;
        public readonly long offset = offset;
        public readonly int length = length;
        public Asset? loaded;
    }

    private readonly SafeFileHandle m_file;
    private readonly ILookup<string, Entry> m_entries;

    public string path { get; }
    public string name => Path.GetFileName(path);
    public IEnumerable<string> assetNames => m_entries.Select(entries => entries.Key);

    /// <summary>Where bundles lie whose path is not absolute.</summary>
    public static string folder { get; set; } = Path.Combine(AppContext.BaseDirectory, "bundles", "AssetBundle");

    private Bundle(string path, SafeFileHandle file)
    {
        this.path = path;
        m_file = file;
        m_entries = ReadEntries(path, file).ToLookup(entry => entry.name);
    }

    /// <summary>
    /// None if there is no such bundle. One that is open already is the same object, also if it is still being opened
    /// elsewhere.
    /// </summary>
    public static Bundle? Open(string path)
    {
        path = Path.GetFullPath(path, folder);
        return s_open.GetValueOrDefault(path) ?? Register(path, OpenFile(path));
    }

    /// <summary>As <see cref="Open"/>, but the file is read beside the game thread.</summary>
    public static BundleRequest OpenAsync(string path)
    {
        path = Path.GetFullPath(path, folder);
        if (s_open.TryGetValue(path, out var open))
            return new(open);
        if (!s_opening.TryGetValue(path, out var request))
            s_opening[path] = request = new(path, Background.Run(() => OpenFile(path)));
        return request;
    }

    /// <summary>None if the bundle has no asset of this name and kind.</summary>
    public T? Load<T>(string asset) where T : Asset
    {
        var entry = Find(asset, typeof(T));
        if (entry is null)
            return null;
        if (!entry.loaded.IsAlive())
            entry.loaded = AssetKinds.Load(Read(entry));
        return (T)entry.loaded;
    }

    /// <summary>As <see cref="Load"/>, but read beside the game thread.</summary>
    public AssetRequest LoadAsync<T>(string asset) where T : Asset
    {
        var entry = Find(asset, typeof(T));
        if (entry is null || entry.loaded.IsAlive())
            return new(entry?.loaded);
        var job = Background.Run(() => AssetKinds.Load(Read(entry)));
        return new(() =>
        {
            // Who loaded it at once in the meantime has won: all get the same object.
            if (job.isDone && !entry.loaded.IsAlive())
                entry.loaded = Result(job);
            return (job.isDone, entry.loaded);
        });
    }

    /// <summary>What was loaded stays usable unless it is to be destroyed too.</summary>
    public void Close(bool destroyLoaded)
    {
        s_open.Remove(path);
        m_file.Dispose();
        if (!destroyLoaded)
            return;
        foreach (var entry in m_entries.SelectMany(entries => entries))
            if (entry.loaded.IsAlive())
                entry.loaded.Unload();
    }

    internal static Bundle? Finish(string path, Background.Job<Bundle?> job)
    {
        s_opening.Remove(path);
        return Register(path, Result(job));
    }

    private static T? Result<T>(Background.Job<T> job)
    {
        if (job.error is { } error)
            Log.Error(error, "Loading from a bundle");
        return job.result;
    }

    private static Bundle? Register(string path, Bundle? opened)
    {
        if (s_open.TryGetValue(path, out var earlier))
        {
            opened?.m_file.Dispose();
            return earlier;
        }
        if (opened is not null)
            s_open[path] = opened;
        return opened;
    }

    private static Bundle? OpenFile(string path) =>
        File.Exists(path) ? new(path, File.OpenHandle(path, FileMode.Open, FileAccess.Read, FileShare.Read | FileShare.Delete)) : null;

    private static List<Entry> ReadEntries(string path, SafeFileHandle file)
    {
        Span<byte> head = stackalloc byte[8];
        if (RandomAccess.Read(file, head, 0) < 8 || BitConverter.ToUInt32(head) != MAGIC)
            throw new InvalidDataException($"{path} is not a bundle of this game. Build the content again.");
        var list = new byte[BitConverter.ToInt32(head[4..])];
        RandomAccess.Read(file, list, 8);
        using var reader = new BinaryReader(new MemoryStream(list), Encoding.UTF8);
        var entries = new List<Entry>(reader.Read7BitEncodedInt());
        for (var i = 0; i < entries.Capacity; i++)
            entries.Add(new(reader.ReadString(), reader.ReadString(), reader.ReadString(), reader.ReadInt64(), reader.ReadInt32()));
        return entries;
    }

    private Entry? Find(string asset, Type wanted) =>
        m_entries[asset].FirstOrDefault(entry => wanted.IsAssignableFrom(AssetKinds.TypeOf(entry.kind, entry.type)));

    private AssetData Read(Entry entry)
    {
        var bytes = new byte[entry.length];
        for (var done = 0; done < bytes.Length;)
        {
            var read = RandomAccess.Read(m_file, bytes.AsSpan(done), entry.offset + done);
            if (read == 0)
                throw new InvalidDataException($"{path} ends within the asset '{entry.name}'. Build the content again.");
            done += read;
        }
        return new(this, entry.name, entry.kind, entry.type, bytes);
    }
}
