namespace Content.Creatures;

using System.Globalization;
using Content.Models;
using Content.Objects;
using Content.Text;
using Engine;

/// <summary>
/// Creatures and things, written as a few rounded shapes on bones. Each becomes a shape, its looks, and a template that is
/// ready to be put into a scene: a creature number 7 is "GX7", and "GX7_R" in its rare colours.
/// </summary>
[Kind(".toy")]
internal sealed class ToyKind : ContentKind
{
    public override void Compile(ContentFile file, ContentBuild build)
    {
        try
        {
            foreach (var toy in ToyReader.Read(build.Text(file.path), file.path))
                Compile(toy, file, build);
        }
        catch (ToyException fault)
        {
            throw new ContentException(new(fault.file, fault.line), "Toy", fault.Message);
        }
    }

    private static void Compile(Toy toy, ContentFile file, ContentBuild build)
    {
        var name = toy.number > 0 ? $"GX{toy.number}" : toy.id;
        var motions = toy.isProp ? "" : build.Text(CreatureController.MOTIONS);
        var shape = ToyStore.Get(toy.text + motions, () => ToyMaker.Make(toy, motions, CreatureController.MOTIONS));
        build.Add<ModelGeometry>(file.bundle, name, shape, new(file.path));
        foreach (var isRare in (bool[])[false, true])
        {
            // Things have a second colouring only if some colour says so.
            if (isRare && toy.isProp && toy.colours.All(colour => colour.usual == colour.rare))
                continue;
            var full = isRare ? name + "_R" : name;
            build.AddTable(file.bundle, full, ToyLook.Of(toy, isRare));
            var tree = new ObjectTree(build, file);
            var text = toy.isProp ? ThingTemplate(name, full) : CreatureTemplate(toy, name, full);
            tree.AddRoot(full, (FieldsNode)YamlText.Read(text, new(file.path)));
            tree.Finish(full, typeof(Template));
        }
    }

    private static string ThingTemplate(string shape, string look) => $"ModelRenderer: {{ m_geometry: {shape}, m_look: {look} }}";

    /// <summary>Skills begin in front of the body at half its height; hits show in its middle.</summary>
    private static string CreatureTemplate(Toy toy, string shape, string look)
    {
        var height = toy.headTop * ToyModel.ScaleOf(toy);
        return string.Create(CultureInfo.InvariantCulture, $$"""
            Animator: { m_controller: {{CreatureController.NAME}} }
            ModelRenderer: { m_geometry: {{shape}}, m_look: {{look}}, m_root: rootJT, hasOutline: true }
            children:
              rootJT:
                children:
                  effect00: { position: 0 {{height * .5f:0.###}} {{height * .35f:0.###}} }
                  effect01: { position: 0 {{height * .5f:0.###}} 0 }
            """);
    }
}

/// <summary>Read together with the creatures.</summary>
[Kind(".motions")]
internal sealed class MotionsKind : ContentKind
{
    public override void Compile(ContentFile file, ContentBuild build) { }
}
