namespace Content.Objects;

using Content.Text;
using Engine;

/// <summary>"template: RootName" (the file's name if left out), followed by what the root object holds.</summary>
[Kind("template")]
internal sealed class TemplateKind : ContentKind
{
    public override void Compile(ContentFile file, ContentBuild build)
    {
        var root = (FieldsNode)build.Yaml(file.path);
        var name = root.fields[0].value is TextNode { text: not "" } given ? given.text : file.name;
        var tree = new ObjectTree(build, file);
        tree.AddRoot(name, root with { fields = [.. root.fields.Skip(1)] });
        tree.Finish(file.name, typeof(Template));
    }
}

/// <summary>"scene: Path/By/Which/Code/Calls/It", followed by the objects at its root.</summary>
[Kind("scene")]
internal sealed class SceneKind : ContentKind
{
    public override void Compile(ContentFile file, ContentBuild build)
    {
        var root = (FieldsNode)build.Yaml(file.path);
        var tree = new ObjectTree(build, file);
        foreach (var (key, value) in root.fields.Skip(1))
            tree.AddRoot(key.text, value as FieldsNode ?? new(value.place, []));
        tree.Finish(((TextNode)root.fields[0].value).text, typeof(SceneAsset));
    }
}

/// <summary>"templates:", followed by several small ones: each key is the name of a template and of its root object.</summary>
[Kind("templates")]
internal sealed class TemplatesKind : ContentKind
{
    public override void Compile(ContentFile file, ContentBuild build)
    {
        foreach (var (key, value) in ((FieldsNode)build.Yaml(file.path)).fields.Skip(1))
        {
            var tree = new ObjectTree(build, file);
            tree.AddRoot(key.text, value as FieldsNode ?? new(value.place, []));
            tree.Finish(key.text, typeof(Template));
        }
    }
}
