namespace Engine;

/// <summary>
/// Says which touches the gestures see. Without one, they are those of the input; the component of this kind that was enabled
/// last replaces them.
/// </summary>
public abstract class TouchSource : Component
{
    /// <summary>Asked once a frame. A finger that is missing although it was not lifted counts as cancelled.</summary>
    public abstract ReadOnlySpan<Touch> touches { get; }

    protected internal override void OnEnabled() => Session.Get<GestureSystem>().Add(this);
    protected internal override void OnDisabled() => Session.Get<GestureSystem>().Remove(this);
}
