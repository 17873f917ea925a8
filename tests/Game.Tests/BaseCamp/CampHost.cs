namespace Kelvo.Tests.BaseCamp;

using Xunit;

/// <summary>The game at the camp, played by taps and drags. It must not log an error.</summary>
internal sealed class CampHost : IDisposable
{
    private readonly GameHost m_game = new();

    /// <param name="prepare">Changes the save before the camp opens.</param>
    /// <param name="isLesson">A lesson comes first: the camp is not free yet.</param>
    public CampHost(Action<SaveData>? prepare = null, bool isLesson = false)
    {
        m_game.WaitForScene(ScenePath.TITLE_TITLE);
        for (var item = Ingredient.RedCommon; item <= Ingredient.Legend; item++)
            save.itemStorage.UpdateNum(item, 30);
        if (!isLesson)
            foreach (var guide in Bundle.Open("resident")!.Load<TutorialDataSet>("TutorialDataSet")!.m_datas)
                save.flagWork.SetFlag(guide.viewFlagNo);
        prepare?.Invoke(save);
        Enter(isLesson);
    }

    public SaveData save => hub.savedata;
    public BaseCampCookingPot pot => BaseCampPotManager.instance.GetBaseCampCookingPot(0);
    public SaveCookingPot dish => save.visitCharacter.GetCookingPot(0);

    /// <summary>The player can do something.</summary>
    public static bool isFree => GameQuitManager.instance.isActive && BaseCampFieldManager.instance is { fieldStateType: BaseCampFieldManager.FieldStateType.Free };

    public void Enter(bool isLesson = false)
    {
        GameQuitManager.instance.isActive = false;
        scenes.Next(ScenePath.BASECAMP_BASECAMP, FadeType.Alpha, default, new(0, 0, 0), 0.1f);
        m_game.WaitForScene(ScenePath.BASECAMP_BASECAMP);
        if (!isLesson)
            WaitUntilFree();
    }

    public void WaitUntilFree() => Wait(static () => isFree, "The camp");
    public void Wait(Func<bool> condition, string what) => m_game.Wait(condition, what);
    public static void Wait(float seconds) => GameHost.Step((int)(seconds * 60));
    public void Tap(string path) => m_game.Tap(path);

    /// <summary>Taps a thing of the scene, a little above its foot.</summary>
    public void Tap(Component thing) => GameHost.Tap(PlaceOf(thing));

    public static Vector2 PlaceOf(Component thing)
    {
        var point = EngineCamera.main!.WorldToScreen(thing.transform.position + Vector3.UnitY);
        return new(point.X, point.Y);
    }

    public void OpenKitchen(int number = 0)
    {
        Tap(BaseCampPotManager.instance.GetBaseCampCookingPot(number));
        Wait(static () => Find("Canvas_cook(Clone)/Exit") is { } exit && exit.sceneObject.Get<CanvasGroup>().alpha == 1 && exit.sceneObject.Get<UI.UIAnimator>().IsActiveButtonBC, "The kitchen");
    }

    public static RectTransform? Find(string path) => GameHost.Find(path)?.transform as RectTransform;

    /// <summary>Drags from the middle of one element of the kitchen to that of another.</summary>
    public void Drag(string from, string to) =>
        GameHost.Drag(Find("Canvas_cook(Clone)/" + from)!.screenRect.center, Find("Canvas_cook(Clone)/" + to)!.screenRect.center);

    /// <summary>The same to any place, and slowly.</summary>
    /// <returns>What has a ring around it just before it is dropped.</returns>
    public static string[] Carry(string from, Vector2 to)
    {
        EngineInput.feed.MovePointer(Find("Canvas_cook(Clone)/" + from)!.screenRect.center);
        EngineInput.feed.PressPointer();
        GameHost.Step(3);
        EngineInput.feed.MovePointer(to + new Vector2(3, 0));
        GameHost.Step(30);
        EngineInput.feed.MovePointer(to);
        GameHost.Step(3);
        var ringed = FindRinged("Pot/Small");
        EngineInput.feed.ReleasePointer();
        Wait(1);
        return ringed;
    }

    public static string[] FindRinged(string part) =>
        [.. Find("Canvas_cook(Clone)/" + part)!.children.Where(static one => one.FindChild("Ring") is { sceneObject.isActive: true } || one.FindChild("Chosen") is { sceneObject.isActive: true }).Select(static one => one.sceneObject.name)];

    public void TapTwice(string element)
    {
        var middle = Find("Canvas_cook(Clone)/" + element)!.screenRect.center;
        GameHost.Tap(middle);
        GameHost.Tap(middle);
        Wait(1);
    }

    // ---- Keys

    public static void Press(Key key)
    {
        EngineInput.feed.KeyDown(key);
        GameHost.Step(3);
        EngineInput.feed.KeyUp(key);
        GameHost.Step(3);
    }

    /// <summary>Takes the hand to an element with the arrows, as straight as they allow.</summary>
    public static void Steer(string path)
    {
        var target = Find(path)!.screenRect;
        for (var i = 0; i < 12 && !target.Contains(hand); i++)
        {
            var way = target.center - hand;
            Press(MathF.Abs(way.X) > MathF.Abs(way.Y) ? way.X > 0 ? Key.Right : Key.Left : way.Y > 0 ? Key.Up : Key.Down);
        }
        Assert.True(target.Contains(hand), $"The arrows don't lead to {path}, but to {hand}");
    }

    /// <summary>Takes the hand to a place of the scene with the keys for the stick.</summary>
    public void MoveHandTo(Vector3 place)
    {
        var point = EngineCamera.main!.WorldToScreen(place);
        Hold(Key.D, Key.A, way => point.X - way.X);
        Hold(Key.W, Key.S, way => point.Y - way.Y);

        void Hold(Key more, Key less, Func<Vector2, float> far)
        {
            var key = far(hand) > 0 ? more : less;
            EngineInput.feed.KeyDown(key);
            m_game.Wait(() => far(hand) * (key == more ? 1 : -1) <= 0, "The hand");
            EngineInput.feed.KeyUp(key);
        }
    }

    private static Vector2 hand => Kelvo.Input.InputManager.instance.screenPosition;

    public void Dispose()
    {
        var errors = m_game.errors.ToArray();
        m_game.Dispose();
        Assert.Empty(errors);
    }
}
