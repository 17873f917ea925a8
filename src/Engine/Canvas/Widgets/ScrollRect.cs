namespace Engine;

using System.Numerics;
using R3;

/// <summary>Moves a content that is larger than its own rectangle: by dragging, with inertia, and with the wheel.</summary>
public sealed class ScrollRect : Component, IPointerDrag, IPointerScroll
{
    [Authored] private RectTransform? m_content;
    [Authored] private bool m_isHorizontal;
    [Authored] private bool m_isVertical = true;
    [Authored] private float m_wheelStep = 60;
    private readonly Subject<Vector2> m_moved = new();

    public RectTransform? content { get => m_content; set => m_content = value; }
    public bool isHorizontal { get => m_isHorizontal; set => m_isHorizontal = value; }
    public bool isVertical { get => m_isVertical; set => m_isVertical = value; }

    /// <summary>Canvas units for each step of the wheel.</summary>
    public float wheelStep { get => m_wheelStep; set => m_wheelStep = value; }

    /// <summary>In canvas units a second.</summary>
    public Vector2 velocity { get; set; }

    /// <summary>From (0, 0), the lower left end of the content, to (1, 1), the upper right one.</summary>
    public Vector2 normalizedPosition { get; set; }

    /// <summary>The normalized position, whenever it changes.</summary>
    public Observable<Vector2> moved => m_moved;

    /// <summary>Ends the movement at once.</summary>
    public void Stop() => velocity = default;

    public void OnInitializePotentialDrag(PointerEvent pointer) { }
    public void OnBeginDrag(PointerEvent pointer) { }
    public void OnDrag(PointerEvent pointer) { }
    public void OnEndDrag(PointerEvent pointer) { }
    public void OnScroll(PointerEvent pointer) { }
}
