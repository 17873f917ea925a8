namespace Kelvo.Save;

/// <summary>
/// What the records ask of the rest of the game. The data hub sets it when it starts; with the defaults here records also
/// work by themselves.
/// </summary>
public static class Surroundings
{
    private sealed class State
    {
        public MiscData misc = new();
        public Func<float> visitHourInterval = () => 0;
        public Func<int> batteryBonus = () => 0;
        public Action<AwardID> countAchievement = _ => { };
        public Func<DateTime> localTime = () => Engine.Time.localClock;
        public Func<SaveResult, Flow<bool>> tellFailure = static async _ => false;
    }

    private static State state => Session.Get<State>();

    public static MiscData misc { get => state.misc; set => state.misc = value; }

    /// <summary>Hours between two timed visits.</summary>
    public static Func<float> visitHourInterval { get => state.visitHourInterval; set => state.visitHourInterval = value; }

    /// <summary>How much further the goods that the player owns let the battery charge.</summary>
    public static Func<int> batteryBonus { get => state.batteryBonus; set => state.batteryBonus = value; }

    /// <summary>Adds 1 to the total of an achievement.</summary>
    public static Action<AwardID> countAchievement { get => state.countAchievement; set => state.countAchievement = value; }

    /// <summary>The device's date and time of day.</summary>
    public static Func<DateTime> localTime { get => state.localTime; set => state.localTime = value; }

    /// <summary>Tells the player that saving has failed, and asks whether to try again.</summary>
    public static Func<SaveResult, Flow<bool>> tellFailure { get => state.tellFailure; set => state.tellFailure = value; }
}
