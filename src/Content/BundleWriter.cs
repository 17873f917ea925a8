namespace Content;

using System.Text;
using Content.Cache;
using Engine;

/// <summary>Writes bundles in the form that <see cref="Bundle"/> opens, with a signature of what they hold at the very end.</summary>
internal static class BundleWriter
{
    /// <summary>Leaves a file alone that holds these assets already and was written by the same code.</summary>
    public static void Write(string path, string code, IReadOnlyList<BuiltAsset> assets)
    {
        var signature = Encoding.ASCII.GetBytes(Facts.Hash(Encoding.UTF8.GetBytes(code + string.Concat(assets.Select(Describe)))));
        if (SignatureOf(path, signature.Length).AsSpan().SequenceEqual(signature))
            return;

        // Offsets count from the start of the file, so the list is written twice: the first time to learn its length.
        var list = List(assets, 0);
        list = List(assets, 8 + list.Length);
        // Aside and renamed: a game that is running keeps the file it has opened.
        using (var writer = new BinaryWriter(File.Create(path + ".new")))
        {
            writer.Write(Bundle.MAGIC);
            writer.Write(list.Length);
            writer.Write(list);
            foreach (var asset in assets)
                writer.Write(asset.content.bytes);
            writer.Write(signature);
        }
        // Windows replaces no file that is open, but lets it be renamed.
        if (OperatingSystem.IsWindows() && File.Exists(path))
            File.Move(path, $"{path}.{Guid.NewGuid()}"); // the next build deletes it
        File.Move(path + ".new", path, overwrite: true);
    }

    private static string Describe(BuiltAsset asset) =>
        $"{asset.name}\n{asset.type}\n{asset.content.hash}\n{string.Join('\n', asset.references.Select(one => $"{one.bundle}/{one.name}/{one.type}"))}\n\n";

    private static byte[] SignatureOf(string path, int length)
    {
        if (!File.Exists(path))
            return [];
        using var file = File.OpenRead(path);
        if (file.Length < length)
            return [];
        file.Position = file.Length - length;
        var signature = new byte[length];
        file.ReadExactly(signature);
        return signature;
    }

    private static byte[] List(IReadOnlyList<BuiltAsset> assets, long offset)
    {
        var list = new MemoryStream();
        var writer = new BinaryWriter(list, Encoding.UTF8);
        writer.Write7BitEncodedInt(assets.Count);
        foreach (var asset in assets)
        {
            writer.Write(asset.name);
            writer.Write(ContentTypeName.Of(asset.type));
            writer.Write(offset);
            writer.Write(asset.content.length);
            writer.Write7BitEncodedInt(asset.references.Count);
            foreach (var reference in asset.references)
            {
                writer.Write(reference.bundle);
                writer.Write(reference.name);
                writer.Write(ContentTypeName.Of(reference.type));
            }
            offset += asset.content.length;
        }
        return list.ToArray();
    }
}
