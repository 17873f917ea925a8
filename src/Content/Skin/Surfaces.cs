namespace Content.Skin;

using SkiaSharp;

/// <summary>
/// A button or cell in two layers: the lip with its shadow stays, the "-face" above it sinks when it is pressed. The element is
/// as large as the face; the lip hangs out below.
/// </summary>
public sealed class Cushion : Piece
{
    public string cloth = "cream";
    public float radius = 26;

    public override void Sew(Tailor tailor, string name)
    {
        var made = tailor.ClothOf(cloth);
        tailor.Stretching(name, radius, 20, (needle, area) => needle.Lip(area, made, radius));
        tailor.Stretching(name + "-face", radius, 0, (needle, area) => needle.Face(area, made, radius));
    }
}

/// <summary>A sheet of cloth that carries content.</summary>
public sealed class Sheet : Piece
{
    public string cloth = "cream";
    public float radius = 32;

    public override void Sew(Tailor tailor, string name)
    {
        var made = tailor.ClothOf(cloth);
        tailor.Stretching(name, radius, 38, (needle, area) => needle.Sheet(area, made, radius));
    }
}

/// <summary>Dark, for what is only read.</summary>
public sealed class Plate : Piece
{
    public float radius = 26;
    public float alpha = 0.82f;

    public override void Sew(Tailor tailor, string name) => tailor.Stretching(name, radius, 8, (needle, area) => needle.Plate(area, radius, alpha));
}

/// <summary>Holds something. A white one is there to be dyed.</summary>
public sealed class Hollow : Piece
{
    public string color = "hollow";
    public float radius = 20;
    public float depth = 0.30f;

    public override void Sew(Tailor tailor, string name)
    {
        var made = tailor.ColorOf(color);
        tailor.Stretching(name, radius, 0, (needle, area) => needle.Hollow(area, radius, made, depth));
    }
}

/// <summary>A plain soft face without a lip, to be dyed.</summary>
public sealed class Tile : Piece
{
    public float radius = 20;

    public override void Sew(Tailor tailor, string name) => tailor.Stretching(name, radius, 0, (needle, area) =>
    {
        using (var paint = Needle.Fill(area, Palette.white, new(0xFFE4DCE2)))
            needle.Round(area, radius, paint);
        needle.Rim(area, radius, 0.55f);
    });
}

/// <summary>
/// Lies over the lower corners of a picture and gives them the roundness of the hollow below: above, ears may stick out.
/// </summary>
public sealed class Corners : Piece
{
    public string cloth = "cream";
    public float radius = 20;

    public override void Sew(Tailor tailor, string name)
    {
        var made = tailor.ClothOf(cloth);
        tailor.Stretching(name, radius, 0, (needle, area) =>
        {
            using var around = Shapes.Path(path => path.AddRect(area with { Top = area.Bottom - radius }));
            using var inside = Shapes.Path(path => path.AddRoundRect(area, radius, radius));
            using var corners = around.Op(inside, SKPathOp.Difference);
            using var paint = Needle.Fill(Palette.Mix(made.top, made.bottom, 0.7f));
            needle.canvas.DrawPath(corners, paint);
        }, isHollow: true);
    }
}

/// <summary>Marks what is chosen.</summary>
public sealed class Ring : Piece
{
    public float radius = 26;

    public override void Sew(Tailor tailor, string name) => tailor.Stretching(name, radius, 10, (needle, area) => needle.Ring(area, radius), isHollow: true);
}

/// <summary>The dark part of a gauge.</summary>
public sealed class Groove : Piece
{
    public override void Sew(Tailor tailor, string name) => tailor.Lengthening(name, 18, 4, static (needle, area) => needle.Groove(area));
}

/// <summary>The coloured part of a gauge.</summary>
public sealed class Bar : Piece
{
    public string color = "sun";

    public override void Sew(Tailor tailor, string name)
    {
        var made = tailor.ColorOf(color);
        tailor.Lengthening(name, 14, 0, (needle, area) => needle.Bar(area, made));
    }
}

/// <summary>Stitches along the inside of an edge, white, to be dyed.</summary>
public sealed class Seam : Piece
{
    public float radius = 32;

    /// <summary>From the edge of the cloth.</summary>
    public float inset = 10;

    private const float STEP = 14;

    public override void Sew(Tailor tailor, string name)
    {
        // The corner takes a whole number of stitches, so that the edges, which do too, go on without a break.
        var arc = (radius - inset) * MathF.PI / 2;
        var count = MathF.Ceiling((arc - 1) / STEP);
        var straight = MathF.Max(0, MathF.Round(count * STEP - arc) / 2);
        var border = radius + straight;
        tailor.Repeating(name, new(border * 2 + STEP, border * 2 + STEP), border, 0, (needle, area) =>
        {
            using var corner = Shapes.Path(path =>
            {
                path.MoveTo(inset, border);
                path.LineTo(inset, radius);
                path.ArcTo(Needle.Box(inset, inset, (radius - inset) * 2, (radius - inset) * 2), 180, 90, false);
                path.LineTo(border, inset);
            });
            using var edge = Shapes.Thread(border, inset, border + STEP, inset);
            for (var side = 0; side < 4; side++)
            {
                needle.canvas.Save();
                needle.canvas.RotateDegrees(90 * side, area.MidX, area.MidY);
                needle.Stitch(corner, Palette.white);
                needle.Stitch(edge, Palette.white);
                needle.canvas.Restore();
            }
        }, isHollow: true);
    }
}

