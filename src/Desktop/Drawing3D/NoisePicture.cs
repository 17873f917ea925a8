namespace Desktop.Drawing3D;

using Raylib_cs;

/// <summary>A small picture of soft noise that repeats without a seam.</summary>
internal sealed unsafe class NoisePicture
{
    private const int SIZE = 128, LINEAR = 0x2601;

    public readonly uint texture;

    public NoisePicture()
    {
        var pixels = new byte[SIZE * SIZE];
        for (var i = 0; i < pixels.Length; i++)
            pixels[i] = (byte)((At(i % SIZE, i / SIZE, 8) * 2 + At(i % SIZE, i / SIZE, 16)) * 85);
        fixed (byte* first = pixels)
            texture = Rlgl.LoadTexture(first, SIZE, SIZE, PixelFormat.UncompressedGrayscale, 1);
        Rlgl.TextureParameters(texture, Rlgl.TEXTURE_MIN_FILTER, LINEAR);
        Rlgl.TextureParameters(texture, Rlgl.TEXTURE_MAG_FILTER, LINEAR);
    }

    private static float At(int x, int y, int cells)
    {
        float u = x * cells / (float)SIZE, v = y * cells / (float)SIZE;
        int column = (int)u, row = (int)v;
        (u, v) = (Smooth(u - column), Smooth(v - row));
        return (Corner(column, row) * (1 - u) + Corner(column + 1, row) * u) * (1 - v) + (Corner(column, row + 1) * (1 - u) + Corner(column + 1, row + 1) * u) * v;

        float Corner(int c, int r)
        {
            var hash = (uint)(c % cells * 374761393 + r % cells * 668265263 + cells * 97);
            hash = (hash ^ hash >> 13) * 1274126177;
            return ((hash ^ hash >> 16) & 0xffffff) / 16777215f;
        }

        static float Smooth(float t) => t * t * (3 - 2 * t);
    }
}
