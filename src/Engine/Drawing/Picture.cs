namespace Engine;

using System.IO.Compression;
using System.Numerics;
using System.Runtime.InteropServices;

/// <summary>A texture from a bundle: a single picture, or an atlas that many sprites share.</summary>
public sealed class Picture : Texture, IBundled<Picture>, ILoadsAnywhere
{
    /// <summary>As the bundle keeps it.</summary>
    private byte[] m_packed = [];
    private byte[]? m_pixels;

    /// <summary>Bytes before the packed pixels: width and height.</summary>
    private const int HEADER = 8;

    /// <param name="pixels">Rows from top to bottom, four bytes a pixel: red, green and blue already multiplied with alpha, then alpha.</param>
    public Picture(string name, int width, int height, byte[] pixels) : base(width, height)
    {
        if (pixels.Length != width * height * 4)
            throw new InvalidDataException($"Picture '{name}' of {width} x {height} pixels has {pixels.Length} bytes, not {width * height * 4}.");
        this.name = name;
        m_pixels = pixels;
    }

    private Picture(int width, int height, byte[] packed, bool unpack) : base(width, height)
    {
        m_packed = packed;
        if (unpack)
            _ = pixels;
    }

    /// <summary>Set by a host with a window: pixels are then unpacked while loading. Without one nobody ever asks for them.</summary>
    public static bool areShown { get; set; }

    /// <summary>Empty once the host has taken them over.</summary>
    public byte[] pixels
    {
        get
        {
            if (m_pixels is null)
            {
                m_pixels = Unpack(width, height, m_packed);
                for (var (row, length) = (width * 4, width * 4); row < m_pixels.Length; row += length)
                    Add(m_pixels.AsSpan(row - length, length), m_pixels.AsSpan(row, length));
                m_packed = [];
            }
            return m_pixels;
        }
    }

    /// <summary>Called by the host that keeps its own copy.</summary>
    public void ReleasePixels() => (m_pixels, m_packed) = ([], []);

    /// <summary>
    /// How a bundle keeps a picture: width, height and the packed pixels, each row as its difference to the one above. Colours may be
    /// off by one, which nobody sees: so all differences are multiples of three, and a third of their room is saved.
    /// </summary>
    public static byte[] Pack(int width, int height, ReadOnlySpan<byte> pixels)
    {
        const int QUALITY = 5;
        var (differences, row) = (pixels.ToArray(), width * 4);
        var above = new byte[row];
        for (var i = 0; i < differences.Length; i++)
        {
            var (column, alpha) = (i % row, pixels[i | 3]);
            var (before, pixel) = (above[column], pixels[i]);
            var near = before + (pixel - before + (pixel < before ? -1 : 1)) / 3 * 3;
            above[column] = (i & 3) == 3 || near < 0 || near > alpha ? pixel : (byte)near;
            differences[i] = (byte)(above[column] - before);
        }
        return Pack(width, height, differences, QUALITY);
    }

    /// <summary>The same for those who download the game: smaller, but that takes long.</summary>
    public static byte[] PackTighter(byte[] picture)
    {
        const int QUALITY = 11;
        var (width, height) = (BitConverter.ToInt32(picture), BitConverter.ToInt32(picture, 4));
        return Pack(width, height, Unpack(width, height, picture), QUALITY);
    }

    private static byte[] Pack(int width, int height, byte[] differences, int quality)
    {
        const int WINDOW = 22;
        var packed = new byte[HEADER + BrotliEncoder.GetMaxCompressedLength(differences.Length)];
        BitConverter.TryWriteBytes(packed, width);
        BitConverter.TryWriteBytes(packed.AsSpan(4), height);
        return BrotliEncoder.TryCompress(differences, packed.AsSpan(HEADER), out var length, quality, WINDOW) ? packed[..(HEADER + length)]
            : throw new InvalidOperationException($"{width} x {height} pixels cannot be packed.");
    }

    private static byte[] Unpack(int width, int height, byte[] packed)
    {
        var differences = new byte[width * height * 4];
        return BrotliDecoder.TryDecompress(packed.AsSpan(HEADER), differences, out var written) && written == differences.Length ? differences
            : throw new InvalidDataException($"A picture of {width} x {height} pixels is damaged. Install the game again.");
    }

    private static void Add(ReadOnlySpan<byte> above, Span<byte> row)
    {
        var many = MemoryMarshal.Cast<byte, Vector<byte>>(row);
        var manyAbove = MemoryMarshal.Cast<byte, Vector<byte>>(above);
        for (var i = 0; i < many.Length; i++)
            many[i] += manyAbove[i];
        for (var i = many.Length * Vector<byte>.Count; i < row.Length; i++)
            row[i] += above[i];
    }

    public static Picture Load(AssetData data) => new(BitConverter.ToInt32(data.bytes), BitConverter.ToInt32(data.bytes, 4), data.bytes, areShown);
}
