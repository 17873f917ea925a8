namespace Content.Skin;

using System.Numerics;
using Content.Creatures;
using Content.Models;
using Content.Pictures;
using Content.Text;
using Engine;
using SkiaSharp;

/// <summary>
/// "things:" with the size of the sprites, followed by pictures of the things that content/models describes:
/// "item_puddlecap: { toy: puddlecap }".
/// </summary>
[Kind("things")]
internal sealed class ThingsKind : ContentKind
{
    private const int FINENESS = 3;

    private sealed class Thing
    {
        /// <summary>Its name in one of the .toy files of content/models or of the goods.</summary>
        public string toy = "";

        /// <summary>Against the size of the sprite.</summary>
        public float size = 1;

        /// <summary>How far above the thing the camera stands, for each step away from it.</summary>
        public float above = 0.3f;

        /// <summary>One picture for each colour of the toy's rim, and for each number of sparkles: "stone_2_3" has the second rim and two sparkles.</summary>
        public string[] rims = [];

        public int grades = 1;
    }

    private sealed record Picture(string name, Toy toy, ModelLook look, float size, float above, int sparkles, Place place);

    public override void Compile(ContentFile file, ContentBuild build)
    {
        var root = (FieldsNode)build.Yaml(file.path);
        var size = float.Parse(((TextNode)root.fields[0].value).text);
        var toys = new ToyBox(build, ToyBox.THINGS, ToyBox.GOODS);
        var pictures = new List<Picture>();
        foreach (var (key, value) in root.fields.Skip(1))
        {
            var thing = (Thing)build.Read(value, typeof(Thing));
            if (toys.Find(thing.toy, out var problem) is not { } toy)
                build.Error(value.place, "UnknownToy", problem);
            else if (thing.rims.Length == 0)
                pictures.Add(new(key.text, toy, ToyLook.Of(toy, isRare: false), thing.size, thing.above, 0, key.place));
            else
                pictures.AddRange(from rim in Enumerable.Range(0, thing.rims.Length)
                                  from grade in Enumerable.Range(0, thing.grades)
                                  select new Picture($"{key.text}_{rim + 1}_{grade + 1}", toy, Dyed(toy, thing.rims[rim]), thing.size, thing.above, grade, key.place));
        }

        var atlas = new Atlas(build, file.bundle, file.name);
        pictures.GroupBy(static picture => picture.toy).AsParallel().ForAll(same =>
        {
            Mesher.BuildSkin(same.Key);
            same.AsParallel().ForAll(picture => atlas.Draw(picture.name, size, size, canvas => Draw(canvas, picture, size, build), picture.place));
            same.Key.skin = Mesh.empty; // all of them together take hundreds of megabytes
        });
        atlas.Finish();
    }

    private static void Draw(SKCanvas canvas, Picture picture, float size, ContentBuild build)
    {
        using var photo = Take(picture, (int)(size * 2));
        var (area, room) = (BoundsOf(photo), size * picture.size);
        var scale = room / Math.Max(area.Width, area.Height);
        var to = SKRect.Create((size - area.Width * scale) / 2, (size - area.Height * scale) / 2, area.Width * scale, area.Height * scale);
        canvas.DrawImage(photo, area, to, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
        var needle = new Needle(canvas, build, picture.place);
        for (var i = 0; i < picture.sparkles; i++)
            needle.Sign("ph/star-four-fill", Needle.Box(size * (0.02f + 0.17f * i), size * (0.76f - 0.02f * i), size * 0.22f, size * 0.22f), Palette.FindColor("sun")!.Value, Palette.ink, 1.6f);
    }

    private static ModelLook Dyed(Toy toy, string rim)
    {
        var look = ToyLook.Of(toy, isRare: false);
        var index = toy.colours.FindIndex(colour => colour.name == "rim");
        if (index >= 0 && Engine.Color.TryParse(rim, out var color))
            look.colors[index] = look.colors[index] with { color = color };
        return look;
    }

    /// <summary>From a little above, turned a little, on nothing.</summary>
    private static SKImage Take(Picture picture, int pixels)
    {
        var toy = picture.toy;
        const float ANGLE = 20;
        var middle = (toy.min + toy.max) / 2;
        var reach = (toy.max - toy.min).Length() / 2;
        var far = reach / MathF.Sin(ANGLE * MathF.PI / 360);
        using var studio = new Studio(pixels, pixels, FINENESS);
        studio.Look(middle + Vector3.Normalize(new(0, picture.above, 1)) * far, middle, ANGLE);
        studio.Draw([new Sitter(toy.skin, picture.look, Matrix4x4.CreateRotationY(24 * MathF.PI / 180)) { hasOutline = false }], middle, reach * 1.2f);
        return SKImage.FromPixelCopy(new SKImageInfo(pixels, pixels, SKColorType.Rgba8888, SKAlphaType.Unpremul), studio.Develop());
    }

    /// <summary>The part of a picture that isn't clear.</summary>
    private static SKRect BoundsOf(SKImage picture)
    {
        using var pixels = SKBitmap.FromImage(picture);
        var (left, top, right, bottom) = (picture.Width, picture.Height, 0, 0);
        for (var y = 0; y < pixels.Height; y++)
            for (var x = 0; x < pixels.Width; x++)
                if (pixels.GetPixel(x, y).Alpha > 8)
                    (left, top, right, bottom) = (Math.Min(left, x), Math.Min(top, y), Math.Max(right, x + 1), Math.Max(bottom, y + 1));
        return left < right ? new(left, top, right, bottom) : new(0, 0, 1, 1);
    }
}
