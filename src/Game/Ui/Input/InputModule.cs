namespace Kelvo.Input;

/// <summary>Gives the interface the pointer that the pad moves while the pad is in use, and mouse and touches otherwise.</summary>
public sealed class InputModule : PointerModule
{
    private const int kPointerId = -100;

    /// <summary>Steps of a wheel that a stick makes in a second.</summary>
    private const float SCROLL_SPEED = 15;

    /// <summary>So far a mouse moves on a table that shakes.</summary>
    private const float SHAKING = 12;

    [Authored] private Button[] m_tapButtons = [Button.ZR, Button.ZL];
    [Authored] private bool m_isUseScrollStick;
    [Authored] private Stick m_scrollStick = Stick.R;

    /// <summary>Up, down, right, left.</summary>
    [Authored] private Button[] m_scrollButtons = [Button.A, Button.A, Button.A, Button.A];

    private Vector2 m_pointerPosition;
    private Vector2 m_window;

    [Authored] private Button m_decideButton = Button.A;
    [Authored] private Button m_cancelButton = Button.B;

    public Button[] tapButtonIds => m_tapButtons;
    public bool isUseScrollStick => m_isUseScrollStick;
    public Stick scrollStick => m_scrollStick;
    public Button[] scrollButtons => m_scrollButtons;
    public Button decideButtonId => m_decideButton;
    public Button cancelButtonId => m_cancelButton;

    /// <summary>The icon that the pointer of the pad holds.</summary>
    internal IconController? carried => GetPointer(kPointerId).pressed is { } pressed && pressed.IsAlive() && pressed.Find<IconController>() is { isPossibleDrag: true } icon ? icon : null;

    /// <summary>How far the scroll stick is pushed.</summary>
    public Vector2 scrollDelta { get; private set; }

    protected override void Process()
    {
        var input = InputManager.instance;
        // In a window of another size the mouse is elsewhere, though nobody has touched it. Nor does whoever carries something with pad or keys mean it.
        if (m_window != Screen.window || input is { isActiveSubject: true } && (input.GetTapButton() || input.GetTapButtonUp()))
            (m_window, m_pointerPosition) = (Screen.window, EngineInput.pointerPosition);
        // Who taps, clicks or moves the mouse means it at once, however short ago the pad was used. What an unplugged one held presses nothing.
        if (input is { isActiveSubject: true } && (EngineInput.isInterrupted || EngineInput.touchCount > 0 || EngineInput.scroll != default || (EngineInput.pointerPosition - m_pointerPosition).Length() > SHAKING))
            input.LayAside();
        // What one of both has lit up must not stay lit when the other goes on.
        var pointer = GetPointer(kPointerId);
        if (input is not { isActiveSubject: true })
        {
            Leave(pointer);
            base.Process();
            if (EngineInput.touchCount > 0 || m_pointerPosition != EngineInput.pointerPosition)
                input?.FollowMouse(m_pointerPosition = EngineInput.pointerPosition);
            return;
        }
        Leave(GetPointer(0));
        Point(pointer, input.screenPosition, isMouse: false);
        if (input.isUseStickL)
            Sight.Aim();
        Hover(pointer);
        if (input.GetTapButtonDown())
            Press(pointer);
        else if (input.GetTapButtonUp())
            Release(pointer);
        Drag(pointer);
        scrollDelta = ReadScroll(input);
        Scroll(pointer, scrollDelta * SCROLL_SPEED * Time.unscaledDelta);
    }

    private Vector2 ReadScroll(InputManager input)
    {
        if (m_isUseScrollStick)
            return input.GetStick(m_scrollStick);
        return new(Held(2) - Held(3), Held(0) - Held(1));

        int Held(int index) => input.GetButton(m_scrollButtons[index]) ? 1 : 0;
    }
}
