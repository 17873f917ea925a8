namespace Content.Effects;

/// <summary>Read together with the movements that use them.</summary>
[Kind(".pieces")]
internal sealed class PiecesKind : ContentKind
{
    public override void Compile(ContentFile file, ContentBuild build) { }
}
