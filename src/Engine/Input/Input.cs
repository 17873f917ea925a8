namespace Engine;

using System.Numerics;

/// <summary>What the player does in this frame. It changes only between frames; see <see cref="InputFeed"/> for its source.</summary>
public static class Input
{
    private sealed class State
    {
        public readonly List<Touch> touches = [];
        public readonly List<Touch> furtherTouches = [];
        public readonly List<Keystroke> keystrokes = [];
        public readonly Switches keys = new(Enum.GetValues<Key>().Length);
        public readonly Switches buttons = new(Enum.GetValues<PadButton>().Length);
        public readonly float[] axes = new float[Enum.GetValues<PadAxis>().Length];
        public bool areKeysTaken;
        public bool isInterrupted;
        public readonly InputFeed feed = new();
        public bool isMultiTouchEnabled = true;
        public Vector2 pointerPosition;
        public Vector2 scroll;
        public InputField? typist;
    }

    private static State state => Session.Get<State>();

    private static readonly Func<InputFeed.Change, bool> s_take = Take;

    public static InputFeed feed => state.feed;

    /// <summary>When false, a second finger presses nothing; it can only join a gesture that the first began.</summary>
    public static bool isMultiTouchEnabled { get => state.isMultiTouchEnabled; set => state.isMultiTouchEnabled = value; }

    /// <summary>The fingers on the screen, those that were lifted in this frame included, in the order in which they came.</summary>
    public static ReadOnlySpan<Touch> touches => System.Runtime.InteropServices.CollectionsMarshal.AsSpan(state.touches);

    /// <summary>Fingers that came while another was down and only one counts.</summary>
    internal static ReadOnlySpan<Touch> furtherTouches => System.Runtime.InteropServices.CollectionsMarshal.AsSpan(state.furtherTouches);

    public static int touchCount => state.touches.Count;
    public static Touch GetTouch(int index) => state.touches[index];

    /// <summary>Where the mouse is, or where the first finger was last.</summary>
    public static Vector2 pointerPosition { get => state.pointerPosition; private set => state.pointerPosition = value; }

    /// <summary>In this frame everything that was held was let go, and the player didn't mean it: see <see cref="InputFeed.ReleaseAll"/>.</summary>
    public static bool isInterrupted => state.isInterrupted;

    /// <summary>Steps of the mouse wheel in this frame.</summary>
    public static Vector2 scroll { get => state.scroll; private set => state.scroll = value; }

    /// <summary>Keys that go into a text field are not seen by anyone else until they are released.</summary>
    public static bool GetKey(Key key) => IsFree(key) && state.keys.IsHeld((int)key);
    public static bool GetKeyDown(Key key) => IsFree(key) && state.keys.WentDown((int)key);
    public static bool GetKeyUp(Key key) => IsFree(key) && state.keys.WentUp((int)key);

    /// <summary>For text fields: keys and letters in the order in which they were typed.</summary>
    public static ReadOnlySpan<Keystroke> keystrokes => System.Runtime.InteropServices.CollectionsMarshal.AsSpan(state.keystrokes);

    private static bool isCommandHeld => state.keys.IsHeld((int)Key.Control) || state.keys.IsHeld((int)Key.Command);

    /// <summary>The text field that takes the keys; it has them for whole frames.</summary>
    internal static InputField? typist { get => state.typist; set => state.typist = value; }

    /// <summary>Whether the named button of the pad is held, or the key that stands in for it. A name that no pad has is never held.</summary>
    public static bool GetButton(string name) => PadNames.buttons.TryGetValue(name, out var found) && (state.buttons.IsHeld((int)found.button) || GetKey(found.key));
    public static bool GetButtonDown(string name) => PadNames.buttons.TryGetValue(name, out var found) && (state.buttons.WentDown((int)found.button) || GetKeyDown(found.key));
    public static bool GetButtonUp(string name) => PadNames.buttons.TryGetValue(name, out var found) && (state.buttons.WentUp((int)found.button) || GetKeyUp(found.key));

    public static float GetAxis(string name)
    {
        if (!PadNames.axes.TryGetValue(name, out var found))
            return 0;
        var value = state.axes[(int)found.axis];
        return value != 0 ? value : (GetKey(found.positive) ? 1 : 0) - (GetKey(found.negative) ? 1 : 0);
    }

    /// <summary>Takes over what came since the last frame. The game loop calls it first of all.</summary>
    public static void Update()
    {
        state.keys.NextFrame();
        state.buttons.NextFrame();
        state.areKeysTaken = typist != null || Platform.Device.textEntry.current != null;
        state.isInterrupted = false;
        state.keystrokes.Clear();
        scroll = default;
        Calm(state.touches);
        Calm(state.furtherTouches);
        feed.Drain(s_take);
        if (state.areKeysTaken)
            state.keys.Take();
    }

    private static bool IsFree(Key key) => !state.areKeysTaken && !state.keys.IsTaken((int)key);

