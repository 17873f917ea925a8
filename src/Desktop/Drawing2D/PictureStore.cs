namespace Desktop.Drawing2D;

using Engine;
using Raylib_cs;

/// <summary>The graphics card's copies of the pictures that have been shown, for as long as their bundles are open.</summary>
internal sealed unsafe class PictureStore
{
    private const int LINEAR = 0x2601, LINEAR_ON_SMALLER_COPY = 0x2701, CLAMP_TO_EDGE = 0x812F;
    private const int SWEEP_FRAMES = 600;

    private readonly Dictionary<Picture, uint> m_copies = [];
    private readonly List<Picture> m_gone = [];
    private int m_frame;

    public uint Get(Picture picture) => m_copies.TryGetValue(picture, out var copy) ? copy : m_copies[picture] = Upload(picture);

    /// <summary>Frees now and then what belongs to closed bundles.</summary>
    public void Sweep()
    {
        if (++m_frame % SWEEP_FRAMES != 0)
            return;
        foreach (var (picture, copy) in m_copies)
        {
            if (!picture.isDestroyed)
                continue;
            Rlgl.UnloadTexture(copy);
            m_gone.Add(picture);
        }
        foreach (var picture in m_gone)
            m_copies.Remove(picture);
        m_gone.Clear();
    }

    private static uint Upload(Picture picture)
    {
        uint copy;
        fixed (byte* pixels = picture.pixels)
            copy = Rlgl.LoadTexture(pixels, picture.width, picture.height, PixelFormat.UncompressedR8G8B8A8, 1);
        // Pictures are drawn for large screens: on a small one the copy of half the size is the sharper one.
        var copies = 1;
        Rlgl.GenTextureMipmaps(copy, picture.width, picture.height, PixelFormat.UncompressedR8G8B8A8, &copies);
        Rlgl.TextureParameters(copy, Rlgl.TEXTURE_MIN_FILTER, LINEAR_ON_SMALLER_COPY);
        Rlgl.TextureParameters(copy, Rlgl.TEXTURE_MAG_FILTER, LINEAR);
        Rlgl.TextureParameters(copy, Rlgl.TEXTURE_WRAP_S, CLAMP_TO_EDGE);
        Rlgl.TextureParameters(copy, Rlgl.TEXTURE_WRAP_T, CLAMP_TO_EDGE);
        picture.ReleasePixels();
        return copy;
    }
}
