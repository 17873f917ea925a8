namespace Engine;

using System.Numerics;

public enum GestureState { Possible, Ended, Failed }

/// <summary>
/// Makes something out of the touches on its object. On an object with a collider those are the touches that hit it, elsewhere
/// those of the whole screen. What begins on an element of a canvas reaches only gestures on that element or above it.
/// </summary>
public abstract class Gesture : Component
{
    [Authored] private SceneObject? m_messageTarget;
    private readonly List<TouchPoint> m_touches = [];

    /// <summary>Possible again as soon as the last touch is gone.</summary>
    public GestureState state { get; private set; }

    /// <summary>The touches that are on it now.</summary>
    public IReadOnlyList<TouchPoint> touches => m_touches;

    /// <summary>The middle of its touches; where the last one was when none is left.</summary>
    public Vector2 screenPosition { get; private protected set; }

    /// <summary>An object that is told too, if one of its components is an <see cref="IGestureReceiver"/>.</summary>
    public SceneObject? messageTarget { get => m_messageTarget; set => m_messageTarget = value; }

    protected void SetState(GestureState state)
    {
        this.state = state;
        if (state == GestureState.Ended)
            OnRecognized();
    }

    protected void SendMessage(string message)
    {
        if (m_messageTarget.IsAlive())
            m_messageTarget.Find<IGestureReceiver>()?.OnGesture(message, this);
    }

    protected virtual void OnTouchBegan(TouchPoint touch) { }

    /// <summary>Once for each frame in which at least one of the touches has moved.</summary>
    protected virtual void OnTouchesMoved() { }

    /// <summary>The touch is no longer one of <see cref="touches"/>.</summary>
    protected virtual void OnTouchEnded(TouchPoint touch) { }

    protected virtual void OnTouchCancelled(TouchPoint touch) => SetState(GestureState.Failed);

    protected virtual void OnRecognized() { }

    /// <summary>The last touch has gone: forget what belongs to it.</summary>
    protected virtual void OnReset() { }

    protected internal override void OnEnabled() => Session.Get<GestureSystem>().Add(this);

    protected internal override void OnDisabled()
    {
        Session.Get<GestureSystem>().Remove(this);
        m_touches.Clear();
        Reset();
    }

    internal bool hasMoved;

    internal void Begin(TouchPoint touch)
    {
        m_touches.Add(touch);
        FindMiddle();
        OnTouchBegan(touch);
    }

    internal void Move()
    {
        hasMoved = false;
        if (m_touches.Count == 0)
            return; // another gesture of the same touch has just switched it off
        FindMiddle();
        OnTouchesMoved();
    }

    internal void End(TouchPoint touch, bool isCancelled)
    {
        if (!m_touches.Remove(touch))
            return;
        if (isCancelled)
            OnTouchCancelled(touch);
        else
            OnTouchEnded(touch);
        FindMiddle();
        if (m_touches.Count == 0)
            Reset();
    }

    private void Reset()
    {
        OnReset();
        state = GestureState.Possible;
    }

    private void FindMiddle()
    {
        if (m_touches.Count == 0)
            return;
        var sum = Vector2.Zero;
        foreach (var touch in m_touches)
            sum += touch.position;
        screenPosition = sum / m_touches.Count;
    }
}

public interface IGestureReceiver { void OnGesture(string message, Gesture gesture); }
