namespace Engine;

/// <summary>The time of the game. All of it comes from the frames that have been stepped, so that a run can be repeated.</summary>
public static class Time
{
    public const float FIXED_DELTA = 0.02f;

    /// <summary>A frame never counts for more than this.</summary>
    public const float LONGEST_DELTA = 1f / 3;

    /// <summary>What a longer frame has shown was all there at its beginning.</summary>
    private const float LONGEST_SIGHT = 0.1f;

    private sealed class State
    {
        public float scale = 1;
        public int frame;
        public float delta;
        public float unscaledDelta;
        public double now;
        public double unscaledNow;
        public double seenNow;
        public DateTimeOffset clock = new(2026, 1, 1, 12, 0, 0, TimeSpan.Zero);
    }

    private static State state => Session.Get<State>();

    /// <summary>How fast the game goes: 0 has it stand still while frames go on.</summary>
    public static float scale { get => state.scale; set => state.scale = value; }

    public static int frame => state.frame;
    public static float delta => state.delta;
    public static float unscaledDelta => state.unscaledDelta;

    /// <summary>Seconds of game time since the start.</summary>
    public static double now => state.now;

    /// <summary>The same, without the scale.</summary>
    public static double unscaledNow => state.unscaledNow;

    /// <summary>The same, for what the player can have seen and aimed at: while the picture stands still it hardly goes on.</summary>
    public static double seenNow => state.seenNow;

    /// <summary>The device's clock as it was when the frame began, in the player's time zone.</summary>
    public static DateTime localClock => clock.DateTime;

    public static DateTime utcClock => clock.UtcDateTime;

    /// <summary>Set by the host: the device's clock in play, one that follows the frames in a test.</summary>
    public static DateTimeOffset clock { get => state.clock; set => state.clock = value; }

    internal static void Advance(float seconds)
    {
        var state = Time.state;
        state.frame++;
        state.unscaledDelta = Math.Clamp(seconds, 0, LONGEST_DELTA);
        state.delta = state.unscaledDelta * state.scale;
        state.unscaledNow += state.unscaledDelta;
        state.seenNow += Math.Min(state.unscaledDelta, LONGEST_SIGHT);
        state.now += state.delta;
    }
}