/// <summary>A name on cloth that hangs from the upper edge of the screen, pinked below.</summary>
public sealed class Label : Piece
{
    public string cloth = "coral";

    private const float TOOTH = 11, DEPTH = 6, CAP = TOOTH * 2, HEIGHT = 66;

    public override void Sew(Tailor tailor, string name)
    {
        var made = tailor.ClothOf(cloth);
        tailor.Repeating(name, new(CAP * 2 + TOOTH, HEIGHT), CAP, 10, (needle, area) =>
        {
            var teeth = (int)(area.Width / TOOTH);
            var points = new List<SKPoint> { new(area.Left, area.Top), new(area.Right, area.Top), new(area.Right, area.Bottom) };
            for (var i = teeth - 1; i >= 0; i--)
                points.AddRange([new(area.Left + TOOTH * (i + 0.5f), area.Bottom - DEPTH), new(area.Left + TOOTH * i, area.Bottom)]);
            using var shape = Shapes.Polygon([.. points]);
            needle.Cut(shape, area, made, [.. new[] { area.Left + 9, area.Right - 9 }.Select(x => Shapes.Thread(x, 2, x, area.Bottom - 12))]);
        });
    }
}

/// <summary>A name on cloth with pinked ends.</summary>
public sealed class Ribbon : Piece
{
    public string cloth = "coral";
    public float height = 42;

    private const float CAP = 24;

    public override void Sew(Tailor tailor, string name)
    {
        var made = tailor.ClothOf(cloth);
        tailor.Repeating(name, new(CAP * 2 + 8, height), CAP, 8, (needle, area) => needle.Ribbon(area, made));
    }
}

/// <summary>Cloth as large as the screen, pinked on the left and on the right, and its "-seam"; both to be dyed.</summary>
public sealed class Curtain : Piece
{
    private const float TOOTH = 30, DEPTH = 16, BORDER = TOOTH * 2, SIZE = TOOTH * 5;

    public override void Sew(Tailor tailor, string name)
    {
        // Teeth and stitches run past the piece, so that it goes on above and below.
        tailor.Repeating(name, new(SIZE, SIZE), BORDER, 16, static (needle, area) =>
        {
            var points = new List<SKPoint>();
            for (var y = area.Top - TOOTH; y < area.Bottom + TOOTH; y += TOOTH)
                points.AddRange([new(area.Right - DEPTH, y), new(area.Right, y + TOOTH / 2)]);
            for (var y = area.Bottom + TOOTH; y > area.Top - TOOTH; y -= TOOTH)
                points.AddRange([new(area.Left + DEPTH, y), new(area.Left, y - TOOTH / 2)]);
            using var shape = Shapes.Polygon([.. points]);
            using (var shadow = Needle.Line(Palette.night, 10, 0.12f))
            {
                shadow.MaskFilter = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, 4);
                needle.canvas.DrawPath(shape, shadow);
            }
            using var paint = Needle.Fill(Palette.white);
            needle.canvas.DrawPath(shape, paint);
        });
        tailor.Repeating(name + "-seam", new(SIZE, SIZE), BORDER, 0, static (needle, area) =>
        {
            foreach (var x in new[] { area.Left + 34, area.Right - 34 })
            {
                using var seam = Shapes.Thread(x, area.Top - TOOTH, x, area.Bottom + TOOTH);
                needle.Stitch(seam, Palette.white, TOOTH * 0.3f, TOOTH * 0.2f, 3.6f);
            }
        }, isHollow: true);
    }
}

/// <summary>Grows a little darker downwards: the ground of a menu, to be dyed.</summary>
public sealed class Ground : Piece
{
    public override void Sew(Tailor tailor, string name) => tailor.Fixed(name, 8, 64, 2, static (needle, area) =>
    {
        using var paint = Needle.Fill(area, Palette.white, new(0xFFC9C3D2));
        needle.canvas.DrawRect(Needle.Inset(area, -2), paint);
    });
}

/// <summary>A band between two pieces, held by a thread.</summary>
public sealed class Band : Piece
{
    public float length = 36;
    public float width = 14;
    public string color = "D9B98A";

    public override void Sew(Tailor tailor, string name)
    {
        var made = tailor.ColorOf(color);
        tailor.Fixed(name, length, width, 0, (needle, area) =>
        {
            using (var paint = Needle.Fill(made))
                needle.canvas.DrawRect(area, paint);
            using var seam = Shapes.Thread(area.Left, area.MidY, area.Right, area.MidY);
            needle.Stitch(seam, new(0xFFFFF4DC), 7, 5, 3);
        });
    }
}

/// <summary>A dark strip along the lower edge of a picture, with its round corners.</summary>
public sealed class Strip : Piece
{
    public float height = 34;
    public float radius = 20;

    public override void Sew(Tailor tailor, string name) => tailor.Upright(name, radius, radius * 2, (needle, area) =>
    {
        needle.canvas.ClipRect(area with { Top = area.Bottom - height });
        using var paint = Needle.Fill(Palette.night, 0.74f);
        needle.Round(area with { Top = area.Top - radius * 2 }, radius, paint);
    });
}
