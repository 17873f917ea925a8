/*
 * Paints two round pieces: a pot seen from above and a puff of steam. Each Sew asks the tailor for
 * a square of fixed size and paints it in the callback. The pot is laid down in layers from the
 * shadow up to the five places, so the order of the calls decides what covers what. Its measures
 * come from the shared constants, its colours are shades of the three or four named in the fields.
 */
namespace Content.Skin;

using SkiaSharp;

/// <summary>A pot that one looks into, with five places for ingredients in its broth.</summary>
public sealed class OpenPot : Piece
{
    /// <summary>
    /// SIZE is the side of the square, the others are radii. The pot leaves 452 / 2 - 214 = 12 free
    /// on each side. The outermost places end about 117 + 46 = 163 from the middle, still within
    /// the broth's 172.
    /// </summary>
    private const float SIZE = 452, EDGE = 214, BROTH = 172, PLACE = 46;

    /// <summary>Where the places lie, seen from the middle; the menu puts its cells there.</summary>
    private static readonly SKPoint[] s_places = [new(-62, -76), new(62, -76), new(-112, 34), new(0, 50), new(112, 34)];

    public string body = "D08A5E";
    public string rim = "8F4F38";
    public string broth = "F2A64C";

    /// <summary>Studs or spots on the rim; none if left out.</summary>
    public string studs = "";
    public int studCount = 14;

    /// <summary>How many handles it has: one to the side, or two ears.</summary>
    public int handles = 1;

