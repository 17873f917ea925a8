/*
 * Stores arrays and lists in one of two layouts. Scalars lie back to back behind a count, while
 * entries of varying size get a part with its size, their count and a table of offsets.
 * ListFormatter only converts to and from an array and hands the work to either of the two, so a
 * list and an array with the same entries give the same bytes.
 */
namespace Kelvo.Save;

using System.Reflection;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

/// <summary>Numbers back to back behind their count.</summary>
internal sealed class ScalarArrayFormatter<T> : Formatter<T[]?> where T : unmanaged
{
    public override void Write(RecordWriter writer, T[]? value)
    {
        writer.Write(value?.Length ?? -1);
        if (value != null)
            MemoryMarshal.AsBytes<T>(value).CopyTo(writer.Append(value.Length * Unsafe.SizeOf<T>()));
    }

    public override T[]? Read(ref RecordReader reader)
    {
        var count = reader.Read<int>();
        if (count == -1)
            return null;
        // Keeps the byte count below from overflowing: for int the limit is 536870911 entries, and
        // one more would make count * 4 negative.
        if (count < 0 || count > int.MaxValue / Unsafe.SizeOf<T>())
            throw reader.Damaged($"a list of {count} entries is announced");
        return MemoryMarshal.Cast<byte, T>(reader.Take(count * Unsafe.SizeOf<T>())).ToArray();
    }
}

/// <summary>Entries of any size, found through a table of their offsets.</summary>
internal sealed class ArrayFormatter<T>(NullabilityInfo? nullability) : Formatter<T[]?> where T : class
{
    private readonly Formatter<T?> m_entry = Formatter.Create<T?>(nullability);
    /// <summary>
    /// Without nullability information this is true, so null entries are then accepted.
    /// </summary>
    private readonly bool m_mayHoldNull = nullability?.ReadState != NullabilityState.NotNull;

    public override void Write(RecordWriter writer, T[]? value)
    {
        if (value == null)
        {
            writer.Write(-1);
            return;
        }
        var start = writer.ReserveOffsets(2 + value.Length);
        for (var i = 0; i < value.Length; i++)
        {
            // Offsets count from the start of the part, behind its size and count: that of entry 0
            // lies at start + 8, that of entry 1 at start + 12. It has to be noted before the
            // entry moves the position on.
            writer.WriteAt(start + 8 + i * 4, writer.position - start);
            m_entry.Write(writer, value[i]);
        }
        writer.WriteAt(start, writer.position - start);
        writer.WriteAt(start + 4, value.Length);
    }

    public override T[]? Read(ref RecordReader reader)
    {
        if (reader.EnterPart() is not { } part)
            return null;
        var count = reader.ReadCount(entrySize: 8); // its offset, and at least a size
        var offsets = MemoryMarshal.Cast<byte, int>(reader.Take(count * 4));
        var value = new T[count];
        for (var i = 0; i < count; i++)
        {
            reader.GoTo(part, offsets[i]);
            value[i] = m_entry.Read(ref reader)!;
            // A null entry is an error only if the reader insists on completeness and the declared
            // type rules null out; otherwise it stays in the array.
            if (value[i] == null && reader.mustBeComplete && !m_mayHoldNull)
                throw reader.Damaged($"entry {i} of a list of {typeof(T).Name} is missing");
        }
        reader.LeavePart(part);
        return value;
    }
}

internal sealed class ListFormatter<T>(Formatter<T[]?> array) : Formatter<List<T>?>
{
    public override void Write(RecordWriter writer, List<T>? value) => array.Write(writer, value?.ToArray());
    public override List<T>? Read(ref RecordReader reader) => array.Read(ref reader) is { } value ? [.. value] : null;
}
