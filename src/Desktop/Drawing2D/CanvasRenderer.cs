/*
 * Paints the items of a DrawList with Rlgl, straight to the window or into kept pictures. Draw
 * compares editions: a changed list is painted directly, while an unchanged one is laid from
 * m_below and m_above, with the items that show cameras painted live between them. Paint sets up
 * matrices and blending, sends the items to DrawQuads or DrawText in order and puts the state
 * back. During a paint, m_clip mirrors the clipping of the card and m_painted receives the areas
 * that Mark finds. Colours are premultiplied by alpha throughout.
 */
namespace Desktop.Drawing2D;

using System.Numerics;
using Desktop.Drawing3D;
using Engine;
using Raylib_cs;
using Color = Engine.Color;

/// <summary>
/// Draws what the canvases show over whatever is in the window. While nothing there changes, it is painted once into a picture
/// of its own, which is then laid over each frame; into two, if what cameras see lies between them.
/// </summary>
/// <param name="otherTexture">Knows the textures that are no pictures: what cameras see.</param>
internal sealed class CanvasRenderer(Func<Texture, uint> otherTexture)
{
    private readonly CardCopies<Picture, GpuPicture> m_pictures = new(static picture => new(picture), static copy => copy.Unload());
    private readonly GlyphAtlas m_glyphs = new();
    private readonly Kept m_below = new(), m_above = new();
    /// <summary>
    /// Null while painting straight to the window, where nothing has to be remembered.
    /// </summary>
    private Squares? m_painted;
    private int m_edition;
    /// <summary>
    /// Has to agree with the scissor test of the card, as SetClip skips the change when it finds
    /// the same value here.
    /// </summary>
    private Rect? m_clip;

    /// <summary>For measurements.</summary>
    public int keptPictures => m_pictures.count;

    /// <summary>A part of the interface, as it was painted last.</summary>
    private sealed class Kept
    {
        public readonly Squares painted = new();
        public Target? picture;
        /// <summary>
        /// -1 stands for not painted yet, so that Lay calls Keep before it uses the picture.
        /// </summary>
        public int edition = -1;
    }

    public void Draw(DrawList list)
    {
        // With edition 7 new, the first frame paints directly, the second fills the kept pictures
        // and the third just lays them. A list that changes in each frame thus never pays for
        // pictures.
        var isAsBefore = list.edition == m_edition;
        m_edition = list.edition;
        if (!isAsBefore)
        {
            Paint(list, list.items, null);
            return;
        }
        // What cameras see changes all the time.
        var (first, end) = FindCameras(list.items);
        Lay(m_below, list, list.items[..first]);
        if (first == end)
            return;
        // Items between the first and the last camera are painted live too, since they have to
        // stay in order with both.
        Paint(list, list.items[first..end], null);
        Lay(m_above, list, list.items[end..]);
    }

    /// <summary>The first item that shows what a camera sees, and the one after the last; both behind all others if there is none.</summary>
    private static (int first, int end) FindCameras(ReadOnlySpan<DrawItem> items)
    {
        var (first, end) = (items.Length, items.Length);
        // Runs backwards, so the first hit fixes the end and later ones move the start. With
        // cameras at 1 and 3 of five items the result is (1, 4).
        for (var i = items.Length - 1; i >= 0; i--)
            if (items[i].texture is RenderTexture)
                (first, end) = (i, first == items.Length ? i + 1 : end);
        return (first, end);
    }

    private void Lay(Kept kept, DrawList list, ReadOnlySpan<DrawItem> items)
    {
        if (kept.edition != list.edition)
            Keep(kept, list, items);
        // The picture holds colours already multiplied by alpha; plain alpha blending would
        // multiply them again and darken soft edges.
        Rlgl.SetBlendMode(BlendMode.AlphaPremultiply);
        kept.painted.Draw(kept.picture!.texture, isMarked: true);
        Rlgl.SetBlendMode(BlendMode.Alpha);
    }

    private void Keep(Kept kept, DrawList list, ReadOnlySpan<DrawItem> items)
    {
        var (width, height) = ((int)Screen.window.X, (int)Screen.window.Y);
        // The picture has the size of the window in pixels. The old one is disposed of first, as
        // it holds memory of the card.
        if (kept.picture == null || kept.picture.width != width || kept.picture.height != height)
        {
            kept.picture?.Dispose();
            kept.picture = new Target(width, height, hasDepth: false, isStretched: false);
        }
        // Cleared to transparent, so that the window shows through where no item paints.
        kept.picture.Begin(Color.clear);
        Paint(list, items, kept.painted);
        Target.End();
        // Set last, so a paint that throws is tried again.
        kept.edition = list.edition;
    }

