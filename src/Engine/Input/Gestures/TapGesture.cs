/*
 * Reports a tap when its only finger lifts while the state is still Possible. A second finger or
 * too long a way sets Failed, which lasts until the last touch is gone, so coming back to the
 * start does not help.
 */
namespace Engine;

using System.Numerics;
using R3;

/// <summary>One finger, pressed and lifted at the same place.</summary>
public sealed class TapGesture : Gesture
{
    private readonly Subject<TapGesture> m_tapped = new();

    public Observable<TapGesture> tapped => m_tapped;

    protected override void OnTouchBegan(TouchPoint touch)
    {
        if (touches.Count > 1)
            SetState(GestureState.Failed);
    }

    protected override void OnTouchesMoved() => Check(touches[0]);

    protected override void OnTouchEnded(TouchPoint touch)
    {
        Check(touch);
        if (state == GestureState.Possible)
            SetState(GestureState.Ended);
    }

    protected override void OnRecognized()
    {
        if (!Sight.isStray)
            m_tapped.OnNext(this);
    }

    private void Check(TouchPoint touch)
    {
        // From (0, 0) to (6, 8) is exactly 10 and still a tap.
        if (Vector2.Distance(touch.position, touch.pressPosition) > GestureSystem.STILL_DISTANCE)
            SetState(GestureState.Failed);
    }
}
