/*
 * Renders toys from lines of text into a PNG with soft shadows. Take reads the lines into actors
 * and asks ToyStore for the picture, with Draw as the way to make it; Draw loads the shapes, poses
 * them through Sit, and lays the studio's image over the shadows. StepsKind calls Take in parallel
 * on one Stage, so everything that belongs to a single picture stays local to the call.
 */
namespace Content.Skin;

using System.Globalization;
using System.Numerics;
using Content.Creatures;
using Content.Models;
using Engine;
using SkiaSharp;

/// <summary>Takes a picture of a few toys that stand together.</summary>
internal sealed class Stage(ContentBuild build, ToyBox toys)
{
    private const float ANGLE = 24, HEIGHT_SHOWN = 2.5f;
    private const int FINENESS = 2;

    /// <summary>Against the scene, where a metre is so many units.</summary>
    private const float SCALE = 1.35f / ToyModel.UNITS_PER_METRE;

    private static readonly Vector3 s_middle = new(0, HEIGHT_SHOWN * 0.42f, 0);
    /// <summary>
    /// Far enough away that HEIGHT_SHOWN fills the view at the middle: 1.25 / tan(12 degrees) is
    /// about 5.9. It reads s_middle, so that field has to be initialised first.
    /// </summary>
    private static readonly Vector3 s_eye = s_middle + Vector3.Normalize(new(0, 0.26f, 1)) * (HEIGHT_SHOWN / 2 / MathF.Tan(ANGLE / 360 * MathF.PI));

    private sealed record Actor(Toy toy, Vector2 foot, float turn, string motion, float moment, float size);

    /// <param name="cast">Each as "tassleep -1.2 0 30 JOY 0.4 x1.2": who, where (to the right and to the front), turned how far, in which movement and moment of it, how large. All after the name may be missing.</param>
    /// <returns>An encoded picture without a ground.</returns>
    public byte[] Take(IEnumerable<string> cast, int width, int height, Place place)
    {
        // An unknown toy is reported and left out, and the others are still drawn.
        var actors = cast.Select(line => Read(line, place)).OfType<Actor>().ToList();
        var all = string.Join('\n', actors.Select(actor => $"{actor.toy.text} {actor}"));
        // The text names what the picture depends on: its size, each toy's own text, each actor's
        // values and the movements file.
        return ToyStore.Get($"stage {width} {height} {all}{build.Text(CreatureController.MOTIONS)}", () => Draw(actors, width, height));
    }

    private Actor? Read(string line, Place place)
    {
        var words = line.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        if (toys.Find(words[0], out var problem) is not { } toy)
        {
            build.Error(place, "UnknownToy", problem);
            return null;
        }
        var numbers = new List<float>();
        var (motion, size) = ("IDLE", 1f);
        foreach (var word in words.Skip(1))
        {
            // Numbers count by their order, wherever the movement stands between them: "tassleep
            // -1.2 0 30 JOY 0.4 x1.2" gives -1.2, 0, 30, 0.4 and the size 1.2. A moment added at
            // the end is therefore only read as one if three numbers precede it.
            if (float.TryParse(word.TrimStart('x'), CultureInfo.InvariantCulture, out var number))
            {
                if (word[0] == 'x')
                    size = number;
                else
                    numbers.Add(number);
            }
            else
                motion = word;
        }
        // Fills up what was left out with zeros, so that the four reads below always find a
        // number.
        numbers.AddRange(new float[4]);
        return new(toy, new(numbers[0], numbers[1]), numbers[2], motion, numbers[3], size * ToyModel.ScaleOf(toy) * SCALE);
    }

    private byte[] Draw(List<Actor> actors, int width, int height)
    {
        var shapes = actors.ConvertAll(actor => ModelFile.Read(ToyFile.GetShape(actor.toy, build)));
        var sitters = actors.Zip(shapes, Sit).ToList();
        using var studio = new Studio(width, height, FINENESS);
        studio.Look(s_eye, s_middle, ANGLE);
        studio.Draw(sitters, s_middle, HEIGHT_SHOWN * 1.4f);
        using var picture = SKImage.FromPixelCopy(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Unpremul), studio.Develop());
        using var surface = SKSurface.Create(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
        // Shadows come before the figures, so that no shadow falls over a neighbour. The breadth
        // is that of the unturned shape.
        foreach (var (actor, shape) in actors.Zip(shapes))
            DrawShadow(surface.Canvas, actor.foot, (shape.max.X - shape.min.X) * actor.size, width, height);
        surface.Canvas.DrawImage(picture, 0, 0, SKSamplingOptions.Default);
        using var result = surface.Snapshot();
        using var file = result.Encode(SKEncodedImageFormat.Png, 100);
        return file.ToArray();
    }

    /// <summary>Lies softly on the ground, which is not in the picture.</summary>
    private static void DrawShadow(SKCanvas canvas, Vector2 place, float breadth, int width, int height)
    {
        // Has to match the eye, middle and angle given to studio.Look, or the shadows slip away
        // from the feet.
        var camera = Matrix4x4.CreateLookAt(s_eye, s_middle, Vector3.UnitY) * Matrix4x4.CreatePerspectiveFieldOfView(ANGLE * MathF.PI / 180, width / (float)height, 0.1f, 200);
        var foot = Vector4.Transform(new Vector3(place.X, 0, place.Y), camera);
        // Pixels per unit at the middle, the same for actors in front and behind: at a height of
        // 250, a breadth of 1 gives a reach of 42.
        var reach = breadth * 0.42f * height / HEIGHT_SHOWN;
        using var paint = Needle.Fill(Palette.night, 0.30f);
        paint.MaskFilter = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, reach * 0.12f);
        // Maps -1 to 1 onto the picture, with y turned over because pixels count downwards. A foot
        // at 0 0 lands about 89% of the way down.
        canvas.DrawOval((foot.X / foot.W + 1) / 2 * width, (1 - foot.Y / foot.W) / 2 * height, reach, reach * 0.3f, paint);
    }

    private static Sitter Sit(Actor actor, ModelGeometry shape)
    {
        var toy = actor.toy;
        // Scale, turn, then move: moved first, the actor would swing around the middle of the
        // stage.
        var place = Matrix4x4.CreateScale(actor.size) * Matrix4x4.CreateRotationY(actor.turn * MathF.PI / 180) * Matrix4x4.CreateTranslation(actor.foot.X, 0, actor.foot.Y);
        var body = new Sitter(ToyModel.Unpack(shape.levels[0], isWide: false), ToyLook.Of(toy, isRare: false), place) { hasOutline = !toy.isProp };
        if (toy.isProp)
            return body;
        // The shape of the game is a mirror image of what was drawn; pictures show the drawing.
        var pose = new ModelPose([.. shape.bones.Select(static bone => bone with { position = ToyModel.Mirror(bone.position) })]);
        // A movement that the shape lacks is passed over without an error, and the figure keeps
        // the pose of its bones.
        if (Array.Find(shape.motions, motion => motion.name == actor.motion) is { } motion)
            ToyModel.Mirror(motion).Apply(pose, actor.moment);
        pose.Solve();
        return body with { pose = pose, face = shape.faces.Length > 0 ? ToyModel.Unpack(shape.faces[0], isWide: true) : null, faceParts = toy.faceParts.Count };
    }
}
