namespace Content.Cache;

using System.Text;
using Content.Values;
using Engine;

/// <summary>
/// What earlier builds have made, for all worktrees of the repository together. A result is taken again if every question of
/// its step is answered as it was then, wherever it was made: a folder named in CONTENT_CACHE serves several clones.
/// </summary>
internal sealed class Store(string folder, Facts facts)
{
    private const int DAYS_KEPT = 14;
    private const long MOST_BYTES = 2L << 30;

    /// <summary>Beside the git data that all worktrees share, without git beside the output, unless CONTENT_CACHE names one.</summary>
    public static string FolderFor(string root, string output)
    {
        if (Environment.GetEnvironmentVariable("CONTENT_CACHE") is { Length: > 0 } named)
            return named;
        for (var directory = new DirectoryInfo(root); directory is not null; directory = directory.Parent)
        {
            var git = Path.Combine(directory.FullName, ".git");
            if (Directory.Exists(git))
                return Path.Combine(git, "content-cache");
            // A worktree has a file that says where its data lie: in "worktrees/NAME" of the shared folder.
            if (File.Exists(git) && File.ReadAllText(git).Trim() is var text && text.StartsWith("gitdir: ") && text.IndexOf("/worktrees/", StringComparison.Ordinal) is > 0 and var end)
                return Path.Combine(text["gitdir: ".Length..end], "content-cache");
        }
        return output + "-cache";
    }

    public IReadOnlyList<BuiltAsset>? Find(string step)
    {
        var variants = new DirectoryInfo(FolderOf(step));
        if (!variants.Exists)
            return null;
        foreach (var variant in variants.EnumerateFiles().OrderByDescending(file => file.LastWriteTimeUtc))
            if (Read(variant) is { } assets)
            {
                if (variant.LastWriteTimeUtc < Now().AddHours(-1))
                    foreach (var file in assets.SelectMany(asset => new[] { asset.content, asset.places }).Select(blob => BlobFile(blob.hash)).Append(variant.FullName))
                        KeepLonger(file);
                return assets;
            }
        return null;
    }

    /// <summary>Keeps what a step has made. Returns the same, but no longer in memory: all of it together is hundreds of megabytes.</summary>
    public IReadOnlyList<BuiltAsset> Add(string step, IReadOnlyDictionary<string, string> answers, IReadOnlyList<BuiltAsset> assets)
    {
        foreach (var asset in assets)
        {
            Write(BlobFile(asset.content.hash), asset.content.bytes);
            Write(BlobFile(asset.places.hash), asset.places.bytes);
        }
        var stream = new MemoryStream();
        var writer = new BinaryWriter(stream, Encoding.UTF8);
        writer.Write(answers.Count);
        foreach (var (question, answer) in answers)
        {
            writer.Write(question);
            writer.Write(answer);
        }
        writer.Write(assets.Count);
        foreach (var asset in assets)
            Write(writer, asset);
        var record = stream.ToArray();
        Write(Path.Combine(FolderOf(step), Facts.Hash(record)), record);
        return [.. assets.Select(asset => asset with { content = Stored(asset.content.hash, asset.content.length), places = Stored(asset.places.hash, asset.places.length) })];
    }

    /// <summary>Packs assets for those who download the game, each only once: all of them together take minutes.</summary>
    public byte[] Pack(byte[] bytes, string type)
    {
        var file = Path.Combine(folder, "packed", facts.Ask($"method|{ContentTypeName.Of(typeof(BundleFile))}|{nameof(BundleFile.Pack)}")[..8], Facts.Hash(bytes));
        if (File.Exists(file))
        {
            KeepLonger(file);
            return File.ReadAllBytes(file) is { Length: > 0 } known ? known : bytes;
        }
        var packed = BundleFile.Pack(bytes, type);
        Write(file, packed.Length < bytes.Length ? packed : []); // What stays as it is need not lie there twice.
        return packed;
    }

    /// <summary>Throws out what no build has used for two weeks, and of the rest the oldest if it takes too much room.</summary>
    public void CleanUp()
    {
        var mark = new FileInfo(Path.Combine(folder, "cleaned"));
        if (!Directory.Exists(folder) || mark.Exists && mark.LastWriteTimeUtc > Now().AddHours(-1))
            return;
        File.WriteAllText(mark.FullName, "");
        var kept = 0L;
        foreach (var file in new DirectoryInfo(folder).EnumerateFiles("*", SearchOption.AllDirectories).OrderByDescending(file => file.LastWriteTimeUtc))
            if (file.LastWriteTimeUtc < Now().AddDays(-DAYS_KEPT) || (kept += file.Length) > MOST_BYTES)
                file.Delete();
    }

