namespace Content.Skin;

using SkiaSharp;

/// <summary>What a raised piece is made of. Everything that the player can press is a cushion of one of these.</summary>
/// <param name="lip">The edge that shows below the face.</param>
/// <param name="thread">Its stitches.</param>
public sealed record Cloth(SKColor top, SKColor bottom, SKColor lip, SKColor thread)
{
    /// <summary>A cloth dyed in any colour.</summary>
    public static Cloth Of(SKColor color) => new(Palette.Shade(color, 0.20f), Palette.Shade(color, -0.04f), Palette.Shade(color, -0.36f), Palette.Shade(color, 0.45f));
}
