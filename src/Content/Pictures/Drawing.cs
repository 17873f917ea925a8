namespace Content.Pictures;

using System.Text.RegularExpressions;
using Content.Text;
using SkiaSharp;
using Svg.Skia;

/// <summary>Draws the pictures that lie in the content folder.</summary>
public static class Drawing
{
    // Not generated: such code has names that differ from one clone to the next, which could then not share their pictures.
    private static readonly Regex s_pathData = new("<path[^>]* d=\"([^\"]+)\""), s_viewBox = new("viewBox=\"0 0 ([0-9.]+)");

    /// <summary>
    /// Draws a .svg, .png or .jpg as large as fits into a rectangle, in its middle. A colour takes the place of the current one,
    /// in which icons are drawn.
    /// </summary>
    public static void Draw(this ContentBuild build, string path, SKCanvas canvas, SKRect to, Place place, SKColor? color = null)
    {
        if (!build.Exists(path))
            throw new ContentException(place, "MissingFile", $"There is no picture '{path}'.");
        if (path.EndsWith(".svg"))
        {
            using var svg = new SKSvg();
            var text = build.Text(path);
            if (color is { } ink)
                text = text.Replace("currentColor", $"#{ink.Red:X2}{ink.Green:X2}{ink.Blue:X2}");
            if (svg.FromSvg(text) is not { } picture)
                throw new ContentException(place, "DamagedPicture", $"'{path}' cannot be read as SVG.");
            canvas.Save();
            Fit(canvas, picture.CullRect, to);
            canvas.DrawPicture(picture);
            canvas.Restore();
            return;
        }
        using var image = SKImage.FromEncodedData(build.Bytes(path)) ?? throw new ContentException(place, "DamagedPicture", $"'{path}' cannot be read as a picture.");
        canvas.Save();
        Fit(canvas, new(0, 0, image.Width, image.Height), to);
        canvas.DrawImage(image, 0, 0, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
        canvas.Restore();
    }

    /// <summary>The outline of a one-colour icon such as "icons/ph/heart-fill.svg", and the width of the square it is drawn in.</summary>
    public static (SKPath path, float grid) Outline(this ContentBuild build, string path, Place place)
    {
        if (!build.Exists(path))
            throw new ContentException(place, "MissingFile", $"There is no icon '{path}'. Take it from its set with content/icons/add.sh.");
        var text = build.Text(path);
        using var outline = new SKPathBuilder();
        foreach (Match part in s_pathData.Matches(text))
            outline.AddPath(SKPath.ParseSvgPathData(part.Groups[1].Value));
        return (outline.Detach(), float.Parse(s_viewBox.Match(text).Groups[1].Value));
    }

    private static void Fit(SKCanvas canvas, SKRect from, SKRect to)
    {
        var scale = Math.Min(to.Width / from.Width, to.Height / from.Height);
        canvas.Translate(to.MidX, to.MidY);
        canvas.Scale(scale);
        canvas.Translate(-from.MidX, -from.MidY);
    }
}
