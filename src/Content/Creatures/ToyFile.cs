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
internal sealed class ToyFile : ContentKind
{
    public override void Compile(ContentFile file, ContentBuild build)
    {
        foreach (var toy in ToyReader.Read(build.Text(file.path), file.path))
            Add(toy, file, build);
    }

    private static void Add(Toy toy, ContentFile file, ContentBuild build)
    {
        var name = toy.number > 0 ? $"GX{toy.number}" : toy.id;
        build.Add<ModelGeometry>(file.bundle, name, GetShape(toy, build), new(file.path));
        AddColouring(toy, name, name, isRare: false, file, build);
        if (HasRareLook(toy))
            AddColouring(toy, name, name + "_R", isRare: true, file, build);
    }

    /// <summary>Things have a second colouring only if some colour says so.</summary>
    public static bool HasRareLook(Toy toy) => !toy.isProp || toy.colours.Exists(colour => colour.usual != colour.rare);

    /// <summary>A <see cref="ModelGeometry"/> in bytes.</summary>
    public static byte[] GetShape(Toy toy, ContentBuild build)
    {
        var motions = toy.isProp ? "" : build.Text(CreatureController.MOTIONS);
        return ToyStore.Get(toy.text + motions, () => ToyMaker.Make(toy, motions, CreatureController.MOTIONS));
    }

    private static void AddColouring(Toy toy, string shape, string name, bool isRare, ContentFile file, ContentBuild build)
    {
        build.AddTable(file.bundle, name, ToyLook.Of(toy, isRare));
        var tree = new ObjectTree(build, file);
        var text = toy.isProp ? ThingTemplate(shape, name) : CreatureTemplate(toy, shape, name);
        tree.AddRoot(name, (FieldsNode)YamlText.Read(text, new(file.path)));
        tree.Finish(name, typeof(Template));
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
