namespace Engine;

using System.Numerics;
using R3;

/// <summary>Dragged with one finger, or pinched with two. The wheel of a mouse is a pinch.</summary>
public sealed class TransformGesture : Gesture
{
    private readonly Subject<TransformGesture> m_transformed = new();

    /// <summary>In each frame in which something moved.</summary>
    public Observable<TransformGesture> transformed => m_transformed;

    /// <summary>Since the last event, in canvas units.</summary>
    public Vector2 deltaPosition { get; private set; }

    /// <summary>How much further apart the fingers are than at the last event; 1 when nothing changed.</summary>
    public float deltaScale { get; private set; } = 1;

    /// <summary>How many fingers take part.</summary>
    public int touchCount { get; private set; }
}
