namespace Content.Skin;

using System.Globalization;
using Content.Creatures;
using Content.Models;
using Content.Pictures;
using Content.Text;
using SkiaSharp;

/// <summary>
/// "guides:", followed by the pictures of the guides, topic and page: "2_0: { stage: [pot 0 0], signs: [hand 330 180 70] }". Toys
/// stand on a stage; signs lie in front of it, by their middle from the upper left corner, and their size. They are the same in all languages.
/// </summary>
[Kind("guides")]
internal sealed class GuidesKind : ContentKind
{
    private const float WIDTH = 560, HEIGHT = 300, PIXELS_PER_UNIT = 1.5f;

    private sealed class Page
    {
        public string ground = "A6D6BE";

        /// <summary>Cells and hollows behind the toys: "well 280 150 120 120".</summary>
        public string[] cells = [];

        /// <summary>See <see cref="Stage.Take"/>.</summary>
        public string[] stage = [];

        /// <summary>"hand", or an icon and the cloth that it is cut from: "ph/heart-fill:coral 280 60 50".</summary>
        public string[] signs = [];
    }

    public override void Compile(ContentFile file, ContentBuild build)
    {
        var stage = new Stage(build, new(build, ToyBox.THINGS, ToyBox.CREATURES, ToyBox.GOODS));
        ((FieldsNode)build.Yaml(file.path)).fields.Skip(1).AsParallel().ForAll(field =>
        {
            var page = (Page)build.Read(field.value, typeof(Page));
            var place = field.key.place;
            var name = $"Tutorial_{field.key.text}_English";
            // Each has a texture of its own, since only one is shown at a time.
            var atlas = new Atlas(build, file.bundle, name, PIXELS_PER_UNIT);
            var tailor = new Tailor(build, atlas, place);
            atlas.Draw(name, WIDTH, HEIGHT, canvas =>
            {
                var needle = new Needle(canvas, build, place);
                DrawGround(needle, tailor.ColorOf(page.ground));
                foreach (var cell in page.cells)
                    DrawCell(needle, tailor, Split(cell, place));
                using var picture = SKImage.FromEncodedData(stage.Take(page.stage, (int)(WIDTH * PIXELS_PER_UNIT), (int)(HEIGHT * PIXELS_PER_UNIT), place));
                canvas.DrawImage(picture, SKRect.Create(WIDTH, HEIGHT), new SKSamplingOptions(SKFilterMode.Linear));
                foreach (var sign in page.signs)
                    DrawSign(needle, tailor, Split(sign, place));
            }, place);
            atlas.Finish();
        });
    }

    private static void DrawGround(Needle needle, SKColor color) => needle.Clipped(SKRect.Create(WIDTH, HEIGHT), 26, () =>
    {
        using var sky = Needle.Fill(SKRect.Create(WIDTH, HEIGHT), Palette.Shade(color, 0.38f), color);
        needle.canvas.DrawPaint(sky);
        using var land = Needle.Fill(Palette.Shade(color, -0.10f));
        needle.canvas.DrawOval(SKRect.Create(-100, HEIGHT - 96, WIDTH + 200, 240), land);
    });

    private static void DrawCell(Needle needle, Tailor tailor, (string name, float[] numbers) cell)
    {
        var (name, n) = cell;
        var area = Needle.Box(n[0] - n[2] / 2, n[1] - n[3] / 2, n[2], n[3]);
        var radius = MathF.Min(26, n[3] / 2);
        switch (name)
        {
            case "well": needle.Hollow(area, radius, Palette.hollow); break;
            case "plate": needle.Plate(area, radius); break;
            case "ring": needle.Ring(area, radius); break;
            case "gauge":
                needle.Groove(area);
                needle.Bar(Needle.Inset(area with { Right = area.Left + area.Width * n[4] }, 3), Palette.FindColor("sun")!.Value);
                break;
            default: needle.Cushion(area, tailor.ClothOf(name), radius); break;
        }
    }

    private static void DrawSign(Needle needle, Tailor tailor, (string name, float[] numbers) sign)
    {
        var (name, n) = sign;
        var area = Needle.Box(n[0] - n[2] / 2, n[1] - n[2] / 2, n[2], n[2]);
        var (icon, cloth) = name == "hand" ? ("ph/hand-pointing-fill", "cream") : name.Split(':') is [var first, var second] ? (first, second) : (name, "cream");
        needle.Sign(icon, area with { Top = area.Top + 1.5f, Bottom = area.Bottom + 1.5f }, Palette.ink, Palette.ink, 3);
        needle.Felt(icon, area, tailor.ClothOf(cloth));
    }

    private static (string name, float[] numbers) Split(string line, Place place)
    {
        var words = line.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        return (words[0], [.. words.Skip(1).Select(Read), 0, 0, 0, 0, 0]);

        float Read(string word) => float.TryParse(word, CultureInfo.InvariantCulture, out var number) ? number
            : throw new ContentException(place, "NotANumber", $"'{word}' in '{line}' should be a number.");
    }
}
