namespace Content.Kinds;

/// <summary>Taken into the bundle as it is, to be loaded as a TextAsset.</summary>
[Kind(".bytes"), Kind(".txt")]
internal sealed class BytesKind : ContentKind
{
    public override void Compile(ContentFile file, ContentBuild build) => build.Add(file.bundle, file.name, "bytes", build.Bytes(file.path), new(file.path));
}
