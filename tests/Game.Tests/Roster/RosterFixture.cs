namespace Kelvo.Tests.Roster;

/// <summary>The running game between two scenes, with widgets to borrow and a player without friends yet.</summary>
public sealed class RosterFixture : IDisposable
{
    public readonly GameHost game = new();

    public RosterFixture()
    {
        game.WaitForScene(ScenePath.TITLE_TITLE);
        game.Wait(static () => GlimbleStatusManager.instance is { } pool && pool.GetCanUseCount() == 4, "The widgets");
        Run(scenes.WaitFadeCoroutine());
        // The title would answer to every tap.
        Scenes.UnloadAsync(Scenes.Find(ScenePath.TITLE_TITLE)!);
        GameHost.Step();
        Begin();
    }

    internal static SaveData save => hub.savedata;

    /// <summary>A new save; the lessons are over.</summary>
    public static void Begin()
    {
        Rng.Seed(1);
        save.serializeData.Format();
        TeachUntil(TutorialSeq.Finish);
    }

    public static void TeachUntil(TutorialSeq step) => save.flagWork.SetWork(TutorialProgress.UseWork, (int)step);

    /// <summary>Takes a creature into the storage.</summary>
    /// <returns>Its key.</returns>
    public static int Befriend(MonsterNo number, int level = 10, Action<InitialSpec>? change = null)
    {
        var spec = new InitialSpec { monsterNo = number, level = (ushort)level };
        change?.Invoke(spec);
        return save.characterStorage.Add(ParameterCreator.CreateSaveCharacterData(spec, hub.glimbleDataManager)!);
    }

    public static Parameter Read(int key)
    {
        var creatures = hub.glimbleDataManager;
        var parameter = new Parameter(new Parameter.Description { characterData = save.characterStorage.GetData(key)!, glimbleDataManager = creatures });
        parameter.ApplyPotential(creatures.CreatePotentialResult(key));
        return parameter;
    }

    /// <summary>Goes to a scene and waits until the player can touch it.</summary>
    public void Visit(string scene)
    {
        scenes.Next(scene, FadeType.Alpha, Color.black, Color.black, 0.1f, isDontSave: true);
        game.WaitForScene(scene);
        GameHost.Step(2);
    }

    public static void DragByKeys(Vector2 from, Vector2 to)
        => DragByArrows(from, to, static () => EngineInput.feed.KeyDown(Key.Space), static () => EngineInput.feed.KeyUp(Key.Space));

    /// <summary>Goes from stop to stop with the arrows, as long as one leads closer.</summary>
    public static void DragByArrows(Vector2 from, Vector2 to, Action press, Action release)
    {
        Go(from);
        press();
        GameHost.Step(3);
        Go(to);
        release();
        GameHost.Step(60);

        static void Go(Vector2 goal)
        {
            for (var i = 0; i < 12 && goal - Kelvo.Input.InputManager.instance.screenPosition is var way && way.Length() > 50; i++)
            {
                var isLevel = MathF.Abs(way.X) > MathF.Abs(way.Y);
                var key = isLevel ? way.X > 0 ? Key.Right : Key.Left : way.Y > 0 ? Key.Up : Key.Down;
                EngineInput.feed.KeyDown(key);
                GameHost.Step(2);
                EngineInput.feed.KeyUp(key);
                GameHost.Step(12);
            }
        }
    }

    public void Run(Flow steps, float seconds = 30)
    {
        var sequence = StepRunner.Start(steps);
        game.Wait(() => sequence.isDone, $"The end of {sequence}", seconds);
        if (sequence.error != null)
            throw sequence.error;
    }

    public T Run<T>(Flow<T> steps)
    {
        Run((Flow)steps);
        return steps.result;
    }

    /// <summary>Each test calls this first.</summary>
    public RosterFixture Enter()
    {
        game.Enter();
        return this;
    }

    public void Dispose() => game.Dispose();
}
