/*
 * Sews a round white sprite whose light fades from the middle to nothing at the edge. One radial
 * gradient paints both forms: without rays it fills a circle, otherwise a single path of wedges
 * that meet in the middle.
 */
namespace Content.Skin;

using SkiaSharp;

/// <summary>Light around something precious, white, to be dyed. With rays, or only a soft glow.</summary>
public sealed class Shine : Piece
{
    public float size = 96;

    /// <summary>0 gives a glow.</summary>
    public int rays;

    public override void Sew(Tailor tailor, string name) => tailor.Fixed(name, size, size, 0, (needle, area) =>
    {
        var middle = new SKPoint(area.MidX, area.MidY);
        // The last stop is clear white, not clear black, so the fade doesn't turn grey.
        using var light = SKShader.CreateRadialGradient(middle, area.Width / 2, [SKColors.White, SKColors.White.WithAlpha(rays > 0 ? (byte)200 : (byte)120), SKColors.White.WithAlpha(0)], [0, 0.45f, 1], SKShaderTileMode.Clamp);
        using var paint = new SKPaint { IsAntialias = true, Shader = light };
        if (rays == 0)
        {
            needle.canvas.DrawCircle(middle, area.Width / 2, paint);
            return;
        }
        using var path = Shapes.Path(star =>
        {
            for (var ray = 0; ray < rays; ray++)
            {
                var angle = ray * MathF.Tau / rays;
                // A wedge takes half of its share of the circle and leaves the other half open: 8
                // rays are 45 degrees apart and 22.5 wide.
                var half = MathF.Tau / rays / 4;
                star.MoveTo(middle);
                star.LineTo(On(angle - half));
                star.LineTo(On(angle + half));
                star.Close();
            }
        });
        needle.canvas.DrawPath(path, paint);

        SKPoint On(float angle) => new(middle.X + area.Width / 2 * MathF.Cos(angle), middle.Y + area.Width / 2 * MathF.Sin(angle));
    });
}
