namespace Engine;

using System.Numerics;

/// <summary>A sprite. One with borders keeps their width while the rest stretches; a filled one shows only a part. Without a sprite it is a plain rectangle.</summary>
public sealed class Image : Graphic, IFilled
{
    [Authored] private Sprite? m_sprite;
    [Authored] private ImageFill m_fill;
    [Authored] private float m_fillAmount = 1;
    [Authored] private bool m_keepsProportions;

    public Sprite? sprite { get => m_sprite; set => Set(ref m_sprite, value); }

    public ImageFill fill { get => m_fill; set => Set(ref m_fill, value); }

    /// <summary>How much of a filled image shows, from 0 to 1.</summary>
    public float fillAmount { get => m_fillAmount; set => Set(ref m_fillAmount, float.IsNaN(value) ? 0 : Math.Clamp(value, 0, 1)); }

    /// <summary>Fits the sprite into the element without stretching it. Such an image is a place for pictures: while it has none, it shows nothing.</summary>
    public bool keepsProportions { get => m_keepsProportions; set => Set(ref m_keepsProportions, value); }

    protected internal override void Draw(DrawList list, Color color)
    {
        var sprite = m_sprite.IsAlive() ? m_sprite : null;
        var area = this.area;
        if (m_keepsProportions)
        {
            if (sprite == null)
                return;
            area = Inside(area, sprite.size);
        }

        var shape = new SpriteShape(list, place, sprite, color);
        if (m_fill is ImageFill.Clockwise or ImageFill.CounterClockwise)
            shape.AddSector(area, m_fillAmount, m_fill == ImageFill.Clockwise);
        else if (sprite is { border.isEmpty: false })
            shape.Add(WithEnds(Shown(area), area)); // a gauge with round ends keeps them, however full it is
        else
            shape.AddPart(area, Shown(area));
    }

    /// <summary>The part of the area that a gauge shows.</summary>
    private Rect Shown(Rect area) => m_fill switch
    {
        ImageFill.LeftToRight => area with { width = area.width * m_fillAmount },
        ImageFill.RightToLeft => area with { x = area.xMax - area.width * m_fillAmount, width = area.width * m_fillAmount },
        ImageFill.BottomToTop => area with { height = area.height * m_fillAmount },
        ImageFill.TopToBottom => area with { y = area.yMax - area.height * m_fillAmount, height = area.height * m_fillAmount },
        _ => area,
    };

    /// <summary>A gauge that isn't empty is at least as long as it is thick.</summary>
    private Rect WithEnds(Rect shown, Rect area)
    {
        if (m_fillAmount <= 0)
            return shown;
        var (width, height) = (MathF.Max(shown.width, MathF.Min(area.width, area.height)), MathF.Max(shown.height, MathF.Min(area.width, area.height)));
        return m_fill switch
        {
            ImageFill.LeftToRight => shown with { width = width },
            ImageFill.RightToLeft => shown with { x = shown.xMax - width, width = width },
            ImageFill.BottomToTop => shown with { height = height },
            ImageFill.TopToBottom => shown with { y = shown.yMax - height, height = height },
            _ => shown,
        };
    }

    private static Rect Inside(Rect area, Vector2 size)
    {
        if (size.X <= 0 || size.Y <= 0)
            return area;
        var fitted = size * MathF.Min(area.width / size.X, area.height / size.Y);
        return new(area.center - fitted / 2, fitted);
    }
}

/// <summary>From where a filled image fills up. The radial ones begin at the top.</summary>
public enum ImageFill { None, LeftToRight, RightToLeft, BottomToTop, TopToBottom, Clockwise, CounterClockwise }
