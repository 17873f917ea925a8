namespace Engine;

/// <summary>
/// The faces in which a text is set: for each character the first that has it. The first face is the one for Latin letters
/// and all digits, so that numbers look alike in every language.
/// </summary>
public sealed class Font(string name, IReadOnlyList<FontFace> faces) : Asset
{
    public override string name { get; set; } = name;
    public IReadOnlyList<FontFace> faces { get; } = faces;
}
