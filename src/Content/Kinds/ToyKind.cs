namespace Content.Kinds;

using Content.Models;
using Content.Text;

/// <summary>Creatures and things, written as a few rounded shapes on bones. Each becomes the shape "NAME" of its bundle.</summary>
[Kind(".toy")]
internal sealed class ToyKind : ContentKind
{
    private const string MOTIONS = "fbx_monsters/creature.motions";

    public override void Compile(ContentFile file, ContentBuild build)
    {
        try
        {
            foreach (var toy in ToyReader.Read(build.Text(file.path), file.path))
            {
                var motions = toy.isProp ? "" : build.Text(MOTIONS);
                var shape = ToyStore.Get(toy.text + motions, () => ToyMaker.Make(toy, motions, MOTIONS));
                build.Add(file.bundle, toy.number > 0 ? $"GX{toy.number}" : toy.id, "shape", shape, new(file.path));
            }
        }
        catch (ToyException fault)
        {
            throw new ContentException(new(fault.file, fault.line), "Toy", fault.Message);
        }
    }
}

/// <summary>Read together with the creatures.</summary>
[Kind(".motions")]
internal sealed class MotionsKind : ContentKind
{
    public override void Compile(ContentFile file, ContentBuild build) { }
}
