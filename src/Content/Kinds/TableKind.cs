namespace Content.Kinds;

using Content.Text;
using Content.Values;
using Engine;

/// <summary>"table: ClassName", followed by the fields of that <see cref="DataAsset"/>.</summary>
[Kind("table")]
internal sealed class TableKind : ContentKind
{
    public override void Compile(ContentFile file, ContentBuild build)
    {
        var fields = ((FieldsNode)build.Yaml(file.path)).fields;
        var (key, value) = fields[0];
        var type = build.FindType((value as TextNode)?.text ?? "", typeof(DataAsset), out var problem);
        if (type is null)
        {
            build.Error(value.place, "UnknownType", problem);
            return;
        }
        build.AddTable(file.bundle, file.name, build.BinderFor(file.path).BindFields(key.place, [.. fields.Skip(1)], type));
    }
}
