/*
 * Reports the first touch through SetState, which calls OnRecognized; the state then stays Ended
 * until the last touch is gone, so further fingers report nothing.
 */
namespace Engine;

using R3;

/// <summary>A first finger has come down.</summary>
public sealed class PressGesture : Gesture
{
    private readonly Subject<PressGesture> m_pressed = new();

    public Observable<PressGesture> pressed => m_pressed;

    protected override void OnTouchBegan(TouchPoint touch)
    {
        if (state == GestureState.Possible)
            SetState(GestureState.Ended);
    }

    protected override void OnRecognized() => m_pressed.OnNext(this);
}
