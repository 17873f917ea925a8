namespace Content;

using Engine;

using System.Text;

/// <summary>Writes bundles in the form that <see cref="Bundle"/> opens.</summary>
internal static class BundleWriter
{
    public static byte[] Write(IReadOnlyList<BuiltAsset> assets)
    {
        // Offsets count from the start of the file, so the list is written twice: the first time to learn its length.
        var list = List(assets, 0);
        list = List(assets, 8 + list.Length);
        var file = new MemoryStream();
        var writer = new BinaryWriter(file);
        writer.Write(Bundle.MAGIC);
        writer.Write(list.Length);
        writer.Write(list);
        foreach (var asset in assets)
            writer.Write(asset.bytes);
        return file.ToArray();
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
            writer.Write(asset.bytes.Length);
            writer.Write7BitEncodedInt(asset.references.Count);
            foreach (var reference in asset.references)
            {
                writer.Write(reference.bundle);
                writer.Write(reference.name);
                writer.Write(ContentTypeName.Of(reference.type));
            }
            offset += asset.bytes.Length;
        }
        return list.ToArray();
    }
}
