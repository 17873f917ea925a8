namespace Kelvo;

/// <summary>Tells in every frame that a finger is down on its object, and once that it has been lifted.</summary>
public sealed class PressingGesture : Gesture
{
    public const string PRESSING_MESSAGE = "OnPressing";
    public const string RELEASE_MESSAGE = "OnRelease";

    private readonly Subject<PressingGesture> m_pressing = new();
    private readonly Subject<PressingGesture> m_released = new();
    private bool m_isPressed;
    private int m_toldFrame;

    public Observable<PressingGesture> Pressing => m_pressing;
    public Observable<PressingGesture> Released => m_released;

    protected override void OnTouchBegan(TouchPoint touch)
    {
        m_isPressed = true;
        Tell();
    }

    protected override void OnTouchEnded(TouchPoint touch) => SetState(GestureState.Ended);

    protected override void OnRecognized()
    {
        m_released.OnNext(this);
        SendMessage(RELEASE_MESSAGE);
    }

    protected override void OnReset() => m_isPressed = false;

    protected override void OnUpdate()
    {
        if (m_isPressed && m_toldFrame != Engine.Time.frame)
            Tell();
    }

    private void Tell()
    {
        m_toldFrame = Engine.Time.frame;
        m_pressing.OnNext(this);
        SendMessage(PRESSING_MESSAGE);
    }
}
