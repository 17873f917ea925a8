namespace Kelvo.Save;

using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

/// <summary>A growing row of bytes. All numbers of the format are little-endian, as on every machine that the game runs on.</summary>
internal sealed class RecordWriter(int capacity = 256)
{
    private byte[] m_bytes = new byte[capacity];

    public int position { get; private set; }
    public ReadOnlySpan<byte> written => m_bytes.AsSpan(0, position);

    /// <summary>Takes back what was written from there on.</summary>
    public void Clear(int position = 0) => this.position = position;

    /// <summary>The next bytes, to be filled by the caller: they may hold anything.</summary>
    public Span<byte> Append(int count)
    {
        var start = position;
        position += count;
        if (position > m_bytes.Length)
            Array.Resize(ref m_bytes, Math.Max(position, m_bytes.Length * 2));
        return m_bytes.AsSpan(start, count);
    }

    public void Write<T>(T value) where T : unmanaged => MemoryMarshal.Write(Append(Unsafe.SizeOf<T>()), value);

    public void WriteAt(int position, int value) => MemoryMarshal.Write(m_bytes.AsSpan(position), value);

    public void Overwrite(int position, ReadOnlySpan<byte> bytes) => bytes.CopyTo(m_bytes.AsSpan(position, bytes.Length));

    /// <summary>The table that tells how far each entry lies from the start of what holds it. Filled with zeros.</summary>
    public int ReserveOffsets(int count)
    {
        var start = position;
        Append(count * sizeof(int)).Clear();
        return start;
    }
}
