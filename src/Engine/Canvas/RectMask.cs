namespace Engine;

/// <summary>What lies below this element shows, and is touched, only inside its rectangle. Such an element must not be turned.</summary>
public sealed class RectMask : Component
{
    /// <summary>The next mask above, as of the last time the canvases were put in order.</summary>
    internal RectMask? above;

    internal Rect clip
    {
        get
        {
            var own = ((RectTransform)transform).screenRect;
            return above == null ? own : own.Cut(above.clip);
        }
    }

    protected internal override void OnEnabled() => CanvasSystem.OnTreeChanged();
    protected internal override void OnDisabled() => CanvasSystem.OnTreeChanged();
}
