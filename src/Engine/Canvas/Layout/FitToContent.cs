namespace Engine;

using System.Numerics;

/// <summary>Makes its element as large as the text or the group of children that it holds.</summary>
public sealed class FitToContent : Component
{
    [Authored] private bool m_fitsWidth = true;
    [Authored] private bool m_fitsHeight = true;

    public bool fitsWidth { get => m_fitsWidth; set => Set(ref m_fitsWidth, value); }
    public bool fitsHeight { get => m_fitsHeight; set => Set(ref m_fitsHeight, value); }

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
        return new(m_fitsWidth ? content.X : size.X, m_fitsHeight ? content.Y : size.Y);
    }

    private void Set(ref bool field, bool value)
    {
        field = value;
        if (sceneObject != null)
            ((RectTransform)transform).InvalidateSize();
    }

    protected internal override void OnEnabled() => ((RectTransform)transform).InvalidateSize();
}