    private static void KeepLonger(string file) => File.SetLastWriteTimeUtc(file, Now());

    private static DateTime Now() => TimeProvider.System.GetUtcNow().UtcDateTime;

    private string FolderOf(string step) => Path.Combine(folder, "steps", Facts.Hash(Encoding.UTF8.GetBytes(step)));

    private string BlobFile(string hash) => Path.Combine(folder, "blobs", hash[..2], hash);

    // Aside and renamed: other builds read at the same time.
    private static void Write(string file, byte[] bytes)
    {
        if (File.Exists(file))
        {
            KeepLonger(file);
            return;
        }
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        var aside = $"{file}.{Environment.ProcessId}.{Environment.CurrentManagedThreadId}";
        File.WriteAllBytes(aside, bytes);
        try
        {
            File.Move(aside, file, overwrite: true);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException && File.Exists(file))
        {
            File.Delete(aside); // Windows: another thread was quicker. The name says what is in it.
        }
    }

    private List<BuiltAsset>? Read(FileInfo file)
    {
        try
        {
            using var reader = new BinaryReader(new MemoryStream(File.ReadAllBytes(file.FullName)), Encoding.UTF8);
            for (var left = reader.ReadInt32(); left > 0; left--)
                if (facts.Ask(reader.ReadString()) != reader.ReadString())
                    return null;
            var assets = new List<BuiltAsset>();
            for (var left = reader.ReadInt32(); left > 0; left--)
                assets.Add(ReadAsset(reader));
            return assets.TrueForAll(asset => File.Exists(BlobFile(asset.content.hash)) && File.Exists(BlobFile(asset.places.hash))) ? assets : null;
        }
        catch (Exception error) when (error is IOException or InvalidDataException or FormatException)
        {
            return null; // Damaged or just thrown out: it is made anew.
        }
    }

    private static void Write(BinaryWriter writer, BuiltAsset asset)
    {
        writer.Write(asset.bundle);
        writer.Write(asset.name);
        writer.Write(ContentTypeName.Of(asset.type));
        Write(writer, asset.content);
        Write(writer, asset.places);
        Write(writer, asset.place);
        writer.Write(asset.references.Count);
        foreach (var reference in asset.references)
            Write(writer, reference);
        writer.Write(asset.templateParts.Count);
        foreach (var part in asset.templateParts)
        {
            Write(writer, part.template);
            writer.Write(part.path);
            writer.Write(ContentTypeName.Of(part.type));
        }
        writer.Write(asset.parts.Count);
        foreach (var (path, type) in asset.parts)
        {
            writer.Write(path);
            writer.Write(ContentTypeName.Of(type));
        }
    }

    private BuiltAsset ReadAsset(BinaryReader reader) =>
        new(reader.ReadString(), reader.ReadString(), ReadType(reader), ReadBlob(reader), ReadBlob(reader), ReadPlace(reader))
        {
            references = ReadList(reader, ReadReference),
            templateParts = ReadList(reader, static one => new TemplatePart(ReadReference(one), one.ReadString(), ReadType(one))),
            parts = ReadList(reader, static one => (one.ReadString(), ReadType(one))),
        };

    private static List<T> ReadList<T>(BinaryReader reader, Func<BinaryReader, T> read)
    {
        var list = new List<T>(reader.ReadInt32());
        for (var left = list.Capacity; left > 0; left--)
            list.Add(read(reader));
        return list;
    }

    private static void Write(BinaryWriter writer, Blob blob)
    {
        writer.Write(blob.hash);
        writer.Write(blob.length);
    }

    private Blob ReadBlob(BinaryReader reader) => Stored(reader.ReadString(), reader.ReadInt32());

    private Blob Stored(string hash, int length) => new(hash, length, () => File.ReadAllBytes(BlobFile(hash)));

    private static void Write(BinaryWriter writer, AssetReference reference)
    {
        writer.Write(reference.bundle);
        writer.Write(reference.name);
        writer.Write(ContentTypeName.Of(reference.type));
        Write(writer, reference.place);
    }

    private static AssetReference ReadReference(BinaryReader reader) => new(reader.ReadString(), reader.ReadString(), ReadType(reader), ReadPlace(reader));

    private static void Write(BinaryWriter writer, Place place)
    {
        writer.Write(place.file);
        writer.Write(place.line);
        writer.Write(place.column);
    }

    private static Place ReadPlace(BinaryReader reader) => new(reader.ReadString(), reader.ReadInt32(), reader.ReadInt32());

    private static Type ReadType(BinaryReader reader) => ContentTypeName.Find(reader.ReadString());
}
