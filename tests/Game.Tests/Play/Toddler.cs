namespace Kelvo.Tests.Play;

/// <summary>
/// Taps, drags, scrolls and types whatever comes to hand, at any moment, leans on keys and pulls at the window. Only ending the program is
/// kept from it, mostly.
/// </summary>
internal sealed class Toddler(Random random)
{
    /// <summary>Fills the screen: what catches taps beside windows.</summary>
    private const float LARGEST_SHARE = 0.9f;

    private static readonly Key[] s_keys =
    [
        Key.Escape, Key.Escape, Key.Enter, Key.Enter, Key.Enter, Key.Left, Key.Right, Key.Up, Key.Down, Key.Backspace, Key.Home, Key.Space, Key.P, Key.Q, Key.E, Key.W, Key.A, Key.S, Key.D,
        Key.Tab, Key.I, Key.K,
    ];

    private static readonly (int width, int height)[] s_windows = [(1280, 720), (1280, 720), (1280, 720), (960, 720), (1680, 720), (800, 600), (1920, 1080), (500, 900), (2400, 500)];

    /// <summary>Keys that stay down while other things happen.</summary>
    private readonly List<Key> m_held = [];

    private readonly List<string> m_diary = [];

    public string diary => string.Join('\n', m_diary.TakeLast(60));

    /// <summary>Does one thing and looks on for a moment.</summary>
    public void Play()
    {
        if (Device.textEntry.current is { } line && random.Next(3) == 0)
            Write(line);
        if (random.Next(3) == 0)
            LetGo();
        switch (random.Next(24))
        {
            case < 10 when Choose() is { } element:
                Note($"tap {element.sceneObject.path}");
                Tap(Near(element));
                break;
            case < 12:
                var place = Anywhere();
                Note($"tap at {place}");
                Tap(place);
                break;
            case < 15:
                Drag();
                break;
            case 15:
                Note("scroll");
                EngineInput.feed.MovePointer(Choose() is { } list ? Near(list) : Anywhere());
                EngineInput.feed.Scroll(new(0, random.Next(-3, 4)));
                break;
            case 16:
                TapWithTwoFingers();
                break;
            case 18 when Choose() is { } element:
                Note($"double click {element.sceneObject.path}");
                var middle = Near(element);
                Tap(middle);
                GameHost.Step(random.Next(12));
                Tap(middle);
                break;
            case 19 when ChooseKey() is { } key:
                Note($"leans on {key}");
                EngineInput.feed.KeyDown(key);
                m_held.Add(key);
                break;
            case 20 when random.Next(3) == 0:
                var (width, height) = s_windows[random.Next(s_windows.Length)];
                Note($"window {width} x {height}");
                Screen.Resize(width, height);
                break;
            case 21 when Choose() is { } element:
                Note($"keys while the mouse is down on {element.sceneObject.path}");
                EngineInput.feed.MovePointer(Near(element));
                EngineInput.feed.PressPointer();
                GameHost.Step(random.Next(1, 4));
                Press();
                EngineInput.feed.ReleasePointer();
                break;
            case 22:
                UsePad();
                break;
            case 17 when random.Next(3) == 0:
                Note("looks away");
                EngineInput.feed.ReleaseAll();
                GameLoop.SetPaused(true);
                GameLoop.SetPaused(false);
                break;
            default:
                Press();
                break;
        }
        GameHost.Step(random.Next(6) == 0 ? random.Next(200) : random.Next(16));
    }

    /// <summary>All keys come up again.</summary>
    public void LetGo()
    {
        foreach (var key in m_held)
            EngineInput.feed.KeyUp(key);
        m_held.Clear();
        foreach (var axis in Enum.GetValues<PadAxis>())
            EngineInput.feed.SetAxis(axis, 0);
    }

    /// <summary>Something that can be pressed and is not covered.</summary>
    private RectTransform? Choose()
    {
        var all = EventSystem.current?.FindPressable() ?? [];
        all.RemoveAll(static element => element.screenRect.area > Screen.width * Screen.height * LARGEST_SHARE || EndsProgram(element) || !UIUtility.IsGUIHit(element.screenRect.center, element.sceneObject));
        return all.Count > 0 ? all[random.Next(all.Count)] : null;
    }

