namespace Engine;

/// <summary>The time of the game. All of it comes from the frames that have been stepped, so that a run can be repeated.</summary>
public static class Time
{
    public const float FIXED_DELTA = 0.02f;

    /// <summary>A frame never counts for more than this.</summary>
    public const float LONGEST_DELTA = 1f / 3;

    /// <summary>How fast the game goes: 0 has it stand still while frames go on.</summary>
    public static float scale { get; set; } = 1;

    public static int frame { get; private set; }
    public static float delta { get; private set; }
    public static float unscaledDelta { get; private set; }

    /// <summary>Seconds of game time since the start.</summary>
    public static double now { get; private set; }

    /// <summary>The same, without the scale.</summary>
    public static double unscaledNow { get; private set; }

    /// <summary>The device's clock as it was when the frame began, in the player's time zone.</summary>
    public static DateTime localClock => clock.DateTime;

    public static DateTime utcClock => clock.UtcDateTime;

    /// <summary>Set by the host: the device's clock in play, one that follows the frames in a test.</summary>
    public static DateTimeOffset clock { get; set; } = new(2026, 1, 1, 12, 0, 0, TimeSpan.Zero);

    internal static void Advance(float seconds)
    {
        frame++;
        unscaledDelta = Math.Clamp(seconds, 0, LONGEST_DELTA);
        delta = unscaledDelta * scale;
        unscaledNow += unscaledDelta;
        now += delta;
    }

    internal static void Reset()
    {
        scale = 1;
        frame = 0;
        delta = unscaledDelta = 0;
        now = unscaledNow = 0;
    }
}
