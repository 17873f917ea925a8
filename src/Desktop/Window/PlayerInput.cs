namespace Desktop.Window;

using System.Collections.Frozen;
using System.Numerics;
using Engine;
using Raylib_cs;

/// <summary>Tells the engine what the player does with mouse, fingers, keys and pad.</summary>
internal sealed class PlayerInput
{
    /// <summary>Sticks rarely rest at exactly 0.</summary>
    private const float DEAD_ZONE = .12f;

    private const int MOST_PADS = 4, NO_PAD = -1, UNKNOWN = -2;

    private static readonly FrozenDictionary<KeyboardKey, Key> s_keys = CreateKeys();

    private static readonly (GamepadButton from, PadButton to)[] s_buttons =
    [
        (GamepadButton.RightFaceDown, PadButton.South), (GamepadButton.RightFaceRight, PadButton.East),
        (GamepadButton.RightFaceLeft, PadButton.West), (GamepadButton.RightFaceUp, PadButton.North),
        (GamepadButton.LeftTrigger1, PadButton.LeftShoulder), (GamepadButton.RightTrigger1, PadButton.RightShoulder),
        (GamepadButton.MiddleRight, PadButton.Start), (GamepadButton.MiddleLeft, PadButton.Select),
        (GamepadButton.LeftThumb, PadButton.LeftStick), (GamepadButton.RightThumb, PadButton.RightStick),
    ];

    private readonly Dictionary<int, Vector2> m_fingers = [];
    private readonly List<int> m_lifted = [];
    private readonly float[] m_axes = new float[Enum.GetValues<PadAxis>().Length];
    private Vector2 m_pointer;
    private bool m_isPressed;
    private bool m_hasFocus = true;
    private int m_pad = UNKNOWN;

    /// <summary>To be called before the frame is stepped.</summary>
    public void Update()
    {
        var feed = Input.feed;
        var hasFocus = Raylib.IsWindowFocused() && !Raylib.IsWindowMinimized();
        if (hasFocus != m_hasFocus)
        {
            m_hasFocus = hasFocus;
            if (!hasFocus)
                feed.ReleaseAll(); // the releases go to another window
            GameLoop.SetPaused(!hasFocus);
        }

        // A name is typed before it is confirmed with a click, also if both fall into one slow frame.
        ReadKeys(feed);
        if (!Raylib.IsWindowMinimized())
            ReadPointer(feed); // Windows gives a minimised window no size, and so the mouse no place
        ReadPad(feed);
    }

    private void ReadPointer(InputFeed feed)
    {
        var isTouched = ReadFingers(feed);
        var position = Screen.FromWindow(Raylib.GetMousePosition() * PixelsPerPoint());
        if (position != m_pointer && !isTouched)
            feed.MovePointer(m_pointer = position);
        var counted = PressCounter.Take();
        // A finger also moves and presses the mouse that the system imitates.
        var presses = Math.Max(counted.left, Raylib.IsMouseButtonPressed(MouseButton.Left) ? 1 : 0);
        for (; presses > 0 && !isTouched; presses--)
        {
            if (m_isPressed)
                feed.ReleasePointer();
            feed.PressPointer();
            m_isPressed = true;
        }
        if (m_isPressed && !Raylib.IsMouseButtonDown(MouseButton.Left))
        {
            feed.ReleasePointer();
            m_isPressed = false;
        }
        var isBack = counted.right > 0 || Raylib.IsMouseButtonPressed(MouseButton.Right);
        if (isBack)
            feed.KeyDown(Key.Back);
        if (Raylib.IsMouseButtonReleased(MouseButton.Right) || isBack && Raylib.IsMouseButtonUp(MouseButton.Right))
            feed.KeyUp(Key.Back);
        var wheel = Raylib.GetMouseWheelMoveV();
        if (counted.wheel != 0)
            wheel.Y = counted.wheel;
        if (wheel != Vector2.Zero)
            feed.Scroll(wheel);
    }

    /// <summary>Whether a finger is on the screen.</summary>
    private bool ReadFingers(InputFeed feed)
    {
        m_lifted.Clear();
        m_lifted.AddRange(m_fingers.Keys);
        var count = Raylib.GetTouchPointCount();
        // One point without a touch screen is the mouse.
        for (var i = 0; i < count && !IsMouse(count); i++)
        {
            var finger = Raylib.GetTouchPointId(i) + 1;
            var position = Screen.FromWindow(Raylib.GetTouchPosition(i) * PixelsPerPoint());
            m_lifted.Remove(finger);
            if (!m_fingers.TryGetValue(finger, out var before))
                feed.TouchBegan(finger, position);
            else if (before != position)
                feed.TouchMoved(finger, position);
            m_fingers[finger] = position;
        }
        foreach (var finger in m_lifted)
        {
            feed.TouchEnded(finger, m_fingers[finger]);
            m_fingers.Remove(finger);
        }
        return m_fingers.Count > 0;
    }

    private static bool IsMouse(int count) => count == 1 && Raylib.GetTouchPosition(0) == Raylib.GetMousePosition();

    private static Vector2 PixelsPerPoint() =>
        new((float)Raylib.GetRenderWidth() / Raylib.GetScreenWidth(), (float)Raylib.GetRenderHeight() / Raylib.GetScreenHeight());