    public override void Sew(Tailor tailor, string name) => tailor.Fixed(name, SIZE, SIZE, 24, (needle, area) =>
    {
        // The locals hide the fields of the same name, hence "this".
        var (body, rim, broth) = (tailor.ColorOf(this.body), tailor.ColorOf(this.rim), tailor.ColorOf(this.broth));
        var canvas = needle.canvas;
        canvas.Save();
        // From here to the last Restore, 0, 0 is the middle of the pot; s_places and all helpers
        // count on that.
        canvas.Translate(area.MidX, area.MidY);
        using (var shadow = Needle.Fill(Palette.night, 0.42f))
        {
            // The shadow has radius 208 and lies 13 lower, so it ends at 221 and shows 7 below the
            // pot before it is blurred.
            shadow.MaskFilter = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, 9);
            canvas.DrawCircle(0, 13, EDGE - 6, shadow);
        }
        // Drawn before the discs, so that the pot covers whatever part of a handle lies within its
        // edge.
        DrawHandles(canvas, rim);

        Disc(canvas, EDGE, Palette.Shade(body, 0.16f), Palette.Shade(body, -0.12f));
        // Being 8 smaller, this disc leaves a ring of the body's colour around the rim.
        Disc(canvas, EDGE - 8, Palette.Shade(rim, 0.18f), rim);
        // Angles run clockwise from the right, so 200 to 310 is the upper edge, with more light on
        // the left.
        using (var light = Needle.Line(Palette.white, 4, 0.30f))
            canvas.DrawArc(SKRect.Create(13 - EDGE, 13 - EDGE, 2 * EDGE - 26, 2 * EDGE - 26), 200, 110, false, light);
        if (studs != "")
            DrawStuds(canvas, tailor.ColorOf(studs));

        // The broth lies a little below the rim, which throws its shadow on it.
        Disc(canvas, BROTH + 6, Palette.Shade(body, -0.45f), Palette.Shade(body, -0.30f));
        // The broth sinks by 7 within a wall of radius 178: at the top 13 of the dark wall stay
        // visible, at the bottom the clip cuts off the 1 that would stick out.
        using (var inside = Shapes.Path(path => path.AddCircle(0, 0, BROTH + 6)))
        {
            canvas.Save();
            canvas.ClipPath(inside, SKClipOperation.Intersect, true);
            canvas.Translate(0, 7);
            Disc(canvas, BROTH, Palette.Shade(broth, 0.24f), Palette.Shade(broth, -0.05f));
            DrawSwirls(canvas, broth);
            // Ends clip and shift, so that the places are drawn exactly where s_places says.
            canvas.Restore();
        }
        foreach (var place in s_places)
            DrawPlace(canvas, place, broth);
        canvas.Restore();
    });

    private static void Disc(SKCanvas canvas, float radius, SKColor top, SKColor bottom)
    {
        // The gradient spans the disc's own height, so discs of all sizes show both colours in
        // full.
        using var paint = Needle.Fill(SKRect.Create(-radius, -radius, 2 * radius, 2 * radius), top, bottom);
        canvas.DrawCircle(0, 0, radius, paint);
    }

    private void DrawHandles(SKCanvas canvas, SKColor color)
    {
        using var dark = Needle.Line(Palette.Shade(color, -0.35f), 26);
        using var light = Needle.Line(Palette.Shade(color, 0.10f), 18);
        // The dark strokes come first and are 8 wider, which leaves an edge of 4 on both sides of
        // the light ones. Any number of handles but 1 gives two ears; the left starts at its
        // bottom and the right at its top, so that both bulge outwards.
        foreach (var paint in new[] { dark, light })
            if (handles == 1)
                canvas.DrawLine(EDGE - 22, 56 - EDGE, EDGE + 4, 30 - EDGE, paint);
            else
                foreach (var side in new[] { -1, 1 })
                    canvas.DrawArc(SKRect.Create(side * (EDGE - 4) - 20, -42, 40, 84), side < 0 ? 90 : -90, 180, false, paint);
    }

    private void DrawStuds(SKCanvas canvas, SKColor color)
    {
        using var paint = Needle.Fill(color);
        using var edge = Needle.Line(Palette.Shade(color, -0.4f), 2, 0.6f);
        for (var i = 0; i < studCount; i++)
        {
            // The half step keeps the lowest point free: with 14 studs the first sits about 12.9
            // degrees beside it. At radius 193 they lie in the middle of the rim, which is seen
            // from 178 to 206. A count of 0 draws none.
            var (sin, cos) = MathF.SinCos(2 * MathF.PI * (i + 0.5f) / studCount);
            canvas.DrawCircle(sin * (EDGE - 21), cos * (EDGE - 21), 7, paint);
            canvas.DrawCircle(sin * (EDGE - 21), cos * (EDGE - 21), 7, edge);
        }
    }

    private static void DrawSwirls(SKCanvas canvas, SKColor broth)
    {
        using var light = Needle.Line(Palette.Shade(broth, 0.5f), 6, 0.45f);
        foreach (var (radius, from, sweep) in new[] { (152f, 205f, 62f), (152f, 290f, 22f), (140f, 40f, 40f), (26f, 180f, 120f) })
            canvas.DrawArc(SKRect.Create(-radius, -radius, 2 * radius, 2 * radius), from, sweep, false, light);
    }

    private static void DrawPlace(SKCanvas canvas, SKPoint at, SKColor broth)
    {
        // The box only gives the gradient its height; the darker shade at the top makes the place
        // look sunken.
        using var hole = Needle.Fill(SKRect.Create(0, at.Y - PLACE, 1, 2 * PLACE), Palette.Shade(broth, -0.38f), Palette.Shade(broth, -0.22f));
        using var rim = Needle.Line(Palette.Shade(broth, 0.55f), 3, 0.8f);
        canvas.DrawCircle(at, PLACE, hole);
        // From 20 to 160 degrees is the lower edge, where the light falls into the hollow.
        canvas.DrawArc(SKRect.Create(at.X - PLACE, at.Y - PLACE, 2 * PLACE, 2 * PLACE), 20, 140, false, rim);
    }
}

/// <summary>A round of steam with a softly lit upper edge, to be dyed.</summary>
public sealed class Puff : Piece
{
    public float size = 300;

    public override void Sew(Tailor tailor, string name) => tailor.Fixed(name, size, size, 4, (needle, area) =>
    {
        using var paint = Needle.Fill(Palette.white);
        // The middle of the gradient lies up and to the left, so the tint gathers at the lower
        // right. At size 300 it is moved by 24 and 42, and pure white reaches 0.55 * 186, about
        // 102, from there.
        paint.Shader = SKShader.CreateRadialGradient(new(area.MidX - size * 0.08f, area.MidY - size * 0.14f), size * 0.62f,
            [Palette.white, Palette.white, new(0xFFF8F2EC), new(0xFFEFE6E0)], [0, 0.55f, 0.82f, 1], SKShaderTileMode.Clamp);
        using var soft = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, size * 0.03f);
        paint.MaskFilter = soft;
        // Makes room for the blur: at size 300 the oval keeps 15 from each side, with a blur of 9.
        area.Inflate(-size * 0.05f, -size * 0.05f);
        needle.canvas.DrawOval(area, paint);
    });
}
