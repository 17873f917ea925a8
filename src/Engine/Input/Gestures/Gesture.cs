namespace Engine;

using System.Numerics;

public enum GestureState { Possible, Began, Changed, Ended, Failed }

/// <summary>
/// Makes something out of the touches on its object. On an object with a collider those are the touches that hit it, elsewhere
/// those of the whole screen; what begins on an element of a canvas belongs to the canvas alone.
/// </summary>
public abstract class Gesture : Component
{
    [Authored] private SceneObject? m_messageTarget;
    private readonly List<TouchPoint> m_touches = [];

    public GestureState state { get; private set; }

    /// <summary>The touches that are on it now.</summary>
    public IReadOnlyList<TouchPoint> touches => m_touches;

    /// <summary>The middle of its touches; where the last one was when none is left.</summary>
    public Vector2 screenPosition { get; private set; }

    /// <summary>An object whose components are told too, if they are <see cref="IGestureReceiver"/>s.</summary>
    public SceneObject? messageTarget { get => m_messageTarget; set => m_messageTarget = value; }

    /// <summary>Ends as recognised, as failed, or goes on. At an end the gesture waits for fresh touches.</summary>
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

    protected virtual void OnTouchesBegan(IReadOnlyList<TouchPoint> touches) { }
    protected virtual void OnTouchesMoved(IReadOnlyList<TouchPoint> touches) { }
    protected virtual void OnTouchesEnded(IReadOnlyList<TouchPoint> touches) { }
    protected virtual void OnTouchesCancelled(IReadOnlyList<TouchPoint> touches) { }
    protected virtual void OnRecognized() { }

    /// <summary>The last touch has gone: forget what belongs to it.</summary>
    protected virtual void OnReset() { }
}

public interface IGestureReceiver { void OnGesture(string message, Gesture gesture); }
