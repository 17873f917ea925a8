namespace Engine;

using System.Numerics;
using R3;

/// <summary>Dragged with one finger, or pinched with two. The wheel of a mouse is a pinch.</summary>
public sealed class TransformGesture : Gesture
{
    /// <summary>How much one step of the wheel counts as fingers moving apart.</summary>
    private const float WHEEL_SCALE = 1.1f;

    private readonly Subject<TransformGesture> m_transformed = new();
    private Vector2 m_lastMiddle;
    private float m_lastSpread;
    private bool m_isMoving;

    /// <summary>In each frame in which something moved, after the fingers have left the place where they were pressed.</summary>
    public Observable<TransformGesture> transformed => m_transformed;

    /// <summary>Since the last event, in canvas units.</summary>
    public Vector2 deltaPosition { get; private set; }

    /// <summary>How many times further apart the fingers are than at the last event.</summary>
    public float deltaScale { get; private set; } = 1;

    /// <summary>How many fingers take part; 2 for the wheel.</summary>
    public int touchCount { get; private set; }

    protected override void OnTouchBegan(TouchPoint touch) => Measure();
    protected override void OnTouchEnded(TouchPoint touch) => m_isMoving &= touches.Count > 0;
    protected override void OnTouchCancelled(TouchPoint touch) => OnTouchEnded(touch);

    protected override void OnTouchesMoved()
    {
        if (touchCount != touches.Count)
            Measure(); // a finger was lifted: the others go on from where they are
        if (!m_isMoving)
        {
            foreach (var touch in touches)
                m_isMoving |= Vector2.Distance(touch.position, touch.pressPosition) > GestureSystem.STILL_DISTANCE;
            Measure();
            return;
        }
        var (middle, spread) = (m_lastMiddle, m_lastSpread);
        Measure();
        Send(m_lastMiddle - middle, spread > 0 && m_lastSpread > 0 ? m_lastSpread / spread : 1);
    }

    internal void Turn(Vector2 pointer, float steps)
    {
        if (touches.Count > 0)
            return;
        screenPosition = pointer;
        touchCount = 2;
        Send(default, MathF.Pow(WHEEL_SCALE, steps));
        touchCount = 0;
    }

    private void Send(Vector2 way, float scale)
    {
        (deltaPosition, deltaScale) = (way, scale);
        m_transformed.OnNext(this);
    }

    private void Measure()
    {
        touchCount = touches.Count;
        var (middle, spread) = (Vector2.Zero, 0f);
        foreach (var touch in touches)
            middle += touch.position / touches.Count;
        foreach (var touch in touches)
            spread += Vector2.Distance(touch.position, middle);
        (m_lastMiddle, m_lastSpread) = (middle, spread);
    }
}
