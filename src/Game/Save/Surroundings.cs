namespace Kelvo.Save;

using Engine;
using Kelvo.Misc;

/// <summary>
/// What the records ask of the rest of the game. The data hub sets it when it starts; with the defaults here records also
/// work by themselves.
/// </summary>
public static class Surroundings
{
    public static MiscData misc { get; set; } = new();

    /// <summary>Hours between two timed visits.</summary>
    public static Func<float> visitHourInterval { get; set; } = () => 0;

    /// <summary>How much further the goods that the player owns let the battery charge.</summary>
    public static Func<int> batteryBonus { get; set; } = () => 0;

    /// <summary>Adds 1 to the total of an achievement.</summary>
    public static Action<Achievement.ID> countAchievement { get; set; } = _ => { };

    /// <summary>The device's date and time of day.</summary>
    public static Func<DateTime> localTime { get; set; } = () => Engine.Time.localClock;

    /// <summary>Tells the player that saving has failed, and asks whether to try again.</summary>
    public static Func<Result, Flow<bool>> tellFailure { get; set; } = static async _ => false;
}
