namespace Engine;

/// <summary>What a camera sees, to be shown by an image. Empty places are clear. It is large, and ends with who owns it.</summary>
public sealed class RenderTexture(int width, int height) : Texture(width, height), IDisposable
{
    public void Dispose() => Unload();
}
