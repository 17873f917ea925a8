namespace Engine;

using System.IO.Compression;
using System.Numerics;
using System.Runtime.InteropServices;
using System.Text;
using Microsoft.Win32.SafeHandles;

/// <summary>
/// The file behind a bundle: "PIB2", the length of the list, the list of assets, then their bytes one after another. Those of a
/// published game are packed, one asset at a time; a build leaves them as they are, since it has to be quick.
/// </summary>
public sealed class BundleFile : IDisposable
{
    private sealed class State
    {
        public volatile bool hasFoundDamage;
    }

    private static readonly string s_pictureType = ContentTypeName.Of(typeof(Picture));

    private readonly SafeFileHandle m_handle;

    public readonly string path;
    public readonly Entry[] entries;

    /// <summary>An asset in the list, with the assets of any bundle that it uses. It is packed if it takes fewer bytes than it has.</summary>
    /// <param name="check">Of the bytes that are stored.</param>
    public sealed record Entry(string name, string type, long offset, int length, int stored, uint check, Reference[] references);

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
            var (stored, check) = (reader.ReadInt32(), reader.ReadUInt32());
            var references = new Reference[reader.Read7BitEncodedInt()];
            for (var r = 0; r < references.Length; r++)
                references[r] = new(reader.ReadString(), reader.ReadString(), reader.ReadString());
            entries[i] = new(name, type, offset, length, stored, check, references);
        }
        if (entries is [.., var last] && RandomAccess.GetLength(m_handle) < last.offset + last.stored)
            throw EndsTooEarly();
    }

    /// <summary>None if there is no such file.</summary>
    public static BundleFile? Open(string path) => File.Exists(path) ? new(path) : null;

    /// <summary>
    /// Set once an asset is not what has been written. A game can't go on then: with its next picture or place missing, it would
    /// only end elsewhere.
    /// </summary>
    public static bool hasFoundDamage => Session.Get<State>().hasFoundDamage;

    /// <param name="entries">In the order in which their bytes will lie; their offsets and checks are worked out here.</param>
    /// <param name="storedBytes">What to store for the entry with this index.</param>
    public static void Write(Stream stream, IReadOnlyList<Entry> entries, Func<int, byte[]> storedBytes)
    {
        using var writer = new BinaryWriter(stream, Encoding.UTF8, leaveOpen: true);
        entries = [.. entries.Select((entry, i) => entry with { check = Check(storedBytes(i)) })];
        // Offsets count from the start of the file, so the list is written twice: the first time to learn its length.
        var list = List(entries, 0);
        list = List(entries, 8 + list.Length);
        writer.Write(Bundle.MAGIC);
        writer.Write(list.Length);
        writer.Write(list);
        for (var i = 0; i < entries.Count; i++)
            writer.Write(storedBytes(i));
    }

    /// <summary>The same bundle with its assets packed, for those who download the game.</summary>
    /// <param name="pack">To be <see cref="Pack(byte[], string)"/>, or to know already what it would return.</param>
    public static void Pack(string from, string to, Func<byte[], string, byte[]> pack)
    {
        using var file = new BundleFile(from);
        var packed = new byte[file.entries.Length][];
        Parallel.For(0, packed.Length, i => packed[i] = pack(file.Read(file.entries[i]), file.entries[i].type));
        using var stream = File.Create(to);
        Write(stream, [.. file.entries.Select((entry, i) => entry with { length = entry.type == s_pictureType ? packed[i].Length : entry.length, stored = packed[i].Length })], i => packed[i]);
    }

    /// <exception cref="InvalidDataException">These are not the bytes that were written.</exception>
    public byte[] Read(Entry entry)
    {
        var bytes = Read(entry.offset, entry.stored);
        if (Check(bytes) == entry.check)
        {
            if (entry.stored == entry.length)
                return bytes;
            var unpacked = new byte[entry.length];
            if (BrotliDecoder.TryDecompress(bytes, unpacked, out var written) && written == unpacked.Length)
                return unpacked;
        }
        Session.Get<State>().hasFoundDamage = true;
        throw new InvalidDataException($"{entry.name} in {path} is damaged. Install the game again.");
    }

    /// <summary>Takes a millisecond for 5 MB.</summary>
    private static uint Check(ReadOnlySpan<byte> bytes)
    {
        var check = uint.MaxValue;
        var words = MemoryMarshal.Cast<byte, ulong>(bytes);
        foreach (var word in words)
            check = BitOperations.Crc32C(check, word);
        foreach (var last in bytes[(words.Length * sizeof(ulong))..])
            check = BitOperations.Crc32C(check, last);
        return check;
    }

    /// <param name="type">Of the asset. A picture is packed by itself and unpacked as late as it can be.</param>
    public static byte[] Pack(byte[] bytes, string type)
    {
        if (type == s_pictureType)
            return Picture.PackTighter(bytes);
        var packed = new byte[bytes.Length];
        // A small asset needs no large window: making room for one takes longer than packing.
        var window = Math.Clamp(BitOperations.Log2((uint)bytes.Length) + 1, 10, 22);
        // What barely shrinks, such as sounds, is left alone: it would only take longer to load.
        return BrotliEncoder.TryCompress(bytes, packed, out var written, quality: 11, window) && written < bytes.Length * 9L / 10 ? packed[..written] : bytes;
    }

    private static byte[] List(IReadOnlyList<Entry> entries, long offset)
    {
        var list = new MemoryStream();
        var writer = new BinaryWriter(list, Encoding.UTF8);
        writer.Write7BitEncodedInt(entries.Count);
        foreach (var entry in entries)
        {
            writer.Write(entry.name);
            writer.Write(entry.type);
            writer.Write(offset);
            writer.Write(entry.length);
            writer.Write(entry.stored);
            writer.Write(entry.check);
            writer.Write7BitEncodedInt(entry.references.Length);
            foreach (var reference in entry.references)
            {
                writer.Write(reference.bundle);
                writer.Write(reference.name);
                writer.Write(reference.type);
            }
            offset += entry.stored;
        }
        return list.ToArray();
    }

    public void Dispose() => m_handle.Dispose();

    private byte[] Read(long offset, int length)
    {
        var bytes = GC.AllocateUninitializedArray<byte>(length);
        for (var done = 0; done < length;)
        {
            var read = RandomAccess.Read(m_handle, bytes.AsSpan(done), offset + done);
            if (read == 0)
                throw EndsTooEarly();
            done += read;
        }
        return bytes;
    }

    private InvalidDataException EndsTooEarly() => new($"{path} ends too early. Build the content again.");
}
