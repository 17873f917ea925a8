namespace Desktop.Drawing2D;

using Engine;
using Raylib_cs;

/// <summary>
/// Characters as the canvases need them: each in the very size in which it is shown, drawn when it is first asked for. The
/// nine languages have thousands of characters, and a screen shows a few hundred.
/// </summary>
internal sealed unsafe class GlyphAtlas
{
    private const int SIZE = 2048;
    private const int GAP = 1;

    private readonly Dictionary<Key, Entry> m_entries = [];
    private readonly Texture2D m_texture;
    private int m_penX = GAP, m_penY = GAP, m_rowHeight;

    public GlyphAtlas()
    {
        m_texture = new()
        {
            Id = Rlgl.LoadTexture(null, SIZE, SIZE, PixelFormat.UncompressedGrayAlpha, 1),
            Width = SIZE,
            Height = SIZE,
            Mipmaps = 1,
            Format = PixelFormat.UncompressedGrayAlpha,
        };
        Raylib.SetTextureFilter(m_texture, TextureFilter.Bilinear);
    }

    public uint texture => m_texture.Id;

    /// <param name="size">Height of an em in pixels.</param>
    /// <param name="edge">Quarters of a pixel by which the character is thicker on all sides.</param>
    private readonly record struct Key(int face, int codepoint, float size, int edge);

    /// <summary>Place on the texture from 0 to 1; offset of the upper left corner from the pen and size in pixels, y down.</summary>
    public readonly record struct Entry(float left, float top, float right, float bottom, int x, int y, int width, int height);

    public Entry Get(FontFace face, int codepoint, float size, float edge)
    {
        var key = new Key(face.id, codepoint, size, (int)MathF.Round(edge * 4));
        return m_entries.TryGetValue(key, out var entry) ? entry : m_entries[key] = Draw(face, key);
    }

    private Entry Draw(FontFace face, in Key key)
    {
        // The library measures a size from the top of the highest letter to the bottom of the lowest.
        var pixels = (int)MathF.Round(key.size * (face.ascent + face.descent));
        if (pixels < 1 || !face.Has(key.codepoint))
            return default;

        var codepoint = key.codepoint;
        GlyphInfo* glyph;
        fixed (byte* file = face.file)
            glyph = Raylib.LoadFontData(file, face.file.Length, pixels, &codepoint, 1, FontType.Default);
        try
        {
            var image = glyph->Image;
            if (image.Data == null || image.Width == 0 || image.Height == 0)
                return default;
            var ascent = (int)(face.ascent * pixels / (face.ascent + face.descent));
            var coverage = new Coverage(new ReadOnlySpan<byte>(image.Data, image.Width * image.Height).ToArray(), image.Width, image.Height);
            if (key.edge > 0)
                coverage = coverage.Thicken(key.edge / 4f);
            var grown = (coverage.width - image.Width) / 2;
            var (x, y) = Store(coverage);
            return new((float)x / SIZE, (float)y / SIZE, (float)(x + coverage.width) / SIZE, (float)(y + coverage.height) / SIZE,
                glyph->OffsetX - grown, glyph->OffsetY - ascent - grown, coverage.width, coverage.height);
        }
        finally
        {
            Raylib.UnloadFontData(glyph, 1);
        }
    }

    private (int x, int y) Store(Coverage coverage)
    {
        if (m_penX + coverage.width + GAP > SIZE)
        {
            m_penX = GAP;
            m_penY += m_rowHeight + GAP;
            m_rowHeight = 0;
        }
        if (m_penY + coverage.height + GAP > SIZE)
        {
            // Full: what waits to be drawn still needs the old characters, the rest is drawn anew when it is shown again.
            Rlgl.DrawRenderBatchActive();
            m_entries.Clear();
            m_penX = m_penY = GAP;
            m_rowHeight = 0;
        }

        // White, multiplied with its alpha, like all pictures. The gap goes along, since something else may have lain there.
        var (width, height) = (coverage.width + 2 * GAP, coverage.height + 2 * GAP);
        var pixels = new byte[width * height * 2];
        for (var row = 0; row < coverage.height; row++)
            for (var column = 0; column < coverage.width; column++)
                pixels.AsSpan(((row + GAP) * width + column + GAP) * 2, 2).Fill(coverage.values[row * coverage.width + column]);
        fixed (byte* data = pixels)
            Raylib.UpdateTextureRec(m_texture, new(m_penX - GAP, m_penY - GAP, width, height), data);

        var place = (m_penX, m_penY);
        m_penX += coverage.width + GAP;
        m_rowHeight = Math.Max(m_rowHeight, coverage.height);
        return place;
    }

    /// <summary>How much of each pixel a character covers.</summary>
    private sealed record Coverage(byte[] values, int width, int height)
    {
        /// <summary>The same character with a soft round pen run along its outline.</summary>
        public Coverage Thicken(float radius)
        {
            var reach = (int)MathF.Ceiling(radius);
            var grown = new Coverage(new byte[(width + 2 * reach) * (height + 2 * reach)], width + 2 * reach, height + 2 * reach);
            for (var dy = -reach; dy <= reach; dy++)
            {
                for (var dx = -reach; dx <= reach; dx++)
                {
                    var share = Math.Clamp(radius + .5f - MathF.Sqrt(dx * dx + dy * dy), 0, 1);
                    if (share > 0)
                        Stamp(grown, dx + reach, dy + reach, (int)(share * 256));
                }
            }
            return grown;
        }

        private void Stamp(Coverage onto, int x, int y, int share)
        {
            for (var row = 0; row < height; row++)
            {
                var from = values.AsSpan(row * width, width);
                var to = onto.values.AsSpan((row + y) * onto.width + x, width);
                for (var column = 0; column < width; column++)
                    to[column] = Math.Max(to[column], (byte)(from[column] * share >> 8));
            }
        }
    }
}
