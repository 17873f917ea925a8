namespace Engine;

/// <summary>What a camera sees, to be shown by an image. Empty places are clear.</summary>
public sealed class RenderTexture(int width, int height) : Texture(width, height);
