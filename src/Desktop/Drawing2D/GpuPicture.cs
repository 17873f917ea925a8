namespace Desktop.Drawing2D;

using Engine;
using Raylib_cs;

/// <summary>The graphics card's copy of a picture that has been shown.</summary>
internal sealed unsafe class GpuPicture
{
    private const int LINEAR = 0x2601, LINEAR_ON_SMALLER_COPY = 0x2701, CLAMP_TO_EDGE = 0x812F;

    public readonly uint texture;

    public GpuPicture(Picture picture) => texture = Upload(picture);

    public void Unload() => Rlgl.UnloadTexture(texture);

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
