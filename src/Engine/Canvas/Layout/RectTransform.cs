namespace Engine;

using System.Numerics;

/// <summary>
/// The place of an element on a canvas. Anchors are two points of the parent's rectangle, from (0, 0) lower left to (1, 1)
/// upper right: apart they stretch the element with its parent, together they only hold it. A root canvas is the screen itself.
/// </summary>
public sealed class RectTransform : Transform
{
    private Vector2 m_anchorMin = new(0.5f);
    private Vector2 m_anchorMax = new(0.5f);
    private Vector2 m_pivot = new(0.5f);
    private Vector2 m_anchoredPosition;
    private Vector2 m_sizeDelta = new(100);
    private Vector2 m_shift;
    private Vector2 m_size;
    private bool m_isArranged;

    /// <summary>What lays out the children, as of the last time the pose was worked out.</summary>
    private LayoutGroup? m_layout;

    public Vector2 anchorMin { get => m_anchorMin; set => Set(ref m_anchorMin, value); }
    public Vector2 anchorMax { get => m_anchorMax; set => Set(ref m_anchorMax, value); }

    /// <summary>The point of the element that stands at its position and about which it turns and grows.</summary>
    public Vector2 pivot { get => m_pivot; set => Set(ref m_pivot, value); }

    /// <summary>From the anchors to the pivot.</summary>
    public Vector2 anchoredPosition
    {
        get => m_anchoredPosition;
        set
        {
            if (m_anchoredPosition == value)
                return;
            m_anchoredPosition = value;
            MarkStale();
        }
    }

    /// <summary>Moves the element away from its place without changing the place: for animations, also inside a layout.</summary>
    public Vector2 shift
    {
        get => m_shift;
        set
        {
            if (m_shift == value)
                return;
            m_shift = value;
            MarkStale();
        }
    }

    /// <summary>The size, as far as it doesn't come from anchors that lie apart.</summary>
    public Vector2 sizeDelta { get => m_sizeDelta; set => Set(ref m_sizeDelta, value); }

    /// <summary>The distance of the lower left corner from the lower left anchor.</summary>
    public Vector2 offsetMin
    {
        get => m_anchoredPosition - m_sizeDelta * m_pivot;
        set => SetOffsets(value, offsetMax);
    }

    /// <summary>The distance of the upper right corner from the upper right anchor.</summary>
    public Vector2 offsetMax
    {
        get => m_anchoredPosition + m_sizeDelta * (Vector2.One - m_pivot);
        set => SetOffsets(offsetMin, value);
    }

    /// <summary>The size as it comes out. Setting it keeps the anchors.</summary>
    public Vector2 size
    {
        get
        {
            Settle();
            return m_size;
        }
        set => sizeDelta += value - size;
    }

    public float width { get => size.X; set => size = new(value, size.Y); }
    public float height { get => size.Y; set => size = new(size.X, value); }

    /// <summary>The rectangle as seen from the pivot.</summary>
    public Rect rect => new(-m_pivot * size, size);

    /// <summary>The upright rectangle on the screen that holds the whole element.</summary>
    public Rect screenRect
    {
        get
        {
            var area = rect;
            var (a, b) = (ToScreen(area.min), ToScreen(area.max));
            var (c, d) = (ToScreen(new(area.x, area.yMax)), ToScreen(new(area.xMax, area.y)));
            return Rect.Between(Vector2.Min(Vector2.Min(a, b), Vector2.Min(c, d)), Vector2.Max(Vector2.Max(a, b), Vector2.Max(c, d)));
        }
    }

    public override Vector3 localPosition
    {
        get
        {
            Settle();
            return base.localPosition;
        }
        set => base.localPosition = value;
    }

    public Vector2 ToScreen(Vector2 local)
    {
        var point = TransformPoint(new(local, 0));
        return new(point.X, point.Y);
    }

    public Vector2 FromScreen(Vector2 position)
    {
        var point = InversePoint(new(position, this.position.Z));
        return new(point.X, point.Y);
    }

    public bool Contains(Vector2 screenPosition) => rect.Contains(FromScreen(screenPosition));

