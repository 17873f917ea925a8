namespace Content.Skin;

using System.Globalization;
using Content.Creatures;
using Content.Models;
using Content.Pictures;
using Content.Text;
using SkiaSharp;

/// <summary>
/// "steps:" with the size of the sprites, followed by movements that are seen where no scene is: "walk: { who: radipop 0 0 60 MOVE, count: 12 }"
/// makes walk_0 to walk_11, evenly spread over the movement.
/// </summary>
[Kind("steps")]
internal sealed class StepsKind : ContentKind
{
    private const float PIXELS_PER_UNIT = 2;

    private sealed class Movement
    {
        /// <summary>See <see cref="Stage.Take"/>; the moment is left out.</summary>
        public string who = "";
        public int count = 12;
    }

    public override void Compile(ContentFile file, ContentBuild build)
    {
        var root = (FieldsNode)build.Yaml(file.path);
        var size = ((TextNode)root.fields[0].value).text.Split(' ').Select(int.Parse).ToArray();
        var stage = new Stage(build, new(build, ToyBox.CREATURES));
        var atlas = new Atlas(build, file.bundle, file.name, PIXELS_PER_UNIT);
        foreach (var (key, value) in root.fields.Skip(1))
        {
            var movement = (Movement)build.Read(value, typeof(Movement));
            Enumerable.Range(0, movement.count).AsParallel().ForAll(step => atlas.Draw($"{key.text}_{step}", size[0], size[1], canvas =>
            {
                var moment = (step / (float)movement.count).ToString(CultureInfo.InvariantCulture);
                using var picture = SKImage.FromEncodedData(stage.Take([$"{movement.who} {moment}"], (int)(size[0] * PIXELS_PER_UNIT), (int)(size[1] * PIXELS_PER_UNIT), key.place));
                canvas.DrawImage(picture, SKRect.Create(size[0], size[1]), new SKSamplingOptions(SKFilterMode.Linear));
            }, key.place));
        }
        atlas.Finish();
    }
}
