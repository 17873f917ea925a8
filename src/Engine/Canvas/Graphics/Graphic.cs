namespace Engine;

using System.Numerics;

/// <summary>Something of a canvas that can be seen or touched.</summary>
public abstract class Graphic : Component, IFadeable, ITinted
{
    [Authored] private Color m_color = Color.white;
    [Authored] private bool m_takesTouches = true;
    private Matrix3x2 m_place;
    private int m_placeVersion = -1;

    public Color color { get => m_color; set => Set(ref m_color, value); }

    /// <summary>That of its colour.</summary>
    public float alpha { get => m_color.a; set => color = m_color.WithAlpha(value); }

    /// <summary>Whether it catches what touches it. One that doesn't lets the touch through to what lies behind.</summary>
    public bool takesTouches { get => m_takesTouches; set => Set(ref m_takesTouches, value); }

    public RectTransform rectTransform => transform as RectTransform ??
        throw new InvalidOperationException($"'{sceneObject.path}' carries a {GetType().Name} but is no element of a canvas. Create it with a RectTransform.");

    public Canvas? canvas => Canvas.Above(transform);

    /// <summary>Takes points of the element to the screen.</summary>
    protected internal Matrix3x2 place
    {
        get
        {
            if (m_placeVersion == transform.version)
                return m_place;
            var (position, rotation, scale) = (transform.position, transform.rotation, transform.lossyScale);
            var right = Vector3.Transform(new(scale.X, 0, 0), rotation);
            var up = Vector3.Transform(new(0, scale.Y, 0), rotation);
            m_placeVersion = transform.version;
            return m_place = new(right.X, right.Y, up.X, up.Y, position.X, position.Y);
        }
    }

    /// <summary>
    /// What it takes up, as seen from its pivot: its rectangle. One that reaches from edge to edge of the interface goes on to
    /// the edges of the window, so that a ground or a veil covers the scene whatever the window's shape.
    /// </summary>
    protected internal Rect area
    {
        get
        {
            var (own, at) = (rectTransform.rect, place);
            if (Screen.area.size == Screen.size || at.M12 != 0 || at.M21 != 0 || at.M11 <= 0 || at.M22 <= 0)
                return own;
            var (min, max) = (Vector2.Transform(own.min, at), Vector2.Transform(own.max, at));
            if (min.X < 1 && max.X > Screen.width - 1)
                (min.X, max.X) = (MathF.Min(min.X, Screen.area.x), MathF.Max(max.X, Screen.area.xMax));
            if (min.Y < 1 && max.Y > Screen.height - 1)
                (min.Y, max.Y) = (MathF.Min(min.Y, Screen.area.y), MathF.Max(max.Y, Screen.area.yMax));
            var (scale, pivot) = (new Vector2(at.M11, at.M22), new Vector2(at.M31, at.M32));
            return Rect.Between((min - pivot) / scale, (max - pivot) / scale);
        }
    }

    /// <summary>Adds what is to be seen, in the screen's units. The colour has the alpha of the groups above in it.</summary>
    protected internal abstract void Draw(DrawList list, Color color);

    /// <summary>Whether a point of the screen lies on it.</summary>
    protected internal virtual bool IsHit(Vector2 screenPosition) =>
        Matrix3x2.Invert(place, out var back) && area.Contains(Vector2.Transform(screenPosition, back));

    protected internal override void OnEnabled() => CanvasSystem.OnTreeChanged();
    protected internal override void OnDisabled() => CanvasSystem.OnTreeChanged();

    /// <summary>Sets a field that changes the look.</summary>
    protected void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        CanvasSystem.OnLookChanged();
    }
}