    /// <summary>Fills the parent up to a margin.</summary>
    public void Stretch(float margin = 0)
    {
        m_anchorMin = Vector2.Zero;
        m_anchorMax = Vector2.One;
        m_anchoredPosition = default;
        m_sizeDelta = new(-2 * margin);
        InvalidateSize();
    }

    /// <summary>The element's size or what it holds has changed: whoever follows it is worked out anew.</summary>
    public void InvalidateSize()
    {
        var top = this;
        m_isArranged = false;
        while (top.parent is RectTransform { layout: not null } above)
        {
            top = above;
            top.m_isArranged = false;
        }
        top.MarkStale();
    }

    protected internal override Transform CreateEmpty() => new RectTransform();

    protected override void CopyDetails(Transform source)
    {
        var other = (RectTransform)source;
        (m_anchorMin, m_anchorMax, m_pivot) = (other.m_anchorMin, other.m_anchorMax, other.m_pivot);
        (m_anchoredPosition, m_sizeDelta) = (other.m_anchoredPosition, other.m_sizeDelta);
    }

    protected override void OnPositionWritten()
    {
        var above = parent as RectTransform;
        above?.Settle();
        if (above?.m_layout != null)
            return; // the layout has decided where it stands
        var written = base.localPosition;
        m_anchoredPosition = new Vector2(written.X, written.Y) - AnchorPoint() - m_shift;
    }

    protected internal override void OnChildrenChanged()
    {
        CanvasSystem.OnTreeChanged();
        if (layout != null)
            InvalidateSize();
    }

    protected override void OnResolving()
    {
        Canvas? canvas = null;
        FitToContent? fit = null;
        m_layout = null;
        foreach (var component in sceneObject.componentList)
        {
            if (component.isDestroyed)
                continue;
            canvas ??= component as Canvas;
            fit ??= component as FitToContent;
            m_layout ??= component as LayoutGroup;
        }

        var oldSize = m_size;
        if (canvas != null && parent is not RectTransform)
        {
            m_size = Screen.size;
            var center = new Vector3(Screen.size * m_pivot, 0);
            SettleLocalPosition(parent?.InversePoint(center) ?? center);
        }
        else
        {
            m_size = m_sizeDelta + (m_anchorMax - m_anchorMin) * parentSize;
            if (fit != null)
                m_size = fit.Apply(this, m_size);
            SettleLocalPosition(new(m_anchoredPosition + AnchorPoint() + m_shift, base.localPosition.Z));
        }

        if (m_layout == null || m_isArranged && m_size == oldSize)
            return;
        m_isArranged = true;
        m_layout.Arrange(m_size);
    }

    /// <summary>The size that the element has when nothing stretches it.</summary>
    internal Vector2 naturalSize => sceneObject.Find<FitToContent>() is { } fit ? fit.Apply(this, m_sizeDelta) : m_sizeDelta;

    /// <summary>A layout puts a child in its place: upper left corner and size, counted from the parent's upper left corner down.</summary>
    internal void Place(Vector2 corner, Vector2 size)
    {
        m_anchorMin = m_anchorMax = new(0, 1);
        m_sizeDelta = size;
        m_anchoredPosition = new(corner.X + size.X * m_pivot.X, -corner.Y - size.Y * (1 - m_pivot.Y));
    }

    /// <summary>Known before the element itself was worked out, too: a row measures its children without that.</summary>
    private LayoutGroup? layout => m_layout ??= sceneObject.Find<LayoutGroup>();

    private Vector2 parentSize => parent is RectTransform above ? above.m_size : default;

    /// <summary>Where the anchors lie, as seen from the parent's pivot. The parent is settled.</summary>
    private Vector2 AnchorPoint() =>
        parent is RectTransform above ? above.m_size * (m_anchorMin + (m_anchorMax - m_anchorMin) * m_pivot - above.m_pivot) : default;

    /// <summary>Any question about the world pose settles the size too.</summary>
    private void Settle() => _ = lossyScale;

    private void SetOffsets(Vector2 min, Vector2 max)
    {
        m_sizeDelta = max - min;
        m_anchoredPosition = min + m_sizeDelta * m_pivot;
        InvalidateSize();
    }

    private void Set(ref Vector2 field, Vector2 value)
    {
        if (field == value)
            return;
        field = value;
        InvalidateSize();
    }
}
