namespace Kelvo.Tests.Play;

/// <summary>What a player does with the pointer, and the windows that come up meanwhile.</summary>
internal sealed class Hand(GameHost game, Action<string> tell)
{
    private const string GUIDE = "Canvas_windowgeneral_asobikata(Clone)/Window/";

    private const string STORY = "Canvas_window_text(Clone)";

    /// <summary>Windows with one way on.</summary>
    private static readonly string[] s_ways =
    [
        GUIDE + "Buttons/Close", GUIDE + "Body/Right", "Canvas_gameover_1button(Clone)/Window/Buttons/Right",
        "Canvas_windowgeneral_1button(Clone)/Window/Buttons/Right", "Canvas_windowgeneral_1buttonL(Clone)/Window/Buttons/Right",
        "Canvas_window_FS_1button(Clone)/Window/Buttons/Right", "Canvas_window_FS_1button_art(Clone)/Window/Buttons/Right",
        "Canvas_window_FS_1button_giftcard(Clone)/Window/Buttons/Right", "Canvas_windowgeneral_1button_artcounter(Clone)/Window/Buttons/Right",
        "Canvas_windowgeneral_1button_art(Clone)/Window/Buttons/Right", "Canvas_windowgeneral_achievement_1button_artcounter(Clone)/Window/Buttons/Right",
        "Canvas_windowgeneral_clear_first(Clone)/Window/Buttons/Right", "Canvas_window_layerclear(Clone)/Window/Buttons/Right", "Canvas_window_FS_clearafter(Clone)/Window/Buttons/Right",
        "Canvas_GetByebye(Clone)/Exit", "Canvas_cook_fix(Clone)/Window/Serve",
    ];

    public GameHost game { get; } = game;
    public static SaveData save => hub.savedata;
    public static string scene => scenes.currentScene ?? "";

    /// <summary>Minutes of play since the start.</summary>
    public static double minute => Engine.Time.frame / 3600.0;

    public void Tell(string line) => tell($"[{(int)minute / 60}:{(int)minute % 60:00}] {line}");

    public static bool isSceneReady => scenes is { isSceneChangeRunning: false } && EventSystem.current != null;

    public static bool isFree => isSceneReady && GameQuitManager.instance is { isActive: true } && GeneralDialog.windowInCount == 0 && (
        scene == ScenePath.BASECAMP_BASECAMP ? BaseCampFieldManager.instance is { fieldStateType: BaseCampFieldManager.FieldStateType.Free }
        : scene != ScenePath.WORLDMAP_WORLDMAP || WorldMapFieldManager.instance is { isEnabled: true, fieldStateType: WorldMapFieldManager.FieldStateType.Free });

    public static bool Answers(string path) => GameHost.Find(path)?.Find<UIAnimator>() is { IsActiveButton: true, IsActiveButtonBC: true } && IsOpen(path);

    public static Vector2 Middle(string path) => ((RectTransform)GameHost.Find(path)!.transform).screenRect.center;

    /// <summary>Nothing covers it.</summary>
    public static bool IsOpen(string path) => GameHost.Find(path) is { } element && element.transform is RectTransform rect
        && EventSystem.current?.RaycastAll(rect.screenRect.center) is [var nearest, ..] && nearest.sceneObject.transform.IsWithin(rect);

    /// <summary>Reads and closes what has only one way on.</summary>
    public bool Dismiss()
    {
        if (!isSceneReady)
            return false;
        if (Array.Find(s_ways, Answers) is { } way)
        {
            Read(way.Split('/')[0]);
            if (Answers(way))
                GameHost.Tap(Middle(way));
            GameHost.Step(30);
            return true;
        }
        if (GameHost.Find(STORY) != null)
        {
            Read(STORY);
            GameHost.Tap(new(640, 360));
            GameHost.Step(20);
            return true;
        }
        return false;
    }

    /// <summary>At an ordinary pace: hours of play are those of somebody who wants to know what is written.</summary>
    private static void Read(string window)
    {
        const int LETTERS_PER_SECOND = 25;
        var letters = GameHost.Find(window)?.FindAll<Text>().Where(static text => text.sceneObject.isActiveInHierarchy).Sum(static text => text.text.Length) ?? 0;
        GameHost.Step(Math.Max(30, 60 * letters / LETTERS_PER_SECOND));
    }

    /// <summary>Waits for something, and answers on the way.</summary>
    public void Until(Func<bool> condition, string what, float seconds = 60, bool dismisses = true, bool tapsBeside = false)
    {
        var start = Engine.Time.frame;
        for (var turn = 0; !condition(); turn++)
        {
            if (Engine.Time.frame - start > seconds * 60)
                throw new TimeoutException($"{what} did not come within {seconds} s.\n{game.Describe()}");
            GameHost.Step(5);
            if (turn % 4 != 3 || !dismisses || Dismiss() || !tapsBeside || turn % 24 != 23 || !isSceneReady || condition())
                continue;
            GameHost.Tap(new(30, 360));
        }
    }

    public void WaitUntilFree(float seconds = 180)
    {
        Until(static () => isFree, "The player's turn", seconds, tapsBeside: true);
        GameHost.Step(10);
        Until(static () => isFree, "The player's turn", seconds, tapsBeside: true);
    }

    public void Press(string path, float seconds = 30, bool dismisses = true)
    {
        Until(() => Answers(path), $"'{path}' as a button that answers", seconds, dismisses);
        GameHost.Step(8);
        if (!Answers(path))
            Until(() => Answers(path), $"'{path}' as a button that answers", seconds, dismisses);
        GameHost.Tap(Middle(path));
        GameHost.Step(5);
    }

    /// <summary>Presses it until something comes of it.</summary>
    public void PressUntil(string path, Func<bool> condition, string what, float seconds = 60)
    {
        var start = Engine.Time.frame;
        while (!condition())
        {
            if (Engine.Time.frame - start > seconds * 60)
                throw new TimeoutException($"{what} did not come of '{path}' within {seconds} s.\n{game.Describe()}");
            if (Answers(path))
                GameHost.Tap(Middle(path));
            for (var i = 0; i < 24 && !condition(); i++)
                GameHost.Step(5);
            if (!condition())
                Dismiss();
        }
    }

    public void WaitForScene(string path, float seconds = 60) => Until(() => isSceneReady && scene == path, $"Scene '{path}'", seconds);

    /// <summary>Moves the view until a place of the ground can be tapped, or a sign above it.</summary>
    /// <returns>Where it is on the screen.</returns>
    public Vector2 LookAt(Func<Vector2> place, string? sign = null)
    {
        for (var i = 0; i < 25; i++)
        {
            var point = place();
            if (point is { X: > 60 and < 1220, Y: > 150 and < 600 } && (sign == null ? UIUtility.Can3DTap(point) : IsOpen(sign)))
                return point;
            var way = new Vector2(640, 380) - point;
            if (way.Length() > 260)
                way *= 260 / way.Length();
            var start = new Vector2(640, 380) - way / 2;
            GameHost.Drag(start, start + way);
        }
        return place();
    }

    /// <summary>Where a thing of the scene is seen.</summary>
    public static Vector2 Seen(Component thing, float height = 1)
    {
        var point = EngineCamera.main!.WorldToScreen(thing.transform.position + new Vector3(0, height, 0));
        return new(point.X, point.Y);
    }
}
