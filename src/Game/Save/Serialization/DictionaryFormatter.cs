/*
 * Stores the hash table behind a map slot by slot, so that a map read from a save keeps its
 * buckets and chains. Write asks the map for its table and puts down a size, the number of used
 * slots, the buckets, and an inner part that begins with the offsets of the slots. Read takes them
 * in the same order and leaves it to FromTable to judge the links.
 */
namespace Kelvo.Save;

/// <summary>The hash table of a <see cref="RecordDictionary{T}"/>, as it stands in memory.</summary>
internal sealed class DictionaryFormatter<T> : Formatter<RecordDictionary<T>?> where T : class, new()
{
    private readonly ScalarArrayFormatter<int> m_buckets = new();
    private readonly ObjectFormatter<T> m_entry = new();

    public override void Write(RecordWriter writer, RecordDictionary<T>? value)
    {
        if (value == null)
        {
            writer.Write(-1);
            return;
        }
        // Asked for once: ToTable may relink a map that came from a file, and the buckets only fit
        // the slots of the same answer.
        var table = value.ToTable();
        var start = writer.position;
        writer.Write(0);
        writer.Write(table.used);
        m_buckets.Write(writer, table.buckets);

        var list = writer.ReserveOffsets(2 + table.slots.Length);
        // Removed and unused slots are written too, since buckets and next name slots by index.
        // Their null value still takes up a size of -1.
        for (var i = 0; i < table.slots.Length; i++)
        {
            ref var slot = ref table.slots[i];
            writer.WriteAt(list + 8 + i * 4, writer.position - list);
            writer.Write(slot.hash);
            writer.Write(slot.next);
            writer.Write(slot.key);
            m_entry.Write(writer, slot.value);
        }
        writer.WriteAt(list, writer.position - list);
        writer.WriteAt(list + 4, table.slots.Length);
        writer.WriteAt(start, writer.position - start);
    }

    public override RecordDictionary<T>? Read(ref RecordReader reader)
    {
        if (reader.EnterPart() is not { } part)
            return null;
        var used = reader.Read<int>();
        var buckets = m_buckets.Read(ref reader);
        if (reader.EnterPart() is not { } list)
            throw reader.Damaged("a table has no slots");

        var slots = new RecordDictionary<T>.Slot[reader.ReadCount(entrySize: 20)]; // offset, hash, next, key, and at least a size
        var offsets = System.Runtime.InteropServices.MemoryMarshal.Cast<byte, int>(reader.Take(slots.Length * 4));
        for (var i = 0; i < slots.Length; i++)
        {
            reader.GoTo(list, offsets[i]);
            slots[i] = new() { hash = reader.Read<int>(), next = reader.Read<int>(), key = reader.Read<int>(), value = m_entry.Read(ref reader) };
        }
        reader.LeavePart(list);
        reader.LeavePart(part);
        // Buckets stored as null become an empty array, which FromTable refuses like any other
        // whose length differs from the slots.
        return RecordDictionary<T>.FromTable(new(buckets ?? [], slots, used)) ?? throw reader.Damaged($"the table of {typeof(T).Name} is not linked as it should be");
    }
}
