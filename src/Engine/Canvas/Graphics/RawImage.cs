namespace Engine;

/// <summary>A whole texture, such as what a camera sees.</summary>
public sealed class RawImage : Graphic
{
    [Authored] private Texture? m_texture;

    public Texture? texture { get => m_texture; set => Set(ref m_texture, value); }

    protected internal override void Draw(DrawList list, Color color) { }
}