    private static void ReadKeys(InputFeed feed)
    {
        // Enter says nothing new while it is held, and with Alt it never was one.
        foreach (var (from, to) in s_keys)
            if (to != Key.Enter && Raylib.IsKeyPressedRepeat(from))
                feed.KeyDown(to);
        // Both keys may be up again by now.
        var isAlt = IsOrWasDown(KeyboardKey.LeftAlt) || IsOrWasDown(KeyboardKey.RightAlt);
        for (var from = (KeyboardKey)Raylib.GetKeyPressed(); from != KeyboardKey.Null; from = (KeyboardKey)Raylib.GetKeyPressed())
        {
            // Keys and letters come in two lists: each key brings its letter, so that an Enter ends the text only after it.
            if (from is >= KeyboardKey.Space and <= KeyboardKey.Grave && Raylib.GetCharPressed() is > 0 and var written)
                feed.Type(char.ConvertFromUtf32(written));
            isAlt |= from is KeyboardKey.LeftAlt or KeyboardKey.RightAlt;
            if (from == KeyboardKey.Enter && isAlt)
            {
                GameWindow.ToggleFullScreen();
                continue;
            }
            if (!s_keys.TryGetValue(from, out var to))
                continue;
            feed.KeyDown(to);
            if (Raylib.IsKeyUp(from) && !Raylib.IsKeyReleased(from))
                feed.KeyUp(to);
        }
        foreach (var (from, to) in s_keys)
            if (Raylib.IsKeyReleased(from))
                feed.KeyUp(to);
        for (var letter = Raylib.GetCharPressed(); letter != 0; letter = Raylib.GetCharPressed())
            feed.Type(char.ConvertFromUtf32(letter));
    }

    private static bool IsOrWasDown(KeyboardKey key) => Raylib.IsKeyDown(key) || Raylib.IsKeyReleased(key);

    private void ReadPad(InputFeed feed)
    {
        if (FindPad() is var pad && pad != m_pad)
        {
            Log.Info(pad == NO_PAD ? "No pad is connected; mouse and keys do." : $"Pad: {Raylib.GetGamepadName_(pad)}");
            if (m_pad >= 0)
                feed.ReleaseAll(); // nobody lifts what is held on one that has gone
            Array.Clear(m_axes);
            m_pad = pad;
        }
        if (pad == NO_PAD)
            return;

        foreach (var (from, to) in s_buttons)
        {
            if (Raylib.IsGamepadButtonPressed(pad, from))
                feed.SetButton(to, true);
            if (Raylib.IsGamepadButtonReleased(pad, from))
                feed.SetButton(to, false);
        }
        SetAxis(PadAxis.LeftX, Stick(GamepadAxis.LeftX));
        SetAxis(PadAxis.LeftY, -Stick(GamepadAxis.LeftY));
        SetAxis(PadAxis.RightX, Stick(GamepadAxis.RightX));
        SetAxis(PadAxis.RightY, -Stick(GamepadAxis.RightY));
        SetAxis(PadAxis.Triggers, Held(GamepadButton.LeftTrigger2) - Held(GamepadButton.RightTrigger2));
        SetAxis(PadAxis.CrossX, Held(GamepadButton.LeftFaceRight) - Held(GamepadButton.LeftFaceLeft));
        SetAxis(PadAxis.CrossY, Held(GamepadButton.LeftFaceDown) - Held(GamepadButton.LeftFaceUp));

        void SetAxis(PadAxis axis, float value)
        {
            if (m_axes[(int)axis] != value)
                feed.SetAxis(axis, m_axes[(int)axis] = value);
        }

        float Stick(GamepadAxis axis) => Raylib.GetGamepadAxisMovement(pad, axis) is var value && MathF.Abs(value) > DEAD_ZONE ? value : 0;
        float Held(GamepadButton button) => Raylib.IsGamepadButtonDown(pad, button) ? 1 : 0;
    }

    /// <summary>
    /// The pad on which a button was pressed last. The first one may be no pad at all, since some keyboards pass for one, or the same
    /// pad as it was before it came back.
    /// </summary>
    private int FindPad()
    {
        var first = NO_PAD;
        for (var pad = MOST_PADS - 1; pad >= 0; pad--)
        {
            if (!Raylib.IsGamepadAvailable(pad))
                continue;
            first = pad;
            if (pad != m_pad)
                foreach (var (button, _) in s_buttons)
                    if (Raylib.IsGamepadButtonPressed(pad, button))
                        return pad;
        }
        return m_pad >= 0 && Raylib.IsGamepadAvailable(m_pad) ? m_pad : first;
    }

    private static FrozenDictionary<KeyboardKey, Key> CreateKeys()
    {
        var keys = new Dictionary<KeyboardKey, Key>
        {
            [KeyboardKey.LeftShift] = Key.Shift,
            [KeyboardKey.LeftControl] = Key.Control,
            [KeyboardKey.LeftAlt] = Key.Alt,
            [KeyboardKey.LeftSuper] = Key.Command,
            [KeyboardKey.KeyboardMenu] = Key.Menu,
            [KeyboardKey.KpEnter] = Key.Enter,
        };
        for (var digit = 0; digit < 10; digit++)
            keys[KeyboardKey.Zero + digit] = Key.Digit0 + digit;
        // All others have the same names on both sides. F12 is never up: see GameWindow.
        foreach (var key in Enum.GetValues<Key>())
            if (key is not (Key.None or Key.F12) && Enum.TryParse<KeyboardKey>(key.ToString(), out var from))
                keys[from] = key;
        return keys.ToFrozenDictionary();
    }
}
