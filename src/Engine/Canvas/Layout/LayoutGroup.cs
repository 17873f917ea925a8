namespace Engine;

using System.Numerics;

/// <summary>
/// Puts the active children of its element in their places, whenever one of them or the element itself changes. Nobody else can
/// move them, except by <see cref="RectTransform.shift"/>.
/// </summary>
public abstract class LayoutGroup : Component
{
    [Authored] private float m_paddingLeft, m_paddingRight, m_paddingTop, m_paddingBottom;
    [Authored] private TextAlignment m_alignment = TextAlignment.TopLeft;

    public RectTransform rectTransform => (RectTransform)transform;

    /// <summary>Where the children stand as a group when there is room to spare.</summary>
    public TextAlignment alignment { get => m_alignment; set => Set(ref m_alignment, value); }

    public void SetPadding(float left, float right, float top, float bottom)
    {
        (m_paddingLeft, m_paddingRight, m_paddingTop, m_paddingBottom) = (left, right, top, bottom);
        rectTransform.InvalidateSize();
    }

    /// <summary>The room that the children take with the padding around them.</summary>
    internal Vector2 Measure(float width) => MeasureChildren(width - padding.X) + padding;

    internal void Arrange(Vector2 size) => ArrangeChildren(new(m_paddingLeft, m_paddingTop), size - padding);

    private Vector2 padding => new(m_paddingLeft + m_paddingRight, m_paddingTop + m_paddingBottom);

    private protected abstract Vector2 MeasureChildren(float width);

    /// <summary>Calls <see cref="RectTransform.Place"/> for each child; the corner is the upper left one inside the padding.</summary>
    private protected abstract void ArrangeChildren(Vector2 corner, Vector2 inner);

    /// <summary>The next child that takes part, from <paramref name="index"/> on.</summary>
    private protected RectTransform? NextChild(ref int index)
    {
        var children = transform.children;
        while (index < children.Count)
            if (children[index++] is RectTransform { sceneObject: { isActive: true, isDestroyed: false } sceneObject } child && !Destruction.IsDoomed(sceneObject))
                return child;
        return null;
    }

    private protected void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        if (sceneObject != null)
            rectTransform.InvalidateSize();
    }

    protected internal override void OnEnabled() => rectTransform.InvalidateSize();
}
