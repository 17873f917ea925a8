namespace Content.Shop;

using Engine;
using Kelvo.DLC.Contents;
using Kelvo.Save;

/// <summary>Writes each pack as the record that the game reads at its start.</summary>
public sealed class PackFiles : DerivedContent
{
    private const string PATH = "resident/packs.csv";

    public override void Build(ContentBuild build)
    {
        if (!build.Exists(PATH))
            return;
        foreach (var pack in build.Rows<PackData>(PATH))
            build.Add<TextAsset>("resident", pack.id.ToString(), Serializer.Serialize(pack), new(PATH));
    }
}
