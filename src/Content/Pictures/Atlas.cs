namespace Content.Pictures;

using System.Runtime.InteropServices;
using Content.Values;
using Engine;
using SkiaSharp;

/// <summary>
/// Draws sprites and packs them onto as few textures as possible. Sizes count in canvas units; each unit is drawn with
/// several pixels, so that sprites stay sharp on large screens.
/// </summary>
/// <param name="build">Takes the finished sprites.</param>
/// <param name="bundle">Where they go.</param>
/// <param name="name">The texture's; further ones get a number.</param>
/// <param name="pixelsPerUnit">2 is sharp up to a height of 1440.</param>
public sealed class Atlas(ContentBuild build, string bundle, string name, float pixelsPerUnit = 2)
{
    private const int MOST = 2048;

    // Room for the smaller copies that the graphics card makes, in which neighbours would run into each other.
    private const int GAP = 4;

    private readonly List<Piece> m_pieces = [];

    private sealed record Piece(string name, SKImage picture, Place place, SpriteForm form);

    /// <summary>Draws a sprite of so many units. It may reach out on all sides by the overhang, where its shadow lies.</summary>
    /// <param name="name">By which code and content call it.</param>
    /// <param name="width">In units, as is all that follows.</param>
    /// <param name="height">Without the overhang.</param>
    /// <param name="draw">Gets a canvas whose origin is the sprite's upper left corner.</param>
    /// <param name="place">Which line asks for it.</param>
    /// <param name="border">What keeps its size at each edge when the sprite is stretched; 0 if it never is.</param>
    /// <param name="overhang">How far the picture reaches out of the sprite.</param>
    /// <param name="repeats">What lies between the corners is a pattern, which repeats instead of being stretched.</param>
    /// <param name="isHollow">There is nothing between the edges.</param>
    public void Draw(string name, float width, float height, Action<SKCanvas> draw, Place place, float border = 0, float overhang = 0, bool repeats = false, bool isHollow = false)
    {
        var size = new SKSizeI((int)MathF.Ceiling((width + 2 * overhang) * pixelsPerUnit), (int)MathF.Ceiling((height + 2 * overhang) * pixelsPerUnit));
        using var surface = SKSurface.Create(new SKImageInfo(size.Width, size.Height, SKColorType.Rgba8888, SKAlphaType.Premul));
        surface.Canvas.Scale(pixelsPerUnit);
        surface.Canvas.Translate(overhang, overhang);
        draw(surface.Canvas);
        Add(name, surface.Snapshot(), place, new(border, new(overhang), repeats, isHollow));
    }

    /// <summary>Takes a picture of so many pixels: rows from top to bottom, red, green, blue and alpha, not multiplied with it.</summary>
    public void Add(string name, int width, int height, byte[] pixels, Place place, SpriteForm form = default) =>
        Add(name, SKImage.FromPixelCopy(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Unpremul), pixels), place, form);

    /// <summary>Takes a picture as it is. As all that adds something, it may be called from several threads.</summary>
    public void Add(string name, SKImage picture, Place place, SpriteForm form = default)
    {
        if (picture.Width > MOST - 2 * GAP || picture.Height > MOST - 2 * GAP)
            build.Error(place, "TooLarge", $"'{name}' has {picture.Width} x {picture.Height} pixels; more than {MOST - 2 * GAP} don't fit onto a texture. Draw it smaller or as a picture of its own.");
        else
            lock (m_pieces)
                m_pieces.Add(new(name, picture, place, form));
    }

    /// <summary>Packs what has been drawn and hands it over.</summary>
    public void Finish()
    {
        // High ones first, so that each row wastes little; by name, so that the same content gives the same bytes.
        var waiting = m_pieces.OrderByDescending(piece => piece.picture.Height).ThenBy(piece => piece.name, StringComparer.Ordinal).ToList();
        for (var page = 1; waiting.Count > 0; page++)
        {
            var width = ChooseWidth(waiting);
            var placed = Place(waiting, width, out var height);
            waiting.RemoveAll(placed.ContainsKey);
            Write(page == 1 ? name : $"{name}{page}", placed, width, height);
        }
    }

    /// <summary>The smallest power of two that makes a texture no higher than wide.</summary>
    private static int ChooseWidth(List<Piece> pieces)
    {
        var area = pieces.Sum(piece => (long)(piece.picture.Width + GAP) * (piece.picture.Height + GAP));
        var widest = pieces.Max(piece => piece.picture.Width) + 2 * GAP;
        var width = 64;
        while (width < MOST && (width < widest || (long)width * width < area))
            width *= 2;
        return width;
    }

    private static Dictionary<Piece, SKPointI> Place(List<Piece> pieces, int width, out int height)
    {
        var placed = new Dictionary<Piece, SKPointI>();
        var (x, y, row) = (GAP, GAP, 0);
        foreach (var piece in pieces)
        {
            if (x + piece.picture.Width + GAP > width)
                (x, y, row) = (GAP, y + row, 0);
            if (y + piece.picture.Height + GAP > MOST)
                continue;
            placed[piece] = new(x, y);
            x += piece.picture.Width + GAP;
            row = Math.Max(row, piece.picture.Height + GAP);
        }
        height = (y + row + 3) / 4 * 4;
        return placed;
    }

    private void Write(string texture, Dictionary<Piece, SKPointI> placed, int width, int height)
    {
        using var bitmap = new SKBitmap(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
        using (var canvas = new SKCanvas(bitmap))
        {
            canvas.Clear(SKColors.Transparent);
            foreach (var (piece, at) in placed)
                canvas.DrawImage(piece.picture, at.X, at.Y, SKSamplingOptions.Default);
        }
        build.Add<Picture>(bundle, texture, Picture.Pack(width, height, bitmap.GetPixelSpan()), placed.First().Key.place);
        foreach (var (piece, at) in placed)
        {
            AddSprite(build, bundle, piece.name, texture, SKRect.Create(at, piece.picture.Info.Size), pixelsPerUnit, piece.place, piece.form);
            piece.picture.Dispose();
        }
    }

    internal static void AddSprite(ContentBuild build, string bundle, string name, string texture, SKRect area, float pixelsPerUnit, Place place, SpriteForm form = default)
    {
        var outside = form.overhang;
        float[] numbers = [area.Left, area.Top, area.Width, area.Height, pixelsPerUnit, Edge(outside.left), Edge(outside.top), Edge(outside.right), Edge(outside.bottom),
            outside.left * pixelsPerUnit, outside.top * pixelsPerUnit, outside.right * pixelsPerUnit, outside.bottom * pixelsPerUnit, form.repeats ? 1 : 0, form.isHollow ? 1 : 0];
        build.Add<Sprite>(bundle, name, MemoryMarshal.AsBytes(numbers.AsSpan()).ToArray(), place, new AssetReference(bundle, texture, typeof(Picture), place));

        float Edge(float overhang) => form.border > 0 ? (form.border + overhang) * pixelsPerUnit : 0;
    }
}

/// <summary>How a sprite is laid over an element, in units.</summary>
/// <param name="border">What keeps its size at each edge when the sprite is stretched; 0 if it never is.</param>
/// <param name="overhang">How far the picture reaches out of the element on each side.</param>
/// <param name="repeats">What lies between the corners is a pattern, which repeats instead of being stretched.</param>
/// <param name="isHollow">There is nothing between the edges.</param>
public readonly record struct SpriteForm(float border = 0, Border overhang = default, bool repeats = false, bool isHollow = false);
