namespace Engine;

using System.Numerics;

/// <summary>
/// Moves values over time, once a frame after the step sequences. A tween ends quietly with the object it belongs to. One
/// without duration is at its goal at once and completes in the same frame.
/// </summary>
public static class Tweens
{
    /// <summary>More than this are never in use; effects that can do without ask for room first.</summary>
    public const int CAPACITY = 400;

    private static List<Tween> running => Session.Get<List<Tween>>();

    public static int count => running.Count;

    public static Tween Value(EngineObject? owner, float from, float to, float seconds, Action<float> step, EasingType easing = EasingType.linear,
        Action? completed = null, bool isUnscaled = false, bool isEndless = false)
    {
        var tween = new Tween(owner, from, to, seconds, easing, step, completed, isUnscaled, isEndless);
        running.Add(tween);
        return tween;
    }

    public static Tween Move(Transform target, Vector3 goal, float seconds, EasingType easing = EasingType.linear, Action? completed = null, bool isUnscaled = false)
    {
        var start = target.position;
        return Value(target.sceneObject, 0, 1, seconds, t => target.position = start + (goal - start) * t, easing, completed, isUnscaled);
    }

    public static Tween MoveLocal(Transform target, Vector3 goal, float seconds, EasingType easing = EasingType.linear, Action? completed = null, bool isUnscaled = false)
    {
        var start = target.localPosition;
        return Value(target.sceneObject, 0, 1, seconds, t => target.localPosition = start + (goal - start) * t, easing, completed, isUnscaled);
    }

    public static Tween Scale(Transform target, Vector3 goal, float seconds, EasingType easing = EasingType.linear, Action? completed = null, bool isUnscaled = false)
    {
        var start = target.localScale;
        return Value(target.sceneObject, 0, 1, seconds, t => target.localScale = start + (goal - start) * t, easing, completed, isUnscaled);
    }

    /// <summary>Turns about one of the object's own axes.</summary>
    public static Tween Turn(Transform target, Vector3 localAxis, float degrees, float seconds, EasingType easing = EasingType.linear, Action? completed = null,
        bool isUnscaled = false, bool isEndless = false)
    {
        var start = target.localRotation;
        return Value(target.sceneObject, 0, degrees, seconds, angle => target.localRotation = start * Rotations.About(localAxis, angle), easing, completed, isUnscaled, isEndless);
    }

    public static bool IsRunning(int id) => Find(id) is { isRunning: true };
    public static void Cancel(int id) => Find(id)?.Cancel();

    public static void CancelAll(EngineObject owner)
    {
        foreach (var tween in running)
            if (tween.owner == owner)
                tween.Cancel();
    }

    public static void CancelAll()
    {
        foreach (var tween in running)
            tween.Cancel();
    }

    private static Tween? Find(int id)
    {
        foreach (var tween in running)
            if (tween.id == id)
                return tween;
        return null;
    }

    internal static void Advance()
    {
        var running = Tweens.running;
        var count = running.Count;
        var hasEnded = false;
        for (var i = 0; i < count; i++)
        {
            try
            {
                running[i].Advance();
            }
            catch (Exception error)
            {
                running[i].Cancel();
                Log.Error(error, $"A tween of '{running[i].owner?.name}'");
            }
            hasEnded |= !running[i].isRunning;
        }
        if (hasEnded)
            running.RemoveAll(static tween => !tween.isRunning);
    }
}
