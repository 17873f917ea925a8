namespace Content.Skin;

using SkiaSharp;

/// <summary>A flat white sign, to be dyed.</summary>
public sealed class Sign : Piece
{
    /// <summary>A file below content/icons, without its ending.</summary>
    public string icon = "";
    public float size = 36;

    public override void Sew(Tailor tailor, string name) => tailor.Fixed(name, size, size, 0, (needle, area) => needle.Sign(icon, area, Palette.white));
}

/// <summary>A sign cut from dyed felt, for light cloth.</summary>
public sealed class Felt : Piece
{
    public string icon = "";
    public string cloth = "coral";
    public float size = 44;

    /// <summary>Of the dark edge that lets it stand out from any ground.</summary>
    public float edge;

    public override void Sew(Tailor tailor, string name)
    {
        var made = tailor.ClothOf(cloth);
        tailor.Fixed(name, size, size, 3 * size / 44 + edge, (needle, area) =>
        {
            if (edge > 0)
                needle.Sign(icon, area with { Top = area.Top + 1.5f, Bottom = area.Bottom + 1.5f }, Palette.ink, Palette.ink, edge);
            needle.Felt(icon, area, made);
        });
    }
}

/// <summary>A white sign on a coloured disc.</summary>
public sealed class Button : Piece
{
    public string icon = "";
    public string color = "coral";
    public float size = 30;

    public override void Sew(Tailor tailor, string name)
    {
        var made = tailor.ColorOf(color);
        tailor.Fixed(name, size, size, 0, (needle, area) =>
        {
            needle.Disc(area, made);
            if (icon != "")
                needle.Sign(icon, Needle.Inset(area, size * 0.175f), Palette.white);
        });
    }
}

/// <summary>A small disc with a white edge that calls attention to what lies below it.</summary>
public sealed class Badge : Piece
{
    public string icon = "";
    public string color = "coral";
    public float size = 30;

    /// <summary>A small sign over its lower right edge, such as an arrow.</summary>
    public string corner = "";

    public override void Sew(Tailor tailor, string name)
    {
        var made = tailor.ColorOf(color);
        tailor.Fixed(name, size, size, 6, (needle, area) =>
        {
            needle.Shadow(area, size / 2, 2, 2.5f, 0.35f);
            using (var edge = Needle.Fill(Palette.white))
                needle.canvas.DrawOval(area, edge);
            using (var paint = Needle.Fill(made))
                needle.canvas.DrawOval(Needle.Inset(area, size * 0.09f), paint);
            if (icon != "")
                needle.Sign(icon, Needle.Inset(area, size * 0.18f), Palette.white);
            if (corner != "")
                needle.Sign(corner, Needle.Box(size * 0.62f, size * 0.58f, size * 0.48f, size * 0.48f), Palette.white, Palette.ink, 1.6f);
        });
    }
}

/// <summary>A speech bubble over something in the scene; its tip is the middle of its lower edge.</summary>
public sealed class Bubble : Piece
{
    public float size = 46;

    public override void Sew(Tailor tailor, string name) => tailor.Fixed(name, size, size + 12, 12, (needle, area) =>
    {
        var (x, y) = (area.MidX, size / 2);
        using var round = Shapes.Path(path => path.AddCircle(x, y, size / 2));
        using var tip = Shapes.Polygon(new(x - size * 0.2f, y + size * 0.38f), new(x, area.Bottom), new(x + size * 0.2f, y + size * 0.38f));
        using var shape = round.Op(tip, SKPathOp.Union);
        using var shadow = Needle.Line(Palette.night, 3, 0.34f);
        (shadow.Style, shadow.MaskFilter) = (SKPaintStyle.StrokeAndFill, SKMaskFilter.CreateBlur(SKBlurStyle.Normal, 3.5f));
        needle.canvas.Save();
        needle.canvas.Translate(0, 4);
        needle.canvas.DrawPath(shape, shadow);
        needle.canvas.Restore();
        using var face = Needle.Line(Palette.white, 3);
        face.Style = SKPaintStyle.StrokeAndFill;
        needle.canvas.DrawPath(shape, face);
    });
}

