/*
 * Lines the children up along one axis and aligns each of them across it. Measuring adds up
 * natural sizes and spacings; arranging uses that sum to share out the spare room, then moves a
 * running position on from child to child. Positions count from the upper left corner down.
 */
namespace Engine;

using System.Numerics;

/// <summary>The children side by side or one below the other, each in its own size.</summary>
public sealed class LineLayout : LayoutGroup
{
    [Authored] private bool m_isVertical;
    [Authored] private float m_spacing;
    [Authored] private bool m_fillsAcross;
    [Authored] private bool m_isReversed;

    public bool isVertical { get => m_isVertical; set => Set(ref m_isVertical, value); }
    public float spacing { get => m_spacing; set => Set(ref m_spacing, value); }

    /// <summary>Children of a row take its whole height, those of a column its whole width.</summary>
    public bool fillsAcross { get => m_fillsAcross; set => Set(ref m_fillsAcross, value); }

    /// <summary>The first child stands last.</summary>
    public bool isReversed { get => m_isReversed; set => Set(ref m_isReversed, value); }

    private protected override Vector2 MeasureChildren(float width)
    {
        // Begins one spacing short because each child adds one before itself: lengths 50 and 30
        // with spacing 10 give -10 + 60 + 40 = 90. Without children the negative start is raised
        // to 0 below.
        var (along, across, index) = (-m_spacing, 0f, 0);
        for (var child = NextChild(ref index); child != null; child = NextChild(ref index))
        {
            var size = child.naturalSize;
            along += m_spacing + (m_isVertical ? size.Y : size.X);
            across = MathF.Max(across, m_isVertical ? size.X : size.Y);
        }
        along = MathF.Max(along, 0);
        return m_isVertical ? new(across, along) : new(along, across);
    }

    private protected override void ArrangeChildren(Vector2 corner, Vector2 inner)
    {
        var taken = MeasureChildren(inner.X);
        var rest = (inner - taken) * alignment.Share();
        var at = m_isVertical ? rest.Y : rest.X;
        // Reversed, the position starts at the group's far end, and each child's length is taken
        // off before it is placed.
        if (m_isReversed)
            at += m_isVertical ? taken.Y : taken.X;
        var index = 0;
        for (var child = NextChild(ref index); child != null; child = NextChild(ref index))
        {
            var size = child.naturalSize;
            if (m_fillsAcross)
                size = m_isVertical ? size with { X = inner.X } : size with { Y = inner.Y };
            // Worked out for each child, since their sizes across differ; one that fills has
            // nothing to spare.
            var across = (inner - size) * alignment.Share();
            var length = m_isVertical ? size.Y : size.X;
            if (m_isReversed)
                at -= length;
            child.Place(corner + (m_isVertical ? new(across.X, at) : new(at, across.Y)), size);
            at += m_isReversed ? -m_spacing : m_spacing + length;
        }
    }
}
