namespace Kelvo.Save;

using System.Runtime.CompilerServices;

/// <summary>
/// Turns records into bytes and back: saves, skills, stones and packs. A record that was read and not changed gives the bytes
/// that it was read from, also if an older or newer version of the game had written them.
/// </summary>
public static class Serializer
{
    // What was laid out in another way than this version would do it, by the record that was read from it.
    private static readonly ConditionalWeakTable<object, byte[]> s_unusual = [];

    public static byte[] Serialize<T>(T? record) where T : class
    {
        var writer = new RecordWriter();
        Write(writer, record);
        return writer.written.ToArray();
    }

    internal static void Write<T>(RecordWriter writer, T? record) where T : class
    {
        var start = writer.position;
        Of<T>.formatter.Write(writer, record);
        if (record != null && s_unusual.TryGetValue(record, out var source) && writer.written[start..].SequenceEqual(Rewrite<T>(source)))
        {
            writer.Clear(start);
            source.CopyTo(writer.Append(source.Length));
        }
    }

    /// <summary>
    /// The record that starts at the offset; null if a null was stored. Bytes that hold none are an
    /// <see cref="InvalidDataException"/>.
    /// </summary>
    /// <param name="mustBeComplete">Refuse a record in which something is null or of another length than the game relies on.</param>
    public static T? Deserialize<T>(ReadOnlySpan<byte> bytes, int offset = 0, bool mustBeComplete = false) where T : class
    {
        var reader = new RecordReader(bytes, offset, mustBeComplete);
        var record = Of<T>.formatter.Read(ref reader);
        if (record != null && reader.isUnusual)
            s_unusual.Add(record, bytes[offset..reader.position].ToArray());
        return record;
    }

    /// <summary>Prepares a type ahead of its first use, which takes a while.</summary>
    internal static void Prepare(Type record) => RuntimeHelpers.RunClassConstructor(typeof(Of<>).MakeGenericType(record).TypeHandle);

    private static ReadOnlySpan<byte> Rewrite<T>(byte[] source) where T : class
    {
        var reader = new RecordReader(source, 0, false);
        var writer = new RecordWriter();
        Of<T>.formatter.Write(writer, Of<T>.formatter.Read(ref reader));
        return writer.written;
    }

    private static class Of<T> where T : class
    {
        public static readonly Formatter<T?> formatter = Formatter.Create<T?>();
    }
}
