namespace Gallery;

/// <summary>A walk through the running game, as a player would take it, with a picture here and there.</summary>
internal sealed class Tour(Exhibition exhibition, Action<string> takePicture)
{
    public static readonly Dictionary<string, Action<Tour>> all = new()
    {
        ["visit"] = CampTour.Visit,
        ["cook"] = CampTour.Cook,
        ["serve"] = CampTour.Serve,
        ["goods"] = CampTour.Goods,
        ["lesson"] = CampTour.Lesson,
        ["full"] = CampTour.Full,
        ["pots"] = CampTour.Pots,
        ["story"] = CampTour.Story,
        ["idea"] = static tour => tour.Train("ideas"),
        ["growth"] = static tour => tour.Train("training"),
    };

    /// <summary>From the choice of the helpers to what comes of it.</summary>
    private void Train(string page)
    {
        exhibition.Show(page, Kelvo.GameSystem.GameData.instance.language);
        if (page == "ideas")
            Tap(new Vector2(86, 375)); // the skill that makes way
        Wait(0.5f);
        Tap("Canvas/Table/Plan/Begin");
        Wait(1);
        Shoot("training-question");
        Tap("Canvas_windowgeneral_2button(Clone)/Window/Buttons/Left");
        for (var i = 0; i < 14; i++)
        {
            Wait(1.5f);
            Shoot($"training{i:00}");
            if (i > 5)
                Tap(new Vector2(640, 30));
        }
    }

    public void Go(string scene)
    {
        hud?.sceneObject.SetActive(false);
        scenes.Next(scene, FadeType.Alpha, new(0, 0, 0, 0), new(0, 0, 0), 0.1f);
        Wait(() => Scenes.Find(scene) is { isLoaded: true } && !scenes.isSceneChangeRunning, scene);
    }

    public void Shoot(string name) => takePicture(name);
    public void Wait(Func<bool> condition, string what) => exhibition.Wait(condition, what);
    public void Wait(float seconds) => exhibition.Run((int)(seconds * 60));

    public static RectTransform? Find(string path)
    {
        var parts = path.Split('/', 2);
        return Scenes.AllRoots().Where(root => root.sceneObject.name == parts[0]).Select(root => parts.Length == 1 ? root : root.FindChild(parts[1]))
            .LastOrDefault(static found => found is { sceneObject.isActiveInHierarchy: true }) as RectTransform;
    }

    /// <summary>Taps an element as soon as it can be tapped.</summary>
    public void Tap(string path)
    {
        Wait(() => Find(path) is { } element && (element.sceneObject.Find<UIAnimator>() is not { } button || button is { IsActiveButton: true, IsActiveButtonBC: true }) &&
            EventSystem.current?.RaycastAll(element.screenRect.center) is [var nearest, ..] && nearest.sceneObject.transform.IsWithin(element), path);
        Tap(Find(path)!.screenRect.center);
    }

    public void Tap(Vector2 position)
    {
        EngineInput.feed.MovePointer(position);
        EngineInput.feed.PressPointer();
        exhibition.Run(3);
        EngineInput.feed.ReleasePointer();
        exhibition.Run(2);
    }

    /// <summary>Taps the middle of a thing, as a player does: at its foot somebody may stand before it.</summary>
    public void TapOnField(Component thing)
    {
        var point = EngineCamera.main!.WorldToScreen(thing.Get<Collider>().worldCenter);
        Tap(new Vector2(point.X, point.Y));
    }

    /// <summary>Drags the pointer, and leaves it pressed unless told otherwise.</summary>
    public void Drag(Vector2 from, Vector2 to, bool lifts = true)
    {
        EngineInput.feed.MovePointer(from);
        EngineInput.feed.PressPointer();
        exhibition.Run(2);
        for (var i = 1; i <= 12; i++)
        {
            EngineInput.feed.MovePointer(Vector2.Lerp(from, to, i / 12f));
            exhibition.Run(1);
        }
        exhibition.Run(4);
        if (lifts)
            EngineInput.feed.ReleasePointer();
        exhibition.Run(2);
    }
}
