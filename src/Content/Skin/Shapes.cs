/*
 * Builds Skia paths for the pieces and pictures. Path runs the caller's drawing on a short-lived
 * builder and hands over the detached path, which the caller then disposes; the other shapes all
 * come from it.
 */
namespace Content.Skin;

using SkiaSharp;

internal static class Shapes
{
    public static SKPath Path(Action<SKPathBuilder> draw)
    {
        using var builder = new SKPathBuilder();
        draw(builder);
        return builder.Detach();
    }

    public static SKPath Polygon(params SKPoint[] points) => Path(path => path.AddPoly(points, true));
    public static SKPath Thread(float x1, float y1, float x2, float y2) => Path(path => path.AddPoly([new(x1, y1), new(x2, y2)], false));

    /// <summary>Every second point lies further in.</summary>
    public static SKPath Star(SKPoint middle, int tips, SKSize outer, float inner) => Polygon([.. Enumerable.Range(0, tips * 2).Select(i =>
    {
        // Tips and notches alternate at even steps, starting with a tip to the right: 5 tips give
        // 10 points, 36 degrees apart.
        var (sin, cos) = MathF.SinCos(i * MathF.PI / tips);
        var reach = i % 2 == 0 ? 1 : inner;
        return new SKPoint(middle.X + outer.Width * reach * cos, middle.Y + outer.Height * reach * sin);
    })]);

    /// <summary>The contour that the measure has come to.</summary>
    public static SKPath Part(SKPathMeasure measure) => Path(path => measure.GetSegment(0, measure.Length, path, true));
}
