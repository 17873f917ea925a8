namespace Engine;

using System.Numerics;

/// <summary>
/// Decides whether a press means what lies there: only what the player can have seen or aimed at. What has come under a pointer that rests
/// answers once it has been seen for a moment, all else at once.
/// </summary>
public static class Sight
{
    /// <summary>A pointer that has moved less still rests. The next button may lie little farther away.</summary>
    public const float REST = 20;

    /// <summary>Nobody presses sooner for what has come.</summary>
    private const double REACTION = 1 / 3.0;

    /// <summary>Presses that follow each other faster are not meant one by one.</summary>
    private const double PAUSE = 0.6;

    private const double NEVER = double.NegativeInfinity;

    private sealed class State
    {
        /// <summary>Where the pointer is, and what a press there would reach.</summary>
        public (Vector2 place, SceneObject? target) now;

        /// <summary>When that has come there; never, if it has answered a press already.</summary>
        public double came = NEVER;

        /// <summary>Where the pointer rests, and when the player has led it there, or something to it; never since a press.</summary>
        public (Vector2 place, double time) aimed = (default, NEVER);

        /// <summary>What lies there has come by the last press.</summary>
        public bool isBrought;

        public double pressed = NEVER;
        public bool isMouse, isStray, isRepeated, isHasty;
    }

    private static State state => Session.Get<State>();

    /// <summary>The last press meant nothing that lies there: whoever follows the same finger or key keeps still, too.</summary>
    public static bool isStray => state.isStray;

    /// <summary>The last press only went on from the one before: nobody had led the pointer since, nor paused, if it was one of keys.</summary>
    public static bool isRepeated => state.isRepeated;

    /// <summary>The last press came so soon after the one before that nobody can have looked in between.</summary>
    public static bool isHasty => state.isHasty;

    /// <summary>How long ago the player has pressed last.</summary>
    public static double idleSeconds => Time.seenNow - state.pressed;

    /// <summary>To be called when the player has led the pointer somewhere by other means than a mouse, or has brought something else to it.</summary>
    public static void Aim() => (state.aimed.time, state.isBrought) = (Time.seenNow, false);

    /// <summary>To be called when something else has come there by a press, as the next page: the player has awaited it since then.</summary>
    public static void Bring() => (state.aimed.time, state.isBrought) = (Time.seenNow, true);

    /// <summary>
    /// To be called when what lies there means something else from now on, as a catcher that stays for the next page. Whoever has pressed
    /// it meanwhile hasn't seen that.
    /// </summary>
    public static void Renew()
    {
        if (state.pressed >= state.came)
            state.came = Time.seenNow;
    }

    /// <summary>To be called when a press has already done all that it was for, as to cut something short: lifted, it means nothing that has become free meanwhile.</summary>
    public static void Spend()
    {
        state.isStray = true;
        Renew();
    }

    /// <summary>To be called when a press touches nothing, whatever lies there, though its key may still do what it is for.</summary>
    public static void Skip()
    {
        var isHasty = idleSeconds < PAUSE;
        (state.isStray, state.isRepeated, state.isHasty, state.aimed.time, state.pressed) = (false, isHasty, isHasty, NEVER, Time.seenNow);
    }

    /// <summary>Once a frame: what a press would reach.</summary>
    /// <param name="isMouse">Or a finger: only the player leads it. The hand of pad and keys is led by screens, too.</param>
    internal static void Look(Vector2 place, SceneObject? target, bool isMouse)
    {
        var state = Sight.state;
        // Where nothing has changed at the place before, what lies beside it has been there, too.
        if (target != state.now.target && (place == state.now.place || PointerModule.FindTarget(state.now.place) != state.now.target))
            state.came = Time.seenNow;
        if (isMouse ? Vector2.Distance(place, state.aimed.place) > REST : state.isMouse)
            (state.aimed, state.isBrought) = ((place, Time.seenNow), false);
        (state.now, state.isMouse) = ((place, target), isMouse);
    }

    /// <summary>Nothing answers, as while a scene changes: whatever comes after it is new.</summary>
    internal static void Lose()
    {
        (state.now.target, state.came) = (null, Time.seenNow);
        if (Input.touchCount > 0)
            state.aimed = (Input.pointerPosition, NEVER);
    }

    /// <returns>Whether a press means what lies there now.</returns>
    internal static bool Press()
    {
        var (state, now) = (Sight.state, Time.seenNow);
        var isAwaited = state.came - state.aimed.time < REACTION && !(state.isBrought && idleSeconds < REACTION);
        state.isStray = now - state.came < REACTION && !isAwaited;
        state.isHasty = idleSeconds < PAUSE;
        state.isRepeated = double.IsNegativeInfinity(state.aimed.time) && (state.isMouse || state.isHasty);
        if (!state.isStray)
            state.came = NEVER;
        (state.aimed, state.pressed) = ((state.now.place, NEVER), now);
        return !state.isStray;
    }
}
