namespace Kelvo.Tests.Story;

/// <summary>A player who knows nothing, reads everything and touches whatever the hand points at.</summary>
internal static class Pupil
{
    private const string GUIDE = "Canvas_windowgeneral_asobikata(Clone)/Window/";

    private static readonly string[] s_buttons =
    [
        GUIDE + "Buttons/Close", GUIDE + "Body/Right", "Canvas_windowgeneral_1button(Clone)/Window/Buttons/Right",
        "Canvas_windowgeneral_2button(Clone)/Window/Buttons/Left", "Canvas_window_FS_buy(Clone)/Window/Buttons/Left",
        "Canvas_window_FS_1button(Clone)/Window/Buttons/Right", "Canvas_window_FS_1button_art(Clone)/Window/Buttons/Right",
        "Canvas_window_FS_1button_giftcard(Clone)/Window/Buttons/Right", "Canvas_GetByebye(Clone)/Exit", "Canvas_cook_fix(Clone)/Window/Serve", "Canvas_window_opening_2button(Clone)/Window/Buttons/Left",
    ];

    public static void DoWhatIsAsked()
    {
        GameHost.Step(20);
        if (scenes is not { isSceneChangeRunning: false } || EventSystem.current == null)
            return;
        if (Device.textEntry.current is { } line)
        {
            line.Write("Wren");
            line.Finish();
        }
        else if (Array.Exists(s_buttons, Answers))
        {
            GameHost.Step(60); // what has just come still moves
            if (Array.Find(s_buttons, Answers) is { } button)
                GameHost.Tap(((RectTransform)GameHost.Find(button)!.transform).screenRect.center); // what lies over it goes with a tap
            GameHost.Step(60);
        }
        else if (GameHost.Find("SelectGlimbleSequence(Clone)/Prompt") != null)
            TouchFriend();
        else if (Marker("Canvas_guide_marker_swipe(Clone)") is { } start)
            Drag(start);
        else if (TutorialProgress.Equal(TutorialSeq.Seq_3200_Guide_BaseCamp) && BaseCampFieldManager.instance is { } camp && camp.GetVisitTutorialCharacter() is [var guest, ..])
            Touch(guest); // it walks about
        else if (Marker("Canvas_guide_marker(Clone)") is { } place)
            GameHost.Tap(place + new Vector2(0, 45 * (Engine.Time.frame / 24 % 3 - 1))); // the ring may lie at the edge of a button
        else if (BattleManager.instance is not { isFinished: false })
            GameHost.Tap(Screen.size / 2);
    }

    private static bool Answers(string path) => GameHost.Find(path)?.Find<UIAnimator>() is { IsActiveButton: true, IsActiveButtonBC: true };

    private static Vector2? Marker(string name) => GameHost.Find(name + "/Marker") is { } marker ? ((RectTransform)marker.transform).screenRect.center : null;

    private static void TouchFriend() => Touch(Scenes.AllRoots().Select(static root => root.sceneObject.Find<IntroCharacter>()).OfType<IntroCharacter>().First());

    private static void Touch(Component creature)
    {
        var place = EngineCamera.main!.WorldToScreen(creature.transform.position + Vector3.UnitY);
        GameHost.Tap(new(place.X, place.Y));
        GameHost.Step(60);
    }

    /// <summary>The hand shows where to drop a thing once it has been lifted.</summary>
    private static void Drag(Vector2 start)
    {
        EngineInput.feed.MovePointer(start);
        EngineInput.feed.PressPointer();
        GameHost.Step(5);
        for (var i = 1; i <= 10; i++)
            Move(start + new Vector2(0, 6 * i));
        GameHost.Step(10);
        var from = start + new Vector2(0, 60);
        var goal = Marker("Canvas_guide_marker(Clone)") ?? from;
        for (var i = 1; i <= 20; i++)
            Move(Vector2.Lerp(from, goal, i / 20f));
        GameHost.Step(5);
        EngineInput.feed.ReleasePointer();
        GameHost.Step(30);
    }

    private static void Move(Vector2 place)
    {
        EngineInput.feed.MovePointer(place);
        GameHost.Step();
    }
}
