namespace Kelvo;

/// <summary>
/// Reads packed records piece by piece, those of skills and of stones. What would reach past the end is refused, so a record that was cut
/// off never yields anything.
/// </summary>
public static class ByteParser
{
    public static int ParseInt(byte[] src, int srcOffset) =>
        src[srcOffset] | src[srcOffset + 1] << 8 | src[srcOffset + 2] << 16 | src[srcOffset + 3] << 24;

    /// <summary>The same, and goes on behind the number.</summary>
    public static int ParseInt(byte[] src, ref int srcOffset)
    {
        var value = ParseInt(src, srcOffset);
        srcOffset += sizeof(int);
        return value;
    }

    /// <summary>Copies a piece out of a record.</summary>
    public static void BlockCopy(out byte[] dst, byte[] src, int srcOffset, int size) => dst = src.AsSpan(srcOffset, size).ToArray();

    /// <summary>The same, and goes on behind the piece.</summary>
    public static void BlockCopy(out byte[] dst, byte[] src, ref int srcOffset, int size)
    {
        BlockCopy(out dst, src, srcOffset, size);
        srcOffset += size;
    }
}
