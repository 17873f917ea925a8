/*
 * Paints the parts of interface pieces onto one canvas, each from the bottom layer to the top,
 * since later strokes cover earlier ones. Fill and Line make the paints, Round and Moved draw with
 * them, and the larger shapes are put together from these: a Cushion is a Lip under a Face, a
 * Ribbon is an outline handed to Cut, which calls Stitch for its seams. Sign and Felt scale an
 * icon's outline to the wanted area. Methods that move, scale or clip the canvas restore it before
 * they return.
 */
namespace Content.Skin;

using Content.Pictures;
using SkiaSharp;

/// <summary>
/// Sews the surfaces of the interface onto a canvas: cushions, hollows, seams, cut cloth and signs. All measures are canvas
/// units, y counts down.
/// </summary>
public sealed class Needle(SKCanvas canvas, ContentBuild build, Place place)
{
    public SKCanvas canvas { get; } = canvas;

    public static SKRect Box(float x, float y, float width, float height) => SKRect.Create(x, y, width, height);
    /// <summary>
    /// A negative value widens the area, as Ring does. Nothing stops an area narrower than twice
    /// the value from turning inside out.
    /// </summary>
    public static SKRect Inset(SKRect area, float by) => new(area.Left + by, area.Top + by, area.Right - by, area.Bottom - by);

    /// <summary>
    /// The colour's own alpha is multiplied, not replaced: 128 at 0.5 gives 64. Alpha must lie
    /// between 0 and 1 to fit the byte. The caller disposes the paint.
    /// </summary>
    public static SKPaint Fill(SKColor color, float alpha = 1) => new() { IsAntialias = true, Color = color.WithAlpha((byte)MathF.Round(color.Alpha * alpha)) };

    /// <summary>
    /// The gradient runs straight down between the upper and lower edge of the given area; beyond
    /// them the end colours go on.
    /// </summary>
    public static SKPaint Fill(SKRect over, SKColor top, SKColor bottom) => new()
    {
        IsAntialias = true,
        Shader = SKShader.CreateLinearGradient(new(0, over.Top), new(0, over.Bottom), [top, bottom], SKShaderTileMode.Clamp),
    };

    /// <summary>
    /// The stroke is centred on its path, so half the width falls on either side. Callers that want
    /// an outline wholly inside or outside must shift the path or double the width.
    /// </summary>
    public static SKPaint Line(SKColor color, float width, float alpha = 1)
    {
        var paint = Fill(color, alpha);
        (paint.Style, paint.StrokeWidth, paint.StrokeCap, paint.StrokeJoin) = (SKPaintStyle.Stroke, width, SKStrokeCap.Round, SKStrokeJoin.Round);
        return paint;
    }

