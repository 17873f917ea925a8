namespace Content.Kinds;

/// <summary>What others are made of: it becomes no asset by itself.</summary>
[Kind("icons/")]
internal sealed class MaterialKind : ContentKind
{
    public override void Compile(ContentFile file, ContentBuild build) { }
}
