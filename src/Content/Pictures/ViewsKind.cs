namespace Content.Pictures;

using System.Collections.Concurrent;
using System.Numerics;
using Content.Creatures;
using Content.Models;
using Content.Text;
using Engine;
using SkiaSharp;

/// <summary>
/// "views:" with the size of the sprites in units, followed by postcards of places: a few of their lands, the first of which lies
/// in the middle and the others behind it, and somebody who lives there. "sameAs:" and another such file instead makes its
/// postcards again in this size, each on a texture of its own: they are shown one at a time.
/// </summary>
[Kind("views")]
internal sealed class ViewsKind : ContentKind
{
    private const float CORNER = 20;
    private const int PIXELS_PER_UNIT = 2;

    /// <summary>Where the other lands lie, seen from the first, in chips.</summary>
    private static readonly Vector2[] s_behind = [new(0, 1), new(-1, 1), new(1, 1), new(-1, 0), new(1, 0)];

    /// <summary>Deep water, shallow water and foam.</summary>
    private static readonly ModelLook s_water = new() { colors = [new(new(0.16f, 0.53f, 0.66f), gloss: 0.6f), new(new(0.42f, 0.80f, 0.78f), softness: 0.2f, gloss: 0.6f), new(new(0.92f, 0.99f, 0.96f), softness: 0.02f)] };

    private sealed class View
    {
        /// <summary>Files ending in .land, without that.</summary>
        public string[] lands = [];

        /// <summary>One that lies over the first and around it: most of what a place is known for stands there.</summary>
        public string around = "";

        /// <summary>A creature by its file.</summary>
        public string guest = "";
        public Vector2 guestPlace = new(0.3f, -2.2f); // metres
        public float guestTurn = -18;

        public Vector3 eye = new(0, 1.8f, -6);
        public Vector3 at = new(0, 0.45f, -1.2f);
        public float angle = 34;

        /// <summary>Above and at the horizon.</summary>
        public Color skyTop, skyBottom;

        /// <summary>Lies over everything: the mood of a place without much sun.</summary>
        public Color mood = Color.clear;
    }

    /// <summary>What stands on the lands. Each shape is unpacked once for all views.</summary>
    private sealed class Things(ContentBuild build)
    {
        private readonly ConcurrentDictionary<string, Lazy<(Mesh mesh, float scale)>> m_shapes = [];

        public readonly ToyBox toys = new(build, ToyBox.THINGS);

        public (Mesh mesh, float scale) GetShape(string name) => m_shapes.GetOrAdd(name, _ => new(() =>
        {
            var shape = ModelFile.Read(ToyFile.GetShape(toys[name], build));
            return (ToyModel.Unpack(shape.levels[0], isWide: false), shape.scale);
        })).Value;
    }

    public override void Compile(ContentFile file, ContentBuild build)
    {
        var root = (FieldsNode)build.Yaml(file.path);
        var size = ((TextNode)root.fields[0].value).text.Split(' ').Select(int.Parse).ToArray();
        var things = new Things(build);
        var isAlone = root.fields[1].key.text == "sameAs";
        var list = isAlone ? (FieldsNode)build.Yaml(((TextNode)root.fields[1].value).text) : root;
        var views = list.fields.Skip(1).Select(field => (name: field.key.text, view: (View)build.Read(field.value, typeof(View)), field.value.place)).ToList();

        var atlas = new Atlas(build, file.bundle, file.name, PIXELS_PER_UNIT);
        // Half of the processors are enough: the same postcards are made in two sizes, side by side.
        views.AsParallel().WithDegreeOfParallelism(Math.Max(1, Environment.ProcessorCount / 2)).ForAll(one =>
        {
            var sitters = Place(one.view, things, build);
            using var studio = new Studio(size[0] * PIXELS_PER_UNIT, size[1] * PIXELS_PER_UNIT, 2);
            studio.Look(Seen(one.view.eye), Seen(one.view.at), one.view.angle);
            studio.Draw(sitters, Vector3.Zero, 12);
            var page = isAlone ? new Atlas(build, file.bundle, one.name, PIXELS_PER_UNIT) : atlas;
            // With a clear edge the larger ones can lie there at an angle.
            page.Draw(one.name, size[0], size[1], canvas => Frame(canvas, studio, one.view, size), one.place, overhang: isAlone ? 1 : 0);
            if (isAlone)
                page.Finish();
        });
        if (!isAlone)
            atlas.Finish();
    }

    /// <summary>Lands count away from whoever looks, the studio towards them.</summary>
    private static Vector3 Seen(Vector3 place) => place with { Z = -place.Z };

    private static Vector3 Channels(Color color) => new(color.r, color.g, color.b);

