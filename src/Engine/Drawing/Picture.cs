namespace Engine;

using System.IO.Compression;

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
                using var stream = new ZLibStream(new MemoryStream(m_packed, HEADER, m_packed.Length - HEADER), CompressionMode.Decompress);
                stream.ReadExactly(m_pixels);
                m_packed = [];
            }
            return m_pixels;
        }
    }

    /// <summary>Called by the host that keeps its own copy.</summary>
    public void ReleasePixels() => (m_pixels, m_packed) = ([], []);

    /// <summary>How a bundle keeps a picture: width, height and the packed pixels.</summary>
    public static byte[] Pack(int width, int height, ReadOnlySpan<byte> pixels)
    {
        var stream = new MemoryStream();
        stream.Write(BitConverter.GetBytes(width));
        stream.Write(BitConverter.GetBytes(height));
        using (var packing = new ZLibStream(stream, CompressionLevel.Optimal))
            packing.Write(pixels);
        return stream.ToArray();
    }

    public static Picture Load(AssetData data) => new(BitConverter.ToInt32(data.bytes), BitConverter.ToInt32(data.bytes, 4), data.bytes, areShown);
}