    /// <param name="painted">Learns where there is something to see.</param>
    private void Paint(DrawList list, ReadOnlySpan<DrawItem> items, Squares? painted)
    {
        m_painted = painted;
        m_painted?.Clear();
        // Sends what was batched earlier, which would otherwise be drawn with the matrices and
        // state set below.
        Rlgl.DrawRenderBatchActive();
        Rlgl.Viewport(0, 0, (int)Screen.window.X, (int)Screen.window.Y);
        Rlgl.MatrixMode(MatrixMode.Projection);
        Rlgl.PushMatrix();
        Rlgl.LoadIdentity();
        // Positions are in units of Screen.area with y upwards. If the area is 16 by 9 from zero,
        // (8, 4.5) falls in the middle of the window.
        Rlgl.Ortho(Screen.area.x, Screen.area.xMax, Screen.area.y, Screen.area.yMax, -1, 1);
        Rlgl.MatrixMode(MatrixMode.ModelView);
        var before = Rlgl.GetMatrixModelview();
        Rlgl.LoadIdentity(); // a push would start another matrix and leave this one at work
        Rlgl.DisableDepthTest();
        Rlgl.DisableBackfaceCulling();
        Rlgl.SetBlendMode(BlendMode.AlphaPremultiply);

        foreach (ref readonly var item in items)
        {
            SetClip(item.clip);
            if (item.isText)
                DrawText(list.styles[item.style], list.glyphs.Slice(item.first, item.count));
            else
                DrawQuads(TextureOf(item.texture), list.quads.Slice(item.first, item.count));
        }

        // Ends clipping before the state is handed back, or later drawing would be cut to the last
        // item.
        SetClip(null);
        // Has to come before the resets: batched quads take the blending and matrices in force
        // when they are sent.
        Rlgl.DrawRenderBatchActive();
        Rlgl.SetTexture(0);
        Rlgl.SetBlendMode(BlendMode.Alpha);
        Rlgl.EnableBackfaceCulling();
        Rlgl.SetMatrixModelView(before);
        Rlgl.MatrixMode(MatrixMode.Projection);
        Rlgl.PopMatrix();
        Rlgl.MatrixMode(MatrixMode.ModelView);
        m_pictures.Sweep();
    }

    /// <summary>
    /// No texture means the white default one of Rlgl, so the colour of the quad shows unchanged.
    /// </summary>
    private uint TextureOf(Texture? texture) => texture switch
    {
        null => Rlgl.GetTextureIdDefault(),
        Picture picture => m_pictures.Get(picture, picture).texture,
        _ => otherTexture(texture),
    };

    private void SetClip(Rect? clip)
    {
        if (clip == m_clip)
            return;
        m_clip = clip;
        // Quads still waiting belong to the old clip and have to be sent before it changes. An
        // equal clip returns above and keeps the batch whole.
        Rlgl.DrawRenderBatchActive();
        if (clip is not { } area)
        {
            Rlgl.DisableScissorTest();
            return;
        }
        Rlgl.EnableScissorTest();
        var from = (area.min - Screen.area.min) * Screen.pixelsPerUnit;
        // A clip whose edges have crossed has a negative size, which a scissor does not accept;
        // zero hides everything.
        var size = Vector2.Max(Vector2.Zero, area.size) * Screen.pixelsPerUnit;
        Rlgl.Scissor((int)MathF.Round(from.X), (int)MathF.Round(from.Y), (int)MathF.Round(size.X), (int)MathF.Round(size.Y));
    }

    private void DrawQuads(uint texture, ReadOnlySpan<Quad> quads)
    {
        Begin(texture);
        foreach (ref readonly var quad in quads)
        {
            SetColor(quad.color);
            Mark(quad.lowerLeft, quad.lowerRight, quad.upperRight, quad.upperLeft);
            Corner(quad.uvLowerLeft, quad.lowerLeft);
            Corner(quad.uvLowerRight, quad.lowerRight);
            Corner(quad.uvUpperRight, quad.upperRight);
            Corner(quad.uvUpperLeft, quad.upperLeft);
        }
        Rlgl.End();
    }

    private void DrawText(in TextStyle style, ReadOnlySpan<PlacedGlyph> glyphs)
    {
        // Painted from back to front: the dropped edge, the edge, then the letters. Without an
        // edge there is no drop either.
        if (style.edgeWidth > 0)
        {
            if (style.drop > 0)
                DrawGlyphs(style, glyphs, style.edgeColor, style.edgeWidth, style.drop);
            DrawGlyphs(style, glyphs, style.edgeColor, style.edgeWidth, 0);
        }
        DrawGlyphs(style, glyphs, style.color, 0, 0);
    }

