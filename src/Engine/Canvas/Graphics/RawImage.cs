/*
 * Draws a texture over the element's area as one quad, its corners taken to the screen by place.
 */
namespace Engine;

/// <summary>A whole texture, such as what a camera sees.</summary>
public sealed class RawImage : Graphic
{
    [Authored] private Texture? m_texture;

    public Texture? texture { get => m_texture; set => Set(ref m_texture, value); }

    protected internal override void Draw(DrawList list, Color color)
    {
        // Unlike an Image without a sprite, it leaves no plain rectangle.
        if (!m_texture.IsAlive())
            return;
        var (area, place) = (this.area, this.place);
        // The lower corners get v 1 and the upper ones 0.
        list.Add(m_texture, new(
            System.Numerics.Vector2.Transform(area.min, place), System.Numerics.Vector2.Transform(new(area.x, area.yMax), place),
            System.Numerics.Vector2.Transform(area.max, place), System.Numerics.Vector2.Transform(new(area.xMax, area.y), place),
            new(0, 1), new(0, 0), new(1, 0), new(1, 1), color));
    }
}