    public static bool EndsProgram(RectTransform element) =>
        element.sceneObject.name == "Quit" || GameQuitManager.instance is { isChecking: true } && !SaveTrouble.isAsked && element.sceneObject.name == "Left";

    private void Tap(Vector2 place)
    {
        EngineInput.feed.MovePointer(place);
        EngineInput.feed.PressPointer();
        GameHost.Step(random.Next(1, 8));
        EngineInput.feed.ReleasePointer();
        GameHost.Step();
    }

    private void Drag()
    {
        var (from, to) = (Choose(), Choose());
        var (start, end) = (from != null ? Near(from) : Anywhere(), to != null && random.Next(3) > 0 ? Near(to) : Anywhere());
        Note($"drag {from?.sceneObject.path} to {(to == null ? end : to.sceneObject.path)}");
        EngineInput.feed.MovePointer(start);
        EngineInput.feed.PressPointer();
        GameHost.Step(random.Next(1, 50));
        var steps = random.Next(2, 15);
        var disturbance = random.Next(40);
        for (var i = 1; i <= steps; i++)
        {
            EngineInput.feed.MovePointer(Vector2.Lerp(start, end, (float)i / steps));
            GameHost.Step();
            if (i == disturbance)
                Press();
        }
        GameHost.Step(random.Next(6));
        EngineInput.feed.ReleasePointer();
        GameHost.Step();
    }

    private void TapWithTwoFingers()
    {
        Span<Vector2> places = [Choose() is { } first ? Near(first) : Anywhere(), Choose() is { } second ? Near(second) : Anywhere()];
        Note($"two fingers at {places[0]} and {places[1]}");
        for (var finger = 0; finger < places.Length; finger++)
        {
            EngineInput.feed.TouchBegan(finger + 1, places[finger]);
            GameHost.Step(random.Next(4));
        }
        for (var finger = 0; finger < places.Length; finger++)
        {
            EngineInput.feed.TouchEnded(finger + 1, places[finger]);
            GameHost.Step(random.Next(4));
        }
    }

    private void UsePad()
    {
        if (GameQuitManager.instance is { isChecking: true })
            return;
        var (button, axis, value) = ((PadButton)random.Next(Enum.GetValues<PadButton>().Length), (PadAxis)random.Next(Enum.GetValues<PadAxis>().Length), random.Next(-1, 2));
        Note($"pad {button}, {axis} {value}");
        EngineInput.feed.SetAxis(axis, value);
        EngineInput.feed.SetButton(button, true);
        GameHost.Step(random.Next(1, 10));
        EngineInput.feed.SetButton(button, false);
        if (random.Next(4) > 0)
            EngineInput.feed.SetAxis(axis, 0);
        GameHost.Step();
    }

    private Key? ChooseKey()
    {
        var key = s_keys[random.Next(s_keys.Length)];
        // While it asks whether to quit, Enter might say yes.
        return GameQuitManager.instance is { isChecking: true } && key != Key.Escape ? null : key;
    }

    private void Press()
    {
        if (ChooseKey() is not { } key)
            return;
        Note($"key {key}");
        EngineInput.feed.KeyDown(key);
        GameHost.Step(random.Next(1, key is Key.W or Key.A or Key.S or Key.D ? 40 : 5));
        EngineInput.feed.KeyUp(key);
        GameHost.Step();
    }

    private void Write(TextEntryLine line)
    {
        Note("writes");
        line.Write(((string[])["", "Wren", "  ", "Ünal Ж 日本", new string('m', 300)])[random.Next(5)]);
        if (random.Next(4) == 0)
            line.Cancel();
        else
            line.Finish();
    }

    private Vector2 Near(RectTransform element)
    {
        var area = element.screenRect;
        return area.center + new Vector2(random.NextSingle() - 0.5f, random.NextSingle() - 0.5f) * 0.6f * (area.max - area.min);
    }

    private Vector2 Anywhere() => new(random.Next((int)Screen.width), random.Next((int)Screen.height));

    public void Note(string line) => m_diary.Add($"{Time.frame} {scenes?.currentScene?.Split('/')[^1]}{(scenes is { isSceneChangeRunning: true } ? " (leaving)" : "")}: {line}");
}
