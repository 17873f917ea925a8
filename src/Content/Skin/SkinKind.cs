namespace Content.Skin;

using Content.Pictures;
using Content.Text;
using Engine;

/// <summary>"skin:", followed by the pieces that the interface is sewn from: "panel: !Sheet { cloth: cream }". All share one texture.</summary>
[Kind("skin")]
internal sealed class SkinKind : ContentKind
{
    public override void Compile(ContentFile file, ContentBuild build)
    {
        var atlas = new Atlas(build, file.bundle, file.name);
        var pieces = ((FieldsNode)build.Yaml(file.path)).fields.Skip(1)
            .Select(field => (field.key, piece: build.Read(field.value, typeof(Piece)) as Piece)).ToList();
        // The file chooses these classes, so nobody else can tell that their code matters here.
        foreach (var type in pieces.Select(one => one.piece?.GetType()).OfType<Type>().Distinct())
            build.Ask($"code|{ContentTypeName.Of(type)}");
        Parallel.ForEach(pieces, one => one.piece?.Sew(new(build, atlas, one.key.place), one.key.text));
        atlas.Finish();
    }
}