    /// <summary>
    /// Changes the paint it is given and returns the same one, so there is still just one to
    /// dispose.
    /// </summary>
    private static SKPaint Blurred(SKPaint paint, float blur)
    {
        paint.MaskFilter = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, blur);
        return paint;
    }

    public void Round(SKRect area, float radius, SKPaint paint)
    {
        // A radius that is too large gives a pill: 50 on an area of 200 by 40 becomes 20.
        radius = Math.Min(radius, Math.Min(area.Width, area.Height) / 2);
        canvas.DrawRoundRect(area, radius, radius, paint);
    }

    private void Round(SKRect area, float radius, SKColor color, float alpha = 1)
    {
        using var paint = Fill(color, alpha);
        Round(area, radius, paint);
    }

    /// <summary>
    /// Runs the action at once. The distance is in the canvas's present units, so under a scale it
    /// must be divided by that scale, as Felt does.
    /// </summary>
    private void Moved(float down, Action draw)
    {
        canvas.Save();
        canvas.Translate(0, down);
        draw();
        canvas.Restore();
    }

    /// <summary>Soft and plum, never black.</summary>
    public void Shadow(SKRect area, float radius, float drop = 5, float blur = 5, float alpha = 0.30f)
    {
        using var paint = Blurred(Fill(Palette.night, alpha), blur);
        // The rectangle is a value, so this moves only the local copy and not the caller's area.
        area.Offset(0, drop);
        Round(area, radius, paint);
    }

    /// <summary>What shows around the face of a cushion: its shadow, and the lip below it.</summary>
    public void Lip(SKRect face, Cloth cloth, float radius, float height = 5)
    {
        // The shadow belongs to face and lip together: with a height of 5 its box ends 5 below the
        // face, and the drop brings it to 10.
        Shadow(face with { Bottom = face.Bottom + height }, radius);
        // It begins below the upper edge, so that it doesn't look out there while the face is pressed down.
        Round(face with { Top = face.Top + height, Bottom = face.Bottom + height }, radius, cloth.lip);
    }

    public void Face(SKRect area, Cloth cloth, float radius)
    {
        using (var paint = Fill(area, cloth.top, cloth.bottom))
            Round(area, radius, paint);
        Rim(area, radius, 0.75f);
    }

    /// <summary>Whatever looks like this can be pressed.</summary>
    public void Cushion(SKRect face, Cloth cloth, float radius)
    {
        // The lip must come first, as it overlaps the face and only its lowest strip should stay
        // visible.
        Lip(face, cloth, radius);
        Face(face, cloth, radius);
    }

    /// <summary>Light caught by the upper rim of a soft thing.</summary>
    public void Rim(SKRect area, float radius, float alpha)
    {
        area = Inset(area, 1.6f);
        using var paint = Line(Palette.white, 2);
        // The light is gone after 1.6 times the radius, 32 for a radius of 20, or at the lower
        // edge if that comes sooner.
        var fade = Math.Min(area.Height, radius * 1.6f);
        paint.Shader = SKShader.CreateLinearGradient(new(0, area.Top), new(0, area.Top + fade),
            [Palette.white.WithAlpha((byte)(alpha * 255)), Palette.white.WithAlpha(0)], SKShaderTileMode.Clamp);
        Round(area, Math.Max(1, radius - 1.6f), paint);
    }

    /// <summary>A sheet of cloth that carries content.</summary>
    public void Sheet(SKRect area, Cloth cloth, float radius)
    {
        // A wider shadow beneath the one that Lip casts; the two add up. The 6 here is the height
        // of the lip below and has to change with it.
        Shadow(area with { Bottom = area.Bottom + 6 }, radius, 8, 10, 0.34f);
        Lip(area, cloth, radius, 6);
        Face(area, cloth, radius);
    }

    /// <summary>Lies outside the piece that is chosen, so it works on every cloth.</summary>
    public void Ring(SKRect area, float radius)
    {
        const float GAP = 2.5f;
        // With the gap of 2.5 the core covers 0 to 5 outside the area, starting right at its edge.
        // The darker line shows 1.25 on both sides of it, so the ring needs 6.25 of free space
        // around the piece.
        area = Inset(area, -GAP);
        using var edge = Line(new(0xFFC98A22), 7.5f);
        using var core = Line(Palette.FindColor("sun")!.Value, 5);
        Round(area, radius + GAP, edge);
        Round(area, radius + GAP, core);
    }

    /// <summary>Dark, for what is only read.</summary>
    public void Plate(SKRect area, float radius, float alpha = 0.82f)
    {
        Shadow(area, radius, 2, 3, 0.22f);
        Round(area, radius, Palette.night, alpha);
        using var hair = Line(Palette.white, 1.5f, 0.14f);
        // Set in by half its width, so that the line's outer edge meets the edge of the plate.
        Round(Inset(area, 0.75f), radius - 0.75f, hair);
    }

    /// <summary>Holds values, pictures, or nothing yet.</summary>
    public void Hollow(SKRect area, float radius, SKColor color, float depth = 0.30f)
    {
        Round(area, radius, color);
        Clipped(area, radius, () =>
        {
            using var edge = Blurred(Line(Palette.Shade(color, -0.55f), 7, depth), 2.6f);
            // Only what falls inside the clip is seen. Half the line is 3.5, so about 2.5 shows at
            // the top and 1.5 at the sides, while the lower edge, pushed 8 down, stays out but for
            // its blur. The shade seems to fall from above.
            Round(new(area.Left - 2, area.Top - 1, area.Right + 2, area.Bottom + 8), radius, edge);
        });
    }

    public void Clipped(SKRect area, float radius, Action draw)
    {
        canvas.Save();
        using var shape = new SKRoundRect(area, Math.Min(radius, area.Height / 2));
        canvas.ClipRoundRect(shape, SKClipOperation.Intersect, true);
        draw();
        canvas.Restore();
    }

    /// <summary>The dark groove of a gauge; the bar lies in it.</summary>
    public void Groove(SKRect area)
    {
        Shadow(area, area.Height / 2, 1.5f, 2, 0.25f);
        Round(area, area.Height / 2, Palette.night, 0.88f);
    }

    public void Bar(SKRect area, SKColor color)
    {
        using (var paint = Fill(area, Palette.Shade(color, 0.22f), Palette.Shade(color, -0.05f)))
            Round(area, area.Height / 2, paint);
        var (thick, end) = (Math.Max(1.4f, area.Height * 0.22f), area.Height * 0.4f);
        // The gloss stops 0.4 of the height short of both ends. A bar 10 high needs to be wider
        // than 8 for it; on a shorter one its width would be zero or negative.
        if (area.Width > end * 2)
            Round(Box(area.Left + end, area.Top + area.Height * 0.18f, area.Width - end * 2, thick), thick / 2, Palette.white, 0.42f);
    }

    public void Disc(SKRect area, SKColor color)
    {
        using (var paint = Fill(area, Palette.Shade(color, 0.28f), Palette.Shade(color, -0.06f)))
            canvas.DrawOval(area, paint);
        // Half the width as radius makes the rim a circle, which follows the oval only if the area
        // is square.
        Rim(area, area.Width / 2, 0.6f);
    }

    /// <summary>A white sign on dyed cloth.</summary>
    public void Tile(SKRect area, Cloth cloth, float radius, string icon)
    {
        using (var paint = Fill(area, cloth.top, cloth.bottom))
            Round(area, radius, paint);
        Rim(area, radius, 0.55f);
        Sign(icon, Inset(area, area.Width * 0.12f), Palette.white, cloth.lip, 1.5f);
    }

    // ---- Cut cloth and thread

    /// <summary>Cloth with pinked edges: shadow, edge, face, and a seam along each of the given lines.</summary>
    public void Cut(SKPath shape, SKRect area, Cloth cloth, IEnumerable<SKPath> seams)
    {
        // Shadow, edge and face are the same shape at 4.5, 3.2 and 0 down, so a strip of each
        // lower layer shows. The area only sets the span of the gradient.
        using (var shadow = Blurred(Fill(Palette.night, 0.33f), 3.5f))
            Moved(4.5f, () => canvas.DrawPath(shape, shadow));
        using (var edge = Fill(cloth.lip))
            Moved(3.2f, () => canvas.DrawPath(shape, edge));
        using (var paint = Fill(area, Palette.Shade(cloth.bottom, 0.12f), cloth.bottom))
            canvas.DrawPath(shape, paint);
        foreach (var seam in seams)
            Stitch(seam, cloth.thread, 7, 5, 2.2f);
    }

    /// <summary>A strip with pinked ends.</summary>
    public void Ribbon(SKRect area, Cloth cloth)
    {
        const float DEPTH = 5.5f;
        // Teeth are about 9 high and fill the end exactly: a height of 72 gives 8 of 9, a height
        // of 20 gives the least number, 3, of 6.67.
        var teeth = Math.Max(3, (int)MathF.Round(area.Height / 9));
        var tooth = area.Height / teeth;
        var points = new List<SKPoint> { new(area.Left, area.Top), new(area.Right, area.Top) };
        // The outline goes down the right end and back up the left one. Notches cut inwards, so
        // the strip stays within its area.
        for (var i = 0; i < teeth; i++)
            points.AddRange([new(area.Right - DEPTH, area.Top + tooth * (i + 0.5f)), new(area.Right, area.Top + tooth * (i + 1))]);
        points.Add(new(area.Left, area.Bottom));
        for (var i = teeth - 1; i >= 0; i--)
            points.AddRange([new(area.Left + DEPTH, area.Top + tooth * (i + 0.5f)), new(area.Left, area.Top + tooth * i)]);
        using var shape = Shapes.Polygon([.. points]);
        Cut(shape, area, cloth, [.. new[] { area.Left + 14, area.Right - 14 }.Select(x => Shapes.Thread(x, area.Top + 5, x, area.Bottom - 5))]);
    }

    /// <summary>Stitches along a path. Their number is rounded and the step adjusted, so a closed seam always closes.</summary>
    public void Stitch(SKPath path, SKColor thread, float length = 8, float gap = 6, float width = 2.4f)
    {
        using var measure = new SKPathMeasure(path, false);
        do
        {
            // A length of 100 with 8 and 6 gives 100 / 14, rounded to 7 steps of 14.29, each a
            // stitch of 8.16 and a gap of 6.12. At least one step keeps the division below from
            // failing on short contours.
            var count = Math.Max(1, (int)MathF.Round(measure.Length / (length + gap)));
            var step = measure.Length / count;
            var stitch = step * length / (length + gap);
            using var part = Shapes.Part(measure);
            // The pattern starts in the middle of a gap, so half a gap lies at each end. On a
            // closed contour the two halves meet as one whole gap. Round caps then lengthen each
            // stitch by the thread's width.
            using var dash = SKPathEffect.CreateDash([stitch, step - stitch], -(step - stitch) / 2);
            using var dark = Line(Palette.ink, width, 0.16f);
            using var light = Line(thread, width);
            (dark.StrokeCap, light.StrokeCap) = (SKStrokeCap.Round, SKStrokeCap.Round);
            dark.PathEffect = light.PathEffect = dash;
            Moved(1.2f, () => canvas.DrawPath(part, dark));
            canvas.DrawPath(part, light);
        }
        while (measure.NextContour());
    }

    // ---- Signs

    /// <summary>A flat sign in one colour, as "ph/heart-fill"; an edge lies behind it.</summary>
    public void Sign(string icon, SKRect area, SKColor color, SKColor edge = default, float edgeWidth = 0)
    {
        using var path = Outline(icon, area, out var scale);
        canvas.Save();
        canvas.Translate(area.Left, area.Top);
        canvas.Scale(scale);
        if (edgeWidth > 0)
        {
            // The path is in the icon's grid units, so the width is divided by the scale. At a
            // scale of 0.5 an edge of 1.5 becomes a line of 6, which is 3 on the canvas, and the
            // sign covers its inner half.
            using var line = Line(edge, edgeWidth * 2 / scale);
            canvas.DrawPath(path, line);
        }
        using var paint = Fill(color);
        canvas.DrawPath(path, paint);
        canvas.Restore();
    }

    /// <summary>A sign cut from felt: coloured, with a darker edge below.</summary>
    public void Felt(string icon, SKRect area, Cloth cloth)
    {
        using var path = Outline(icon, area, out var scale);
        var grid = area.Width / scale;
        canvas.Save();
        canvas.Translate(area.Left, area.Top);
        canvas.Scale(scale);
        // The drop is 6 % of the width but at most 2.6: 1.8 for a sign 30 wide, 2.6 for one of 44.
        using (var edge = Fill(cloth.lip))
            Moved(Math.Min(2.6f, area.Width * 0.06f) / scale, () => canvas.DrawPath(path, edge));
        using (var paint = Fill(Box(0, grid * 0.1f, grid, grid * 0.8f), cloth.top, cloth.bottom))
            canvas.DrawPath(path, paint);
        canvas.Restore();
    }

    public void Picture(string path, SKRect area) => build.Draw(path, canvas, area, place);

    private SKPath Outline(string icon, SKRect area, out float scale)
    {
        var (path, grid) = build.Outline($"icons/{icon}.svg", place);
        // Only the width sets the scale, so an area that isn't square doesn't stretch the sign;
        // its height is ignored.
        scale = area.Width / grid;
        return path;
    }
}
