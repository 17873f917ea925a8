namespace Engine;

using Engine.Sound;
using R3;

/// <summary>One frame of the game. Everything happens here, in this order, on one thread.</summary>
public static class GameLoop
{
    /// <summary>Set by <see cref="Quit"/>; the host ends the program after the frame.</summary>
    public static bool isQuitting { get; private set; }

    /// <summary>Makes everything as it was when the program started. To be called once before the first frame.</summary>
    public static void Reset()
    {
        StepRunner.Reset();
        Scenes.Reset();
        Destruction.Reset();
        Activity.Reset();
        Physics.Reset();
        Navigation.Reset();
        Input.Reset();
        Screen.Reset();
        CanvasSystem.Reset();
        TriggerAreas.Reset();
        EventSystem.Reset();
        GestureSystem.Reset();
        Tweens.Reset();
        Animators.Reset();
        Drawing.Reset();
        Frames.Reset();
        GameTimers.scaled.Reset();
        GameTimers.unscaled.Reset();
        Time.Reset();
        Bundle.Reset();
        Sounds.Reset();
        isQuitting = false;
        ObservableSystem.DefaultFrameProvider = Frames.update;
        ObservableSystem.DefaultTimeProvider = GameTimers.scaled;
        ObservableSystem.RegisterUnhandledExceptionHandler(static error => Log.Error(error, "An event stream"));
    }

    public static void Step(float seconds)
    {
        Time.Advance(seconds);

        Background.Arrive();
        Scenes.Arrive();
        Input.Update();

        Activity.StartAll();

        Navigation.Advance();
        Physics.Advance();

        TriggerAreas.Compare();
        EventSystem.Update();
        GestureSystem.Update();

        Activity.StartAll();
        Activity.UpdateAll();
        Frames.Update();

        GameTimers.scaled.Fire();
        GameTimers.unscaled.Fire();
        StepRunner.Advance();

        Tweens.Advance();
        Animators.Advance();

        Activity.LateUpdateAll();
        Frames.LateUpdate();

        Destruction.Carry();
        Scenes.Depart();

        Sounds.Step();
    }

    /// <summary>Ends the program after this frame; the caller goes on until then.</summary>
    public static void Quit() => isQuitting = true;

    /// <summary>The window has lost or regained the player's attention.</summary>
    public static void SetPaused(bool isPaused) => Tell(component => component.OnApplicationPaused(isPaused));

    /// <summary>The last call before the program ends.</summary>
    public static void EndApplication() => Tell(static component => component.OnApplicationQuitting());

    private static void Tell(Action<Component> hook)
    {
        foreach (var root in Scenes.AllRoots().ToArray())
            foreach (var component in root.sceneObject.FindAll<Component>())
                Activity.Guard(component, hook, component);
    }
}
