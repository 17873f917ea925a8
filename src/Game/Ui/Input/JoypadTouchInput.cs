namespace Kelvo.Input;

using Engine;

/// <summary>
/// Brings touches to the gestures on things in the scene: fingers and mouse as they are, and while the pad is in use one that
/// its pointer makes.
/// </summary>
public sealed class JoypadTouchInput : TouchSource
{
    /// <summary>The finger that the pad stands for.</summary>
    private const int JOYPAD_ID = 10000;

    private static readonly TouchTags s_tags = new("Touch");

    /// <summary>The touches of the fingers that are down; none for a finger whose touch a gesture has given up.</summary>
    private readonly Dictionary<int, TouchPoint?> m_touches = [];

    public override void UpdateInput()
    {
        if (InputManager.isExistAndActive)
        {
            var input = InputManager.instance;
            if (input.GetTapButton() || input.GetTapButtonUp())
                Handle(JOYPAD_ID, GetTouchPhase(input.GetTapButton(), input.GetTapButtonDown(), input.GetTapButtonUp(), input.isMoving), input.screenPosition);
            return;
        }
        foreach (var touch in Engine.Input.touches)
            Handle(touch.fingerId, touch.phase, touch.position);
    }

    public static TouchPhase GetTouchPhase(bool isPress, bool isDown, bool isUp, bool isMoving) =>
        isDown ? TouchPhase.Began : isUp ? TouchPhase.Ended : !isPress ? TouchPhase.Canceled : isMoving ? TouchPhase.Moved : TouchPhase.Stationary;

    private void Handle(int finger, TouchPhase phase, System.Numerics.Vector2 position)
    {
        var isKnown = m_touches.TryGetValue(finger, out var touch);
        if (phase == TouchPhase.Began && touch != null)
            EndTouch(touch.id);
        // A finger whose beginning was missed begins now, whatever it does.
        if (!isKnown || phase == TouchPhase.Began)
            m_touches[finger] = touch = BeginTouch(position, s_tags);

        if (phase == TouchPhase.Moved && touch != null)
            MoveTouch(touch.id, position);
        if (phase is not (TouchPhase.Ended or TouchPhase.Canceled))
            return;
        m_touches.Remove(finger);
        if (touch == null)
            return;
        if (phase == TouchPhase.Ended)
            EndTouch(touch.id);
        else
            CancelTouch(touch.id);
    }

    public override bool CancelTouch(TouchPoint touch, bool isReturned)
    {
        foreach (var (finger, known) in m_touches)
        {
            if (known != touch)
                continue;
            CancelTouch(touch.id);
            m_touches[finger] = isReturned ? BeginTouch(touch.position, touch.tags, isFresh: false) : null;
            return true;
        }
        return false;
    }

    protected override void OnDisabled()
    {
        foreach (var touch in m_touches.Values)
            if (touch != null)
                CancelTouch(touch.id);
        m_touches.Clear();
        base.OnDisabled();
    }
}
