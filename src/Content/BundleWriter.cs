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

        var entries = assets.Select(static asset => new BundleFile.Entry(asset.name, ContentTypeName.Of(asset.type), 0, asset.content.length, asset.content.length, check: 0,
            [.. asset.references.Select(static one => new BundleFile.Reference(one.bundle, one.name, ContentTypeName.Of(one.type)))])).ToArray();
        // Aside and renamed: a game that is running keeps the file it has opened.
        using (var stream = File.Create(path + ".new"))
        {
            BundleFile.Write(stream, entries, i => assets[i].content.bytes);
            stream.Write(signature);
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
}
