namespace Engine;

using Engine.Sound;

/// <summary>One frame of the game. Everything happens here, in this order, on one thread.</summary>
public static class GameLoop
{
    private sealed class State
    {
        public bool isQuitting;
        public bool isPaused;
    }

    /// <summary>Set by <see cref="Quit"/>; the host ends the program after the frame.</summary>
    public static bool isQuitting => Session.Get<State>().isQuitting;

    /// <summary>The player looks elsewhere, as <see cref="SetPaused"/> has told.</summary>
    public static bool isPaused => Session.Get<State>().isPaused;

    public static void Step(float seconds)
    {
        Time.Advance(seconds);

        Background.Arrive();
        Scenes.Arrive();
        Input.Update();

        Activity.StartAll();

        Navigation.Advance();
        Physics.Advance();

        Session.Get<TriggerAreas>().Compare();
        EventSystem.Update();
        Session.Get<GestureSystem>().Update();

        Activity.StartAll();
        Activity.UpdateAll();
        Frames.Update();

        GameTimers.scaled.Fire();
        GameTimers.unscaled.Fire();
        StepRunner.Advance();

        Tweens.Advance();
        Session.Get<Animators>().Advance();

        Activity.LateUpdateAll();
        Frames.LateUpdate();

        Destruction.Carry();
        Scenes.Depart();

        Sounds.Step();
    }

    /// <summary>Ends the program after this frame; the caller goes on until then.</summary>
    public static void Quit() => Session.Get<State>().isQuitting = true;

    /// <summary>The window has lost or regained the player's attention.</summary>
    public static void SetPaused(bool isPaused)
    {
        Session.Get<State>().isPaused = isPaused;
        Tell(component => component.OnApplicationPaused(isPaused));
    }

    /// <summary>The last call before the program ends.</summary>
    public static void EndApplication() => Tell(static component => component.OnApplicationQuitting());

    /// <summary>Whatever is under way cleans up, and files are closed. A session that ends does this by itself.</summary>
    public static void End()
    {
        StepRunner.EndAll();
        Scenes.EndAll();
        Bundle.CloseAll();
        Sounds.EndAll();
    }

    private static void Tell(Action<Component> hook)
    {
        foreach (var root in Scenes.AllRoots().ToArray())
            foreach (var component in root.sceneObject.FindAll<Component>())
                Activity.Guard(component, hook, component);
    }
}
