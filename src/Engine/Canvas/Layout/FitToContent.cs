namespace Engine;

using System.Numerics;

/// <summary>Makes its element as large as the text or the group of children that it holds.</summary>
public sealed class FitToContent : Component
{
    [Authored] private bool m_fitsWidth = true;
    [Authored] private bool m_fitsHeight = true;
    [Authored] private Vector2 m_least;
    [Authored] private Vector2 m_most;

    public bool fitsWidth { get => m_fitsWidth; set => Set(ref m_fitsWidth, value); }
    public bool fitsHeight { get => m_fitsHeight; set => Set(ref m_fitsHeight, value); }

    /// <summary>The element gets no smaller than this.</summary>
    public Vector2 least { get => m_least; set => Set(ref m_least, value); }

    /// <summary>Nor larger than this, where it is above 0. A text that needs more room shrinks.</summary>
    public Vector2 most { get => m_most; set => Set(ref m_most, value); }

    internal Vector2 Apply(RectTransform owner, Vector2 size)
    {
        var width = m_fitsWidth ? float.PositiveInfinity : size.X;
        Vector2 content;
        if (owner.sceneObject.Find<LayoutGroup>() is { } layout)
            content = layout.Measure(width);
        else if (owner.sceneObject.Find<Text>() is { } text)
            content = text.Measure(width);
        else
            return size;
        return new(m_fitsWidth ? Within(content.X, m_least.X, m_most.X) : size.X, m_fitsHeight ? Within(content.Y, m_least.Y, m_most.Y) : size.Y);
    }

    private static float Within(float length, float least, float most) => MathF.Max(least, most > 0 ? MathF.Min(length, most) : length);

    private void Set<T>(ref T field, T value)
    {
        field = value;
        if (sceneObject != null)
            ((RectTransform)transform).InvalidateSize();
    }

    protected internal override void OnEnabled() => ((RectTransform)transform).InvalidateSize();
}
