namespace Content.Skin;

using Content.Pictures;
using Content.Text;
using SkiaSharp;

/// <summary>Takes the measures of a piece, has it sewn, and puts it onto the texture that all pieces share.</summary>
public sealed class Tailor(ContentBuild build, Atlas atlas, Place place)
{
    /// <summary>What the middle of a piece that stretches is wide and high.</summary>
    private const float MIDDLE = 6;

    /// <summary>A piece whose corners keep their size while the rest stretches.</summary>
    public void Stretching(string name, float radius, float overhang, Action<Needle, SKRect> sew, bool isHollow = false) =>
        Sew(name, new(radius * 2 + MIDDLE, radius * 2 + MIDDLE), radius, overhang, sew, isHollow: isHollow);

    /// <summary>One with round ends that only gets longer; any height shows all of it.</summary>
    public void Lengthening(string name, float height, float overhang, Action<Needle, SKRect> sew) =>
        Sew(name, new(height + MIDDLE, height), height / 2, overhang, sew);

    /// <summary>One that keeps its height and gets wider.</summary>
    public void Upright(string name, float radius, float height, Action<Needle, SKRect> sew) =>
        Sew(name, new(radius * 2 + MIDDLE, height), Math.Min(radius, height / 2), 0, sew);

    /// <summary>One that keeps its size.</summary>
    public void Fixed(string name, float width, float height, float overhang, Action<Needle, SKRect> sew) => Sew(name, new(width, height), 0, overhang, sew);

    /// <summary>One whose edges hold a pattern.</summary>
    public void Repeating(string name, SKSize size, float border, float overhang, Action<Needle, SKRect> sew, bool isHollow = false) =>
        Sew(name, size, border, overhang, sew, repeats: true, isHollow);

    private void Sew(string name, SKSize size, float border, float overhang, Action<Needle, SKRect> sew, bool repeats = false, bool isHollow = false) =>
        atlas.Draw(name, size.Width, size.Height, canvas => sew(new(canvas, build, place), SKRect.Create(size)), place, border, overhang, repeats, isHollow);

    public Cloth ClothOf(string name) => Palette.FindCloth(name) ??
        throw new ContentException(place, "UnknownCloth", $"There is no cloth '{name}'. There are {string.Join(", ", Palette.clothNames)}, and every colour as RRGGBB.");

    public SKColor ColorOf(string name) => Palette.FindColor(name) ?? (SKColor.TryParse(name, out var color) ? color
        : throw new ContentException(place, "UnknownColor", $"'{name}' is neither a colour of the palette nor RRGGBB."));
}
