namespace Kelvo.Input;

/// <summary>
/// Lets the pad touch things in the scene: while it is in use, its pointer is the only finger there is.
/// </summary>
public sealed class JoypadTouchInput : TouchSource
{
    private const int JOYPAD_ID = 10000;

    private readonly Touch[] m_touch = new Touch[1];

    public override ReadOnlySpan<Touch> touches
    {
        get
        {
            if (!InputManager.isExistAndActive)
                return EngineInput.touches;
            var input = InputManager.instance;
            if (!input.GetTapButton() && !input.GetTapButtonUp())
                return [];
            var phase = input.GetTapButtonDown() ? TouchPhase.Began
                : input.GetTapButtonUp() ? TouchPhase.Ended
                : input.isMoving ? TouchPhase.Moved : TouchPhase.Stationary;
            m_touch[0] = new(JOYPAD_ID, phase, input.screenPosition, -input.screenDelta);
            return m_touch;
        }
    }
}
