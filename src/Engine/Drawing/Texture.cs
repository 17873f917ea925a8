namespace Engine;

/// <summary>Whatever an image can show: a picture from a bundle or what a camera sees.</summary>
public abstract class Texture(int width, int height) : Asset
{
    /// <summary>In pixels.</summary>
    public int width { get; } = width;
    public int height { get; } = height;
}