    private void DrawGlyphs(in TextStyle style, ReadOnlySpan<PlacedGlyph> glyphs, Color color, float edge, float drop)
    {
        if (color.a <= 0)
            return;
        foreach (ref readonly var glyph in glyphs)
        {
            var (right, up) = (new Vector2(glyph.place.M11, glyph.place.M12), new Vector2(glyph.place.M21, glyph.place.M22));
            // Pixels for one unit of the text. Sharpness moves in steps, so few sizes of a letter
            // are needed: a scale of 1.2 counts as 1, and 2 as 1.3 cubed, about 2.2.
            var scale = Sharpness(up.Length()) * Screen.pixelsPerUnit;
            // A text shrunk to nothing gives 0 here and would be divided by below.
            if (scale <= 0)
                continue;
            var entry = m_glyphs.Get(style.face, glyph.codepoint, style.size * scale, edge * scale);
            if (entry.width == 0)
                continue;

            // The drop is taken off before the transform, so it turns and grows with the text.
            var pen = Vector2.Transform(glyph.pen - new Vector2(0, drop), glyph.place);
            // Upright letters stand on whole pixels, or the lower edge of each line would blur.
            if (right.Y == 0 && up.X == 0)
                pen = Snap(pen);
            // From here both are the step of one atlas pixel. At a scale of 100 and a length of 1
            // that is .01 units, so an entry 20 pixels wide covers .2.
            right /= scale;
            up /= scale;
            // The upper left corner; the entry counts y downwards, hence the minus here and in the
            // height.
            var corner = pen + right * entry.x - up * entry.y;
            var (across, down) = (right * entry.width, up * -entry.height);

            Begin(m_glyphs.texture);
            SetColor(color);
            Mark(corner, corner + down, corner + down + across, corner + across);
            Corner(new(entry.left, entry.bottom), corner + down);
            Corner(new(entry.right, entry.bottom), corner + down + across);
            Corner(new(entry.right, entry.top), corner + across);
            Corner(new(entry.left, entry.top), corner);
            Rlgl.End();
        }
    }

    /// <summary>A text that grows or shrinks for a moment keeps its letters; one that stays much larger gets sharper ones.</summary>
    private static float Sharpness(float scale) => scale is > .7f and < 1.3f ? 1 : MathF.Pow(1.3f, MathF.Round(MathF.Log(scale, 1.3f)));

    /// <summary>
    /// At 100 pixels per unit, 1.234 becomes 123 pixels and so 1.23.
    /// </summary>
    private static Vector2 Snap(Vector2 position) => new(
        MathF.Round(position.X * Screen.pixelsPerUnit) / Screen.pixelsPerUnit, MathF.Round(position.Y * Screen.pixelsPerUnit) / Screen.pixelsPerUnit);

    /// <summary>Remembers where there is something to see.</summary>
    private void Mark(Vector2 a, Vector2 b, Vector2 c, Vector2 d)
    {
        // The upright box around the four corners, so a turned quad marks more than it covers.
        var (low, high) = (Vector2.Min(Vector2.Min(a, b), Vector2.Min(c, d)), Vector2.Max(Vector2.Max(a, b), Vector2.Max(c, d)));
        if (m_clip is { } clip)
            (low, high) = (Vector2.Max(low, clip.min), Vector2.Min(high, clip.max));
        // What the clip hides entirely has low and high crossed and is left out. Squares gets
        // pixels from the lower left of the area.
        if (low.X < high.X && low.Y < high.Y)
            m_painted?.Mark((low - Screen.area.min) * Screen.pixelsPerUnit, (high - Screen.area.min) * Screen.pixelsPerUnit);
    }

    private static void Begin(uint texture)
    {
        Rlgl.SetTexture(texture);
        Rlgl.Begin(DrawMode.Quads);
    }

    private static void SetColor(Color color)
    {
        // Multiplied by alpha to suit the blending: (1, .5, 0) at alpha .5 becomes 128, 64, 0 and
        // 128. Adding .5 rounds instead of cutting off.
        var alpha = Math.Clamp(color.a, 0, 1);
        Rlgl.Color4ub(Byte(color.r * alpha), Byte(color.g * alpha), Byte(color.b * alpha), Byte(alpha));

        static byte Byte(float part) => (byte)(Math.Clamp(part, 0, 1) * 255 + .5f);
    }

    private static void Corner(Vector2 uv, Vector2 position)
    {
        // Has to come before the vertex, which takes the coordinate and colour set last.
        Rlgl.TexCoord2f(uv.X, uv.Y);
        Rlgl.Vertex2f(position.X, position.Y);
    }
}
