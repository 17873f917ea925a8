namespace Content.Models;

using System.Numerics;
using Engine;
using SkiaSharp;

/// <summary>
/// The head of a creature for buttons and lists: it fills a square whose lower corners are round, like the card on which it
/// will stand; ears, hats and leaves stick out above.
/// </summary>
public static class Portrait
{
    public const int SIZE = 92, ABOVE = 26, PIXELS_PER_UNIT = 2;
    private const int CORNER = 20, FADING = 6;
    private const float FARTHEST = 1.45f, TURN = 18 * MathF.PI / 180;

    /// <returns>A picture file.</returns>
    public static byte[] Take(Toy toy, ModelGeometry shape)
    {
        const int WIDTH = SIZE * PIXELS_PER_UNIT, HEIGHT = (SIZE + ABOVE) * PIXELS_PER_UNIT;
        var (middle, radius) = HeadOf(toy, shape);
        // The camera sees a little more than a square: the room above belongs to the picture, not to the head. For caps and leaves
        // that need more it goes back, up to a point.
        using var studio = new Studio(WIDTH, HEIGHT, 2);
        var half = radius * 1.12f;
        var top = TopAbove(middle, half, shape);
        // A flat head sits lower on the card than its eyes say.
        middle.Y -= MathF.Max(0, middle.Y + half * .8f - top);
        var needed = (top - middle.Y + half) * 1.04f * WIDTH / HEIGHT / 2;
        var bottom = middle.Y - half;
        var (nearest, farthest) = (half, half * FARTHEST);
        half = Math.Clamp(needed, nearest, farthest);
        // What stands above the card would be cut off at its sides: the camera steps aside for it, and back if that is not enough.
        var turned = Matrix4x4.CreateTranslation(-middle) * Matrix4x4.CreateRotationY(TURN) * Matrix4x4.CreateTranslation(middle);
        var (left, right) = SidesAbove(middle, nearest * 1.7f, bottom + half * 1.8f, shape, turned);
        half = Math.Clamp((right - left) * .52f, half, farthest);
        var aside = Math.Clamp(middle.X, Math.Min(right * 1.02f - half, left + half), Math.Max(right - half, left + half));
        var centre = new Vector3(Math.Clamp(aside, middle.X - half * .3f, middle.X + half * .3f), bottom + half * HEIGHT / WIDTH, middle.Z);
        const float ANGLE = 20;
        var far = half * HEIGHT / WIDTH / MathF.Tan(ANGLE * MathF.PI / 360);
        studio.Look(centre + new Vector3(0, far * .12f, far), centre, ANGLE);
        studio.Draw([new Sitter(ToyModel.Unpack(shape.levels[0], isWide: false), ToyLook.Of(toy, isRare: false), turned)
        {
            face = shape.faces.Length > 0 ? ToyModel.Unpack(shape.faces[0], isWide: true) : null,
            faceParts = toy.faceParts.Count,
        }], middle, radius * 3);

        using var picture = SKImage.FromPixelCopy(new SKImageInfo(WIDTH, HEIGHT, SKColorType.Rgba8888, SKAlphaType.Unpremul), studio.Develop());
        using var surface = SKSurface.Create(new SKImageInfo(WIDTH, HEIGHT, SKColorType.Rgba8888, SKAlphaType.Premul));
        using var card = new SKRoundRect(new SKRect(0, -HEIGHT, WIDTH, HEIGHT), CORNER * PIXELS_PER_UNIT);
        surface.Canvas.ClipRoundRect(card, SKClipOperation.Intersect, antialias: true);
        surface.Canvas.DrawImage(picture, 0, 0, SKSamplingOptions.Default);
        // What is taller still fades out instead of ending in a cut.
        using var fading = new SKPaint { BlendMode = SKBlendMode.DstIn, Shader = SKShader.CreateLinearGradient(new(0, 0), new(0, FADING * PIXELS_PER_UNIT), [SKColors.Transparent, SKColors.Black], SKShaderTileMode.Clamp) };
        surface.Canvas.DrawPaint(fading);
        using var result = surface.Snapshot();
        using var file = result.Encode(SKEncodedImageFormat.Png, 100);
        return file.ToArray();
    }

    /// <summary>How high what belongs to the head reaches.</summary>
    private static float TopAbove(Vector3 middle, float half, ModelGeometry shape) => ToyModel.Unpack(shape.levels[0], isWide: false).vertices
        .Select(static vertex => vertex.position).Where(position => MathF.Abs(position.X - middle.X) < half && MathF.Abs(position.Z - middle.Z) < half * 1.5f).Select(static position => position.Y).DefaultIfEmpty(middle.Y).Max();

    /// <summary>How far to the left and to the right the head reaches above some height.</summary>
    private static (float left, float right) SidesAbove(Vector3 middle, float reach, float height, ModelGeometry shape, Matrix4x4 turned)
    {
        var all = ToyModel.Unpack(shape.levels[0], isWide: false).vertices.Select(vertex => Vector3.Transform(vertex.position, turned))
            .Where(position => position.Y > height && MathF.Abs(position.X - middle.X) < reach).Select(static position => position.X).DefaultIfEmpty(middle.X).ToList();
        return (all.Min(), all.Max());
    }

    /// <summary>The shape on which the eyes lie, as far as it belongs to the face.</summary>
    private static (Vector3 middle, float radius) HeadOf(Toy toy, ModelGeometry shape)
    {
        var eyes = toy.faceParts.Where(part => part.kind == FaceKind.Eye).ToList();
        if (eyes.Count == 0)
            return ((toy.min + toy.max) / 2, (shape.max - shape.min).Length() / 3);
        var face = ToyModel.Unpack(shape.faces[0], isWide: true).vertices;
        var onEyes = face.Where(vertex => vertex.paint.Z == (float)FaceKind.Eye).Select(vertex => vertex.position).ToList();
        var height = onEyes.Average(point => point.Y);
        var between = onEyes.Average(point => MathF.Abs(point.X)) + eyes.Max(eye => eye.radiusX);
        var front = face.Average(vertex => vertex.position.Z);
        var below = toy.faceParts.Where(part => part.kind == FaceKind.Mouth).Select(part => height - part.position.Y).DefaultIfEmpty(between * .4f).Max();
        // The eyes of some birds lie close together, one on each side of a narrow head.
        var radius = MathF.Max(toy.headTop * .16f, MathF.Max(between * 1.62f, MathF.Min(below * 2.3f, between * 2.1f)));
        if (toy.face.TryGetValue("portrait", out var larger))
            radius *= WrittenLine.Parse(larger);
        return (new(onEyes.Average(point => point.X), height - radius * .06f, front - radius * .5f), radius);
    }
}
