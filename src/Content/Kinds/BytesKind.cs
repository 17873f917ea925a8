namespace Content.Kinds;

using Engine;

/// <summary>Taken into the bundle as it is, to be loaded as a TextAsset.</summary>
[Kind(".bytes"), Kind(".txt")]
internal sealed class BytesKind : ContentKind
{
    public override void Compile(ContentFile file, ContentBuild build) => build.Add<TextAsset>(file.bundle, file.name, build.Bytes(file.path), new(file.path));
}
