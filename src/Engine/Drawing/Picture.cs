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
                m_pixels = new byte[width * height * 4];
                if (!BrotliDecoder.TryDecompress(m_packed.AsSpan(HEADER), m_pixels, out var written) || written < m_pixels.Length)
                    throw new InvalidDataException($"A picture of {width} x {height} pixels is damaged. Install the game again.");
                for (var (row, length) = (width * 4, width * 4); row < m_pixels.Length; row += length)
                    Add(m_pixels.AsSpan(row - length, length), m_pixels.AsSpan(row, length));
                m_packed = [];
            }
            return m_pixels;
        }
    }

    /// <summary>Called by the host that keeps its own copy.</summary>
    public void ReleasePixels() => (m_pixels, m_packed) = ([], []);

    /// <summary>How a bundle keeps a picture: width, height and the packed pixels, each row as its difference to the one above.</summary>
    public static byte[] Pack(int width, int height, ReadOnlySpan<byte> pixels)
    {
        const int QUALITY = 5, WINDOW = 22;
        var differences = pixels.ToArray();
        for (var i = width * 4; i < differences.Length; i++)
            differences[i] -= pixels[i - width * 4];
        var packed = new byte[HEADER + BrotliEncoder.GetMaxCompressedLength(differences.Length)];
        BitConverter.TryWriteBytes(packed, width);
        BitConverter.TryWriteBytes(packed.AsSpan(4), height);
        return BrotliEncoder.TryCompress(differences, packed.AsSpan(HEADER), out var length, QUALITY, WINDOW) ? packed[..(HEADER + length)]
            : throw new InvalidOperationException($"{width} x {height} pixels cannot be packed.");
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