    private static void Frame(SKCanvas canvas, Studio studio, View view, int[] size)
    {
        var pixels = studio.Develop(Channels(view.skyTop), Channels(view.skyBottom));
        using var photo = SKImage.FromPixelCopy(new SKImageInfo(size[0] * PIXELS_PER_UNIT, size[1] * PIXELS_PER_UNIT, SKColorType.Rgba8888, SKAlphaType.Unpremul), pixels);
        var card = SKRect.Create(size[0], size[1]);
        using var frame = new SKRoundRect(card, CORNER);
        canvas.ClipRoundRect(frame, SKClipOperation.Intersect, antialias: true);
        canvas.DrawImage(photo, card, new SKSamplingOptions(SKFilterMode.Linear));
        using var mood = new SKPaint { Color = new((byte)(view.mood.r * 255), (byte)(view.mood.g * 255), (byte)(view.mood.b * 255), (byte)(view.mood.a * 255)), BlendMode = SKBlendMode.Multiply };
        canvas.DrawRect(card, mood);
    }

    private static List<Sitter> Place(View view, Things things, ContentBuild build)
    {
        var sitters = new List<Sitter>();
        for (var i = 0; i < view.lands.Length; i++)
            Lay(view.lands[i], i == 0 ? default : s_behind[i - 1] * Land.CHIP);
        if (view.around != "")
            Lay(view.around, default);
        if (view.guest == "")
            return sitters;
        var path = $"fbx_monsters/creatures/{view.guest}.toy";
        var guest = ToyReader.Read(build.Text(path), path)[0];
        var shape = ModelFile.Read(ToyFile.GetShape(guest, build));
        sitters.Add(new Sitter(ToyModel.Unpack(shape.levels[0], isWide: false), ToyLook.Of(guest, isRare: false), Stand(view.guestPlace, 0, view.guestTurn, shape.scale))
        {
            face = shape.faces.Length > 0 ? ToyModel.Unpack(shape.faces[0], isWide: true) : null,
            faceParts = guest.faceParts.Count,
        });
        return sitters;

        void Lay(string path, Vector2 place)
        {
            var file = path + ".land";
            var land = LandReader.Read(build.Text(file), file, name => things.toys[name].foot);
            AddLand(sitters, land, place, file[..file.IndexOf('/')], things, build);
        }
    }

    private static void AddLand(List<Sitter> sitters, Land land, Vector2 place, string bundle, Things things, ContentBuild build)
    {
        var shift = Matrix4x4.CreateTranslation(Seen(new(place.X, 0, place.Y)));
        Add(land.MakeGround([]), LookOf($"{bundle}/ground.yaml", build));
        if (land.hasWater)
            Add(Painted(land.MakeWater()), s_water);
        if (land.tufts > 0)
            Add(land.MakeGrass(land.tufts, 5, .024f), LookOf($"{bundle}/grass.yaml", build));
        foreach (var kind in land.things.GroupBy(static thing => (thing.name, thing.isRare)))
        {
            var (mesh, scale) = things.GetShape(kind.Key.name);
            var look = ToyLook.Of(things.toys[kind.Key.name], kind.Key.isRare);
            foreach (var thing in kind)
                sitters.Add(new(mesh, look, Stand(thing.place, land.HeightOf(thing), thing.turn, thing.size * scale) * shift) { hasOutline = false });
        }

        void Add(Mesh mesh, ModelLook look) => sitters.Add(new(Turned(mesh), look, shift) { hasOutline = false });
    }

    /// <summary>A table's first line says what it is.</summary>
    private static ModelLook LookOf(string file, ContentBuild build)
    {
        var table = (FieldsNode)build.Yaml(file);
        return (ModelLook)build.Read(table with { fields = [.. table.fields.Where(static field => field.key.text != "table")] }, typeof(ModelLook));
    }

    /// <param name="size">In units of the scene; lands count in metres.</param>
    private static Matrix4x4 Stand(Vector2 place, float height, float turn, float size) =>
        Matrix4x4.CreateScale(size / ToyModel.UNITS_PER_METRE) * Matrix4x4.CreateRotationY(turn * MathF.PI / 180) * Matrix4x4.CreateTranslation(Seen(new(place.X, height, place.Y)));

    /// <summary>Water knows its depth and the distance to the shore; the studio wants to know what lies where.</summary>
    private static Mesh Painted(Mesh water) =>
        new(Array.ConvertAll(water.vertices, static vertex => vertex with { paint = new(0.6f - vertex.paint.Y, 0.14f - vertex.paint.Y, 0, 0) }), water.indices);

    /// <summary>The same land as the studio counts.</summary>
    private static Mesh Turned(Mesh mesh)
    {
        var indices = (ushort[])mesh.indices.Clone();
        for (var i = 0; i < indices.Length; i += 3)
            (indices[i + 1], indices[i + 2]) = (indices[i + 2], indices[i + 1]);
        return new(Array.ConvertAll(mesh.vertices, static vertex => vertex with { position = Seen(vertex.position), normal = Seen(vertex.normal) }), indices);
    }
}
