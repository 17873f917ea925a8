namespace Engine;

using System.Numerics;

/// <summary>
/// Where the host, or a test, tells what the player does, in the order in which it happens. It takes effect at the start of
/// the next frame. Whatever goes down and up again within one frame is spread over two, so that no quick tap is lost.
/// </summary>
public sealed class InputFeed
{
    private readonly List<Change> m_waiting = [];

    /// <summary>Mouse, in canvas units.</summary>
    public void MovePointer(Vector2 position) => m_waiting.Add(new(Kind.PointerMoved, 0, position));
    /// <summary>The left button, where the pointer is now.</summary>
    public void PressPointer() => m_waiting.Add(new(Kind.PointerPressed, 0));
    public void ReleasePointer() => m_waiting.Add(new(Kind.PointerReleased, 0));

    /// <summary>Fingers count from 1: the left mouse button is 0.</summary>
    public void TouchBegan(int finger, Vector2 position) => m_waiting.Add(new(Kind.TouchBegan, finger, position));
    public void TouchMoved(int finger, Vector2 position) => m_waiting.Add(new(Kind.TouchMoved, finger, position));
    public void TouchEnded(int finger, Vector2 position) => m_waiting.Add(new(Kind.TouchEnded, finger, position));
    public void TouchCanceled(int finger) => m_waiting.Add(new(Kind.TouchCanceled, finger));

    /// <summary>In steps of the wheel; up and right are positive.</summary>
    public void Scroll(Vector2 steps) => m_waiting.Add(new(Kind.Scrolled, 0, steps));

    /// <summary>Again for every repeat while the key is held.</summary>
    public void KeyDown(Key key) => m_waiting.Add(new(Kind.KeyDown, (int)key));
    public void KeyUp(Key key) => m_waiting.Add(new(Kind.KeyUp, (int)key));
    public void Type(string text) => m_waiting.Add(new(Kind.Typed, 0, default, text));

    public void SetButton(PadButton button, bool isDown) => m_waiting.Add(new(isDown ? Kind.ButtonDown : Kind.ButtonUp, (int)button));
    public void SetAxis(PadAxis axis, float value) => m_waiting.Add(new(Kind.AxisMoved, (int)axis, new(value, 0)));

    /// <summary>Everything that was held is let go and presses nothing, as when the window loses the keyboard or a pad is unplugged.</summary>
    public void ReleaseAll() => m_waiting.Add(new(Kind.AllReleased, 0));

    /// <summary>Hands the changes out in order and keeps back those that <paramref name="take"/> refuses, with all that follow on the same switch.</summary>
    internal void Drain(Func<Change, bool> take)
    {
        var kept = 0;
        for (var i = 0; i < m_waiting.Count; i++)
        {
            var change = m_waiting[i];
            if (IsBehindAnother(change, kept) || !take(change))
                m_waiting[kept++] = change;
        }
        m_waiting.RemoveRange(kept, m_waiting.Count - kept);
    }

    private bool IsBehindAnother(in Change change, int kept)
    {
        for (var i = 0; i < kept; i++)
            if (change.MustFollow(m_waiting[i]))
                return true;
        return false;
    }

    internal enum Kind
    {
        PointerMoved, PointerPressed, PointerReleased, TouchBegan, TouchMoved, TouchEnded, TouchCanceled,
        Scrolled, KeyDown, KeyUp, Typed, ButtonDown, ButtonUp, AxisMoved, AllReleased,
    }

    internal readonly record struct Change(Kind kind, int id, Vector2 value = default, string text = "")
    {
        private int device => kind switch
        {
            <= Kind.TouchCanceled => 0,
            Kind.KeyDown or Kind.KeyUp or Kind.Typed => 1,
            Kind.ButtonDown or Kind.ButtonUp => 2,
            _ => 3,
        };

        /// <summary>Letters and the keys that edit them keep their order. Other keys only wait for themselves: texts are typed faster than they rise.</summary>
        private bool isStroke => kind == Kind.Typed || kind == Kind.KeyDown && (Key)id is < Key.Shift and not Key.Space;

        /// <summary>Whether it must not overtake an earlier change that waits.</summary>
        public bool MustFollow(in Change earlier) => kind == Kind.AllReleased || earlier.kind == Kind.AllReleased
            || device == earlier.device && (id == earlier.id || earlier.isStroke && kind is Kind.KeyDown or Kind.Typed);
    }
}
