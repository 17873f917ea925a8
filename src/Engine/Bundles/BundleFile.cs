namespace Engine;

using System.Text;
using Microsoft.Win32.SafeHandles;

/// <summary>
/// The file behind a bundle: "PIB1", the length of the list, the list of assets, then their bytes one after another.
/// </summary>
internal sealed class BundleFile : IDisposable
{
    private readonly SafeFileHandle m_handle;

    public readonly string path;
    public readonly Entry[] entries;

    /// <summary>An asset in the list, with the assets of any bundle that it uses.</summary>
    public sealed record Entry(string name, string type, long offset, int length, Reference[] references);

    public sealed record Reference(string bundle, string name, string type);

    private BundleFile(string path)
    {
        this.path = path;
        m_handle = File.OpenHandle(path, FileMode.Open, FileAccess.Read, FileShare.Read | FileShare.Delete);
        var head = Read(0, 8);
        if (BitConverter.ToUInt32(head) != Bundle.MAGIC)
            throw new InvalidDataException($"{path} is not a bundle of this game. Build the content again.");

        using var reader = new BinaryReader(new MemoryStream(Read(8, BitConverter.ToInt32(head, 4))), Encoding.UTF8);
        entries = new Entry[reader.Read7BitEncodedInt()];
        for (var i = 0; i < entries.Length; i++)
        {
            var (name, type, offset, length) = (reader.ReadString(), reader.ReadString(), reader.ReadInt64(), reader.ReadInt32());
            var references = new Reference[reader.Read7BitEncodedInt()];
            for (var r = 0; r < references.Length; r++)
                references[r] = new(reader.ReadString(), reader.ReadString(), reader.ReadString());
            entries[i] = new(name, type, offset, length, references);
        }
    }

    /// <summary>None if there is no such file.</summary>
    public static BundleFile? Open(string path) => File.Exists(path) ? new(path) : null;

    public byte[] Read(Entry entry) => Read(entry.offset, entry.length);

    public void Dispose() => m_handle.Dispose();

    private byte[] Read(long offset, int length)
    {
        var bytes = new byte[length];
        for (var done = 0; done < length;)
        {
            var read = RandomAccess.Read(m_handle, bytes.AsSpan(done), offset + done);
            if (read == 0)
                throw new InvalidDataException($"{path} ends too early. Build the content again.");
            done += read;
        }
        return bytes;
    }
}
