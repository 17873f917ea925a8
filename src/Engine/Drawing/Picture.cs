namespace Engine;

/// <summary>A texture from a bundle: a single picture, or an atlas that many sprites share.</summary>
public sealed class Picture : Texture
{
    /// <param name="pixels">Rows from top to bottom, four bytes a pixel: red, green and blue already multiplied with alpha, then alpha.</param>
    public Picture(string name, int width, int height, byte[] pixels) : base(width, height)
    {
        if (pixels.Length != width * height * 4)
            throw new InvalidDataException($"Picture '{name}' of {width} x {height} pixels has {pixels.Length} bytes, not {width * height * 4}.");
        this.name = name;
        this.pixels = pixels;
    }

    /// <summary>Empty once the host has taken them over.</summary>
    public byte[] pixels { get; private set; }

    /// <summary>Called by the host that keeps its own copy.</summary>
    public void ReleasePixels() => pixels = [];
}
