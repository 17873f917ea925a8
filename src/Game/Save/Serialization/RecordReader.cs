namespace Kelvo.Save;

using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

/// <summary>
/// Reads bytes that anybody may have made: nothing is taken from them or allocated for them before it is sure to lie inside.
/// What does not is an <see cref="InvalidDataException"/>.
/// </summary>
internal ref struct RecordReader(ReadOnlySpan<byte> bytes, int position, bool mustBeComplete)
{
    private readonly ReadOnlySpan<byte> m_bytes = bytes;
    private int m_end = bytes.Length;

    public int position { get; private set; } = position;

    /// <summary>Refuses records that lack something the game takes for granted.</summary>
    public bool mustBeComplete { get; } = mustBeComplete;

    /// <summary>Something was laid out in another way than this program would write it.</summary>
    public bool isUnusual { get; set; }

    public T Read<T>() where T : unmanaged => MemoryMarshal.Read<T>(Take(Unsafe.SizeOf<T>()));

    public ReadOnlySpan<byte> Take(int count)
    {
        if (count < 0 || count > m_end - position)
            throw Damaged($"{count} bytes are announced, {m_end - position} are left");
        position += count;
        return m_bytes.Slice(position - count, count);
    }

    /// <summary>Reads the number of entries. Each takes up that many bytes at least, so no number can be too large to allocate.</summary>
    public int ReadCount(int entrySize)
    {
        var count = Read<int>();
        if (count < 0 || count > (m_end - position) / entrySize)
            throw Damaged($"{count} entries are announced, which is more than there is room for");
        return count;
    }

    /// <summary>Null, or the part that a size at this place announces, the size included. The reader stands behind the size.</summary>
    public Part? EnterPart()
    {
        var start = position;
        var size = Read<int>();
        if (size == -1)
            return null;
        if (size < sizeof(int) || size > m_end - start)
            throw Damaged($"a part of {size} bytes is announced, {m_end - start} are left");
        var part = new Part(start, start + size, m_end);
        m_end = part.end;
        return part;
    }

    /// <summary>Goes on behind the part, whatever has been read of it.</summary>
    public void LeavePart(Part part)
    {
        isUnusual |= position != part.end;
        position = part.end;
        m_end = part.outerEnd;
    }

    /// <summary>
    /// Goes to an entry of a part. Entries have to follow one another: if they could overlap, a small file could unfold into
    /// more than fits into memory.
    /// </summary>
    public void GoTo(Part part, int offset)
    {
        if (offset < position - part.start || offset >= part.end - part.start)
            throw Damaged($"an entry is said to lie at {offset} of a part of {part.end - part.start} bytes, outside of it or over another entry");
        isUnusual |= part.start + offset != position;
        position = part.start + offset;
    }

    public readonly InvalidDataException Damaged(string fault) => new($"Damaged data at byte {position}: {fault}.");

    public readonly record struct Part(int start, int end, int outerEnd);
}
