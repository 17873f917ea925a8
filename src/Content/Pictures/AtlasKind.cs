namespace Content.Pictures;

using System.Numerics;
using Content.Text;
using Engine;
using SkiaSharp;

/// <summary>"atlas:" with the size of its sprites, followed by these: "lamp: { from: icons/ph/lamp-fill.svg, color: FFC63A }".</summary>
[Kind("atlas")]
internal sealed class AtlasKind : ContentKind
{
    private sealed class Entry
    {
        /// <summary>A path from the content folder.</summary>
        public string from = "";

        /// <summary>In canvas units; that of the atlas unless given.</summary>
        public Vector2 size;
        public Color color = Color.white;
        public float border;

        /// <summary>Free room inside the size.</summary>
        public float margin;
    }

    public override void Compile(ContentFile file, ContentBuild build)
    {
        var root = (FieldsNode)build.Yaml(file.path);
        var usual = Values.Scalars.TryRead((root.fields[0].value as TextNode)?.text ?? "", typeof(float), out var given, out _) ? (float)given! : 64;
        var atlas = new Atlas(build, file.bundle, file.name);
        Parallel.ForEach(root.fields.Skip(1), sprite =>
        {
            var entry = (Entry)build.Read(sprite.value, typeof(Entry));
            var size = entry.size == default ? new(usual) : entry.size;
            var area = new SKRect(entry.margin, entry.margin, size.X - entry.margin, size.Y - entry.margin);
            var color = new SKColorF(entry.color.r, entry.color.g, entry.color.b, entry.color.a);
            atlas.Draw(sprite.key.text, size.X, size.Y, canvas => build.Draw(entry.from, canvas, area, sprite.value.place, (SKColor)color), sprite.key.place, entry.border);
        });
        atlas.Finish();
    }
}
