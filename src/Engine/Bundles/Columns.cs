namespace Engine;

using System.Buffers;
using System.Numerics;

/// <summary>
/// Many numbers of either sign, most of them small, in bytes that pack well: first the lowest byte of all of them, then the next,
/// for as long as any needs one.
/// </summary>
internal static class Columns
{
    public static void Write(BinaryWriter writer, ReadOnlySpan<int> numbers)
    {
        var most = 0u;
        foreach (var number in numbers)
            most |= Fold(number);
        var size = (39 - BitOperations.LeadingZeroCount(most)) / 8;
        writer.Write((byte)size);
        var column = new byte[numbers.Length];
        for (var shift = 0; shift < size * 8; shift += 8)
        {
            for (var i = 0; i < column.Length; i++)
                column[i] = (byte)(Fold(numbers[i]) >> shift);
            writer.Write(column);
        }
    }

    /// <summary>Fills the whole span. False if all are 0.</summary>
    public static bool Read(BinaryReader reader, Span<int> numbers)
    {
        var size = reader.ReadByte();
        if (size == 0)
            numbers.Clear();
        var kept = ArrayPool<byte>.Shared.Rent(numbers.Length);
        var column = kept.AsSpan(0, numbers.Length);
        for (var shift = 0; shift < size * 8; shift += 8)
        {
            reader.BaseStream.ReadExactly(column);
            for (var i = 0; i < column.Length; i++)
                numbers[i] = shift == 0 ? column[i] : numbers[i] | column[i] << shift;
        }
        ArrayPool<byte>.Shared.Return(kept);
        foreach (ref var number in numbers)
            number = (int)((uint)number >> 1) ^ -(number & 1);
        return size > 0;
    }

    /// <summary>The sign moves into the lowest bit, so that small numbers stay small.</summary>
    private static uint Fold(int number) => (uint)(number << 1 ^ number >> 31);
}
