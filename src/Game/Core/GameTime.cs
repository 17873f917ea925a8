/*
 * Changes the engine's time scale through one setter that first remembers the speed it replaces,
 * which is how ResumeTimeScale finds the speed from before a stop.
 */
namespace Kelvo;

/// <summary>Freezes game time and lets it go on at the speed it had.</summary>
public static class GameTime
{
    public const float DefaultTimeScaleValue = 1;
    public const float StopTimeScaleValue = 0;

    private sealed class State
    {
        public float beforeTimeScale = Time.scale;
        public bool isStopTimeScale;
    }

    private static State state => Engine.Session.Get<State>();

    public static bool isStopTimeScale { get => state.isStopTimeScale; private set => state.isStopTimeScale = value; }
    public static bool isStopTimeScaleValue => IsStop(Time.scale);

    public static float timeScale
    {
        get => Time.scale;
        set
        {
            state.beforeTimeScale = Time.scale;
            Time.scale = value;
        }
    }

    public static void StopTimeScale()
    {
        // A second stop would remember 0 as the old speed; ignoring it lets 2, stop, stop, resume
        // end at 2.
        if (isStopTimeScaleValue)
            return;
        timeScale = StopTimeScaleValue;
        isStopTimeScale = true;
    }

    public static void ResumeTimeScale()
    {
        isStopTimeScale = false;
        // Going back to a remembered 0 would leave time frozen, so 1 takes its place.
        timeScale = IsStop(state.beforeTimeScale) ? DefaultTimeScaleValue : state.beforeTimeScale;
    }

    private static bool IsStop(float scale) => MathF.Abs(scale) < 1e-5f;
}
