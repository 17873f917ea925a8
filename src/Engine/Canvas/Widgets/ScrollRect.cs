namespace Engine;

using System.Numerics;
using R3;

/// <summary>
/// Moves a content that is higher than the element around it: by dragging, with inertia, and with the wheel. Works on while
/// the game's time stands still.
/// </summary>
public sealed class ScrollRect : Component, IPointerDrag, IPointerScroll
{
    /// <summary>What a second leaves of the speed.</summary>
    private const float SPEED_LEFT = 0.135f;
    private const float SLOWEST = 4;

    /// <summary>How quickly the content returns from beyond its end, and how quickly it follows the wheel; shares a second.</summary>
    private const float RETURN_RATE = 12;
    private const float WHEEL_RATE = 18;

    [Authored] private RectTransform? m_content;
    [Authored] private float m_wheelStep = 60;

    private readonly Subject<Vector2> m_moved = new();
    private Vector2 m_grip;
    private Vector2 m_start;
    private Vector2 m_lastPosition;
    private Vector2 m_wheelRest;
    private bool m_isDragged;

    public RectTransform? content { get => m_content; set => m_content = value; }

    /// <summary>Canvas units for each step of the wheel.</summary>
    public float wheelStep { get => m_wheelStep; set => m_wheelStep = value; }

    /// <summary>In canvas units a second.</summary>
    public Vector2 velocity { get; set; }

    /// <summary>From (0, 0), where the lower left end of the content shows, to (1, 1), where the upper right one does.</summary>
    public Vector2 normalizedPosition
    {
        get
        {
            var (low, high) = Range();
            return new(Share(0, low.X, high.X), Share(0, low.Y, high.Y));

            static float Share(float value, float low, float high) => low - high is var room && room > 0.01f ? Math.Clamp((low - value) / room, 0, 1) : 1;
        }
        set
        {
            Stop();
            var (low, high) = Range();
            Move(low + (high - low) * value);
        }
    }

    /// <summary>The normalized position, whenever the content has moved by itself or by the player.</summary>
    public Observable<Vector2> moved => m_moved;

    /// <summary>Ends the movement at once.</summary>
    public void Stop() => velocity = m_wheelRest = default;

    /// <summary>Scrolls at once, and no farther than it takes to have an element of the content in view, with half of its neighbours.</summary>
    public void Show(RectTransform element)
    {
        if (viewport is not { } outer)
            return;
        Stop();
        var (area, (low, high)) = (element.screenRect, Range());
        var (start, end) = (Local(area.min), Local(area.max));
        var around = (end - start) / 2;
        var way = Vector2.Max(outer.rect.min - start + around, default) + Vector2.Min(outer.rect.max - end - around, default);
        Move(Vector2.Clamp(way, high, low));
    }

    public void OnInitializePotentialDrag(PointerEvent pointer) => Stop();

    public void OnBeginDrag(PointerEvent pointer)
    {
        if (!isActiveAndEnabled || m_content == null)
            return;
        m_isDragged = true;
        m_grip = Local(pointer.position);
        m_start = m_lastPosition = m_content.anchoredPosition;
    }

    public void OnDrag(PointerEvent pointer)
    {
        if (!m_isDragged || m_content == null)
            return;
        var (low, high) = Range();
        var way = m_start + Local(pointer.position) - m_grip - m_content.anchoredPosition;
        var beyond = way - Vector2.Clamp(way, high, low);
        // Beyond the end the content follows the finger less and less.
        Move(way - beyond + Vector2.Max(Vector2.Min(beyond * 0.5f, view * 0.3f), view * -0.3f));
    }

    public void OnEndDrag(PointerEvent pointer) => m_isDragged = false;

    public void OnScroll(PointerEvent pointer)
    {
        if (!isActiveAndEnabled)
            return;
        velocity = default;
        m_wheelRest -= pointer.scroll * m_wheelStep;
    }

    protected internal override void OnDisabled()
    {
        m_isDragged = false;
        Stop();
    }

    protected internal override void OnLateUpdate()
    {
        if (m_content == null || Time.unscaledDelta <= 0)
            return;
        var seconds = Time.unscaledDelta;
        if (m_isDragged)
        {
            var speed = (m_content.anchoredPosition - m_lastPosition) / seconds;
            velocity = Vector2.Lerp(velocity, speed, MathF.Min(1, seconds * 10));
            m_lastPosition = m_content.anchoredPosition;
            return;
        }

        var (low, high) = Range();
        var back = Vector2.Clamp(default, high, low);
        if (velocity == default && m_wheelRest == default && back.LengthSquared() < 0.01f)
            return;

        if (m_wheelRest != default)
        {
            var step = m_wheelRest * Share(WHEEL_RATE, seconds);
            m_wheelRest = m_wheelRest.LengthSquared() < 0.25f ? default : m_wheelRest - step;
            Move(Vector2.Clamp(step, high, low));
            return;
        }
        if (back.LengthSquared() >= 0.01f)
        {
            velocity = default;
            Move(back.LengthSquared() < 0.25f ? back : back * Share(RETURN_RATE, seconds));
            return;
        }
        velocity *= MathF.Pow(SPEED_LEFT, seconds);
        if (velocity.LengthSquared() < SLOWEST * SLOWEST)
            velocity = default;
        Move(velocity * seconds);
    }

    private static float Share(float rate, float seconds) => 1 - MathF.Exp(-rate * seconds);

    private RectTransform? viewport => m_content?.parent as RectTransform;
    private Vector2 view => viewport?.size ?? default;
    private Vector2 Local(Vector2 screenPosition) => viewport?.FromScreen(screenPosition) ?? default;

    /// <summary>
    /// How far the content would have to move to show its lower left end, and its upper right one. One that is smaller than the
    /// view has its place at the upper left.
    /// </summary>
    private (Vector2 low, Vector2 high) Range()
    {
        if (m_content == null || viewport is not { } outer)
            return default;
        var scale = new Vector2(m_content.localScale.X, m_content.localScale.Y);
        var corner = new Vector2(m_content.localPosition.X, m_content.localPosition.Y) - m_content.pivot * m_content.size * scale;
        var low = outer.rect.min - corner;
        var high = outer.rect.max - corner - m_content.size * scale;
        return (new(low.X, MathF.Max(low.Y, high.Y)), new(MathF.Min(low.X, high.X), high.Y));
    }

    private void Move(Vector2 way)
    {
        way.X = 0;
        if (way == default || m_content == null)
            return;
        m_content.anchoredPosition += way;
        m_moved.OnNext(normalizedPosition);
    }
}