    /// <summary>False when the change has to wait for the next frame, because this one already shows the switch going the other way.</summary>
    private static bool Take(InputFeed.Change change)
    {
        switch (change.kind)
        {
            case InputFeed.Kind.PointerMoved:
                pointerPosition = change.value;
                Move(0, change.value);
                return true;
            case InputFeed.Kind.PointerPressed:
                return Begin(0, pointerPosition);
            case InputFeed.Kind.PointerReleased:
                return End(0, null, TouchPhase.Ended);
            case InputFeed.Kind.TouchBegan:
                return Begin(change.id, change.value);
            case InputFeed.Kind.TouchMoved:
                Move(change.id, change.value);
                return true;
            case InputFeed.Kind.TouchEnded:
                return End(change.id, change.value, TouchPhase.Ended);
            case InputFeed.Kind.TouchCanceled:
                return End(change.id, null, TouchPhase.Canceled);
            case InputFeed.Kind.Scrolled:
                scroll += change.value;
                return true;
            case InputFeed.Kind.KeyDown:
                if (!state.keys.Press(change.id))
                    return false;
                state.keystrokes.Add(new((Key)change.id, "", isCommandHeld));
                return true;
            case InputFeed.Kind.KeyUp:
                return state.keys.Release(change.id);
            case InputFeed.Kind.Typed:
                state.keystrokes.Add(new(Key.None, change.text, isCommand: false));
                return true;
            // A pad tells every window what is pressed. While the player looks elsewhere, another one is meant.
            case InputFeed.Kind.ButtonDown:
                return GameLoop.isPaused || state.buttons.Press(change.id);
            case InputFeed.Kind.ButtonUp:
                return state.buttons.Release(change.id);
            case InputFeed.Kind.AxisMoved:
                state.axes[change.id] = GameLoop.isPaused ? 0 : Math.Clamp(change.value.X, -1, 1);
                return true;
            default:
                ReleaseAll();
                return true;
        }
    }

    private static void Calm(List<Touch> touches)
    {
        touches.RemoveAll(static touch => !touch.isDown);
        for (var i = 0; i < touches.Count; i++)
            touches[i] = touches[i] with { phase = TouchPhase.Stationary, delta = default };
    }

    private static bool Begin(int finger, Vector2 position)
    {
        var (touches, index) = Find(finger);
        if (index >= 0)
            return touches[index].isDown; // a second press without a release says nothing new; one after a release waits
        touches = isMultiTouchEnabled || !state.touches.Exists(static touch => touch.isDown) ? state.touches : state.furtherTouches;
        touches.Add(new(finger, TouchPhase.Began, position, default));
        FollowFirstTouch();
        return true;
    }

    private static void Move(int finger, Vector2 position)
    {
        var (touches, index) = Find(finger);
        if (index < 0 || !touches[index].isDown || touches[index].position == position)
            return;

        var touch = touches[index];
        // A finger that came in this frame stays new until the next; its place is right at once.
        var phase = touch.phase == TouchPhase.Began ? TouchPhase.Began : TouchPhase.Moved;
        touches[index] = touch with { phase = phase, position = position, delta = phase == TouchPhase.Began ? default : touch.delta + position - touch.position };
        FollowFirstTouch();
    }

    private static bool End(int finger, Vector2? position, TouchPhase phase)
    {
        var (touches, index) = Find(finger);
        if (index < 0 || !touches[index].isDown)
            return true;
        if (touches[index].phase == TouchPhase.Began)
            return false;
        if (position is { } last)
            Move(finger, last);
        touches[index] = touches[index] with { phase = phase };
        return true;
    }

    private static void FollowFirstTouch()
    {
        if (state.touches.Count > 0)
            pointerPosition = state.touches[0].position;
    }

    private static void ReleaseAll()
    {
        state.isInterrupted = true;
        Cancel(state.touches);
        Cancel(state.furtherTouches);
        state.keys.ReleaseAll();
        state.buttons.ReleaseAll();
        Array.Clear(state.axes);
    }

    private static void Cancel(List<Touch> touches)
    {
        for (var i = 0; i < touches.Count; i++)
            if (touches[i].isDown)
                touches[i] = touches[i] with { phase = TouchPhase.Canceled };
    }

    private static (List<Touch> touches, int index) Find(int finger)
    {
        var index = IndexOf(finger, state.furtherTouches);
        return index >= 0 ? (state.furtherTouches, index) : (state.touches, IndexOf(finger, state.touches));
    }

    private static int IndexOf(int finger, List<Touch> touches)
    {
        for (var i = 0; i < touches.Count; i++)
            if (touches[i].fingerId == finger)
                return i;
        return -1;
    }

    /// <summary>Keys or buttons: which are held, which changed in this frame, and which belong to somebody until they are released.</summary>
    private sealed class Switches(int count)
    {
        private readonly bool[] m_isHeld = new bool[count];
        private readonly bool[] m_changed = new bool[count];
        private readonly bool[] m_isTaken = new bool[count];

        public bool IsHeld(int id) => m_isHeld[id];
        public bool WentDown(int id) => m_isHeld[id] && m_changed[id];
        public bool WentUp(int id) => !m_isHeld[id] && m_changed[id];
        public bool Press(int id) => Set(id, true);
        public bool Release(int id) => Set(id, false);
        public bool IsTaken(int id) => m_isTaken[id];

        public void NextFrame()
        {
            Array.Clear(m_changed);
            for (var id = 0; id < m_isTaken.Length; id++)
                m_isTaken[id] &= m_isHeld[id];
        }

        /// <summary>Takes all that are held.</summary>
        public void Take()
        {
            for (var id = 0; id < m_isTaken.Length; id++)
                m_isTaken[id] |= m_isHeld[id];
        }

        public void ReleaseAll()
        {
            for (var id = 0; id < m_isHeld.Length; id++)
                if (m_isHeld[id])
                    (m_isHeld[id], m_changed[id]) = (false, true);
        }

        private bool Set(int id, bool isHeld)
        {
            if (m_isHeld[id] == isHeld)
                return true;
            if (m_changed[id])
                return false;
            (m_isHeld[id], m_changed[id]) = (isHeld, true);
            return true;
        }
    }
}