/// <summary>Marks a place on a map, to be dyed; its tip is the middle of its lower edge.</summary>
public sealed class Pin : Piece
{
    public string cloth = "white";
    public float size = 66;

    public override void Sew(Tailor tailor, string name)
    {
        var made = tailor.ClothOf(cloth);
        tailor.Fixed(name, size, size + 12, 12, (needle, area) =>
        {
            var y = size / 2;
            using var tip = Shapes.Polygon(new(area.MidX - 13, y + size * 0.40f), new(area.MidX, area.Bottom), new(area.MidX + 13, y + size * 0.40f));
            using (var paint = Needle.Fill(made.lip))
                needle.canvas.DrawPath(tip, paint);
            var face = Needle.Box(0, 0, size, size - 5);
            needle.Cushion(face, made, size / 2);
            using var seam = Shapes.Path(path => path.AddOval(Needle.Inset(face, 6)));
            needle.Stitch(seam, made.thread, 6, 5, 2);
        });
    }
}

/// <summary>A switch that is on or off.</summary>
public sealed class Switch : Piece
{
    public bool isOn;

    public override void Sew(Tailor tailor, string name) => tailor.Fixed(name, 40, 24, 0, (needle, area) =>
    {
        needle.Hollow(area, 12, Palette.FindColor(isOn ? "leaf" : "hollow-dark")!.Value, 0.35f);
        var knob = Needle.Box(isOn ? 18 : 2, 2, 20, 20);
        needle.Shadow(knob, 10, 1.5f, 1.5f, 0.35f);
        using var paint = Needle.Fill(Palette.white);
        needle.canvas.DrawOval(knob, paint);
    });
}

/// <summary>Lies behind a number that hits hard.</summary>
public sealed class Burst : Piece
{
    public string color = "D93A4A";

    public override void Sew(Tailor tailor, string name)
    {
        var made = tailor.ColorOf(color);
        tailor.Fixed(name, 150, 96, 4, (needle, area) =>
        {
            using var star = Shapes.Star(new(area.MidX, area.MidY), 14, new(73, 45), 0.75f);
            using (var line = Needle.Line(made, 5))
                needle.canvas.DrawPath(star, line);
            using var paint = Needle.Fill(Palette.Shade(made, 0.12f));
            needle.canvas.DrawPath(star, paint);
        });
    }
}

/// <summary>A white ring, to be dyed: it closes as something goes on.</summary>
public sealed class Hoop : Piece
{
    public float size = 42;
    public float width = 5;

    public override void Sew(Tailor tailor, string name) => tailor.Fixed(name, size, size, 0, (needle, area) =>
    {
        using var paint = Needle.Line(Palette.white, width);
        needle.canvas.DrawOval(Needle.Inset(area, width / 2 + 0.5f), paint);
    });
}

/// <summary>A picture from a file, with round corners.</summary>
public sealed class Postcard : Piece
{
    /// <summary>A path from the content folder.</summary>
    public string from = "";

    public float width = 170;
    public float height = 100;
    public float radius = 20;

    public override void Sew(Tailor tailor, string name) =>
        tailor.Fixed(name, width, height, 0, (needle, area) => needle.Clipped(area, radius, () => needle.Picture(from, area)));
}

/// <summary>The sign of an element on its colour.</summary>
public sealed class Element : Piece
{
    public string icon = "";
    public Kelvo.Glimble.Type element;
    public float size = 36;

    public override void Sew(Tailor tailor, string name)
    {
        var color = Palette.Vivid(SkillPictures.ColorOf(element));
        tailor.Fixed(name, size, size, 0, (needle, area) =>
        {
            needle.Disc(area, color);
            needle.Sign(icon, Needle.Inset(area, size * 0.175f), Palette.white);
        });
    }
}
