namespace Kelvo;

using System.Runtime.CompilerServices;

/// <summary>What a hold keeps from the player.</summary>
[Flags]
public enum Held
{
    /// <summary>Nothing: for scenes without buttons, which open anew after an error as all others do.</summary>
    None = 0,

    /// <summary>Every button that stands in a layer.</summary>
    Buttons = 1,

    /// <summary>Taps and drags on the camp and on the map.</summary>
    Field = 2,

    /// <summary>The question whether to quit.</summary>
    QuitKey = 4,

    Player = Buttons | Field | QuitKey,

    /// <summary>Game time.</summary>
    Time = 8,
}

/// <summary>
/// Who keeps what from the player. Nobody gives anything back: the player has whatever nobody holds. Two kinds: <see cref="Hold"/>
/// while somebody is at work, <see cref="Cover(Component, Held, string)"/> while something lies over the rest and waits for the player.
/// Where a hold ends because its sequence has failed, nobody knows how far the screen has come, and its scene opens anew.
/// </summary>
public static class Controls
{
    private const float PATIENCE = 10;

    private sealed class State
    {
        public readonly List<Hold> holds = [];

        /// <summary>The step in which the last hold has ended.</summary>
        public long lastEnd;

        /// <summary>Nobody has asked the player anything since then, though something is held.</summary>
        public double waitingSince;

        public int height;

        public State() => StepRunner.failed += () =>
        {
            // The error has just ended the sequence, and with it what that had held: both happen within one step.
            if (lastEnd == StepRunner.step)
                scenes?.OpenAnew();
        };
    }

    private static State state => Session.Get<State>();

    /// <summary>The holds that are in force, oldest first.</summary>
    public static IReadOnlyList<Hold> holds => state.holds;

    /// <summary>The number of the last hold: a layer that is made now lies above it.</summary>
    internal static int height { get => state.height; private set => state.height = value; }

    /// <summary>
    /// In force until it is disposed, its owner goes or the scene changes. Take it with <c>using</c> inside a sequence. Screens that
    /// others have opened go on answering: whoever waits for the player must not be silenced from below.
    /// </summary>
    /// <param name="isLong">There is something to watch: the buttons look pale at once, not only when they have kept the player waiting.</param>
    public static Hold Hold(Component owner, Held what = Held.Player, [CallerMemberName] string step = "", bool isLong = false) =>
        Add(new(owner, what, step, ++height, isCover: false) { isLong = isLong });

    /// <summary>The same for a window or screen: it covers all that is open already.</summary>
    public static Hold Cover(Component owner, Held what = Held.Player, [CallerMemberName] string step = "") => Add(new(owner, what, step, ++height, isCover: true));

    /// <summary>This layer of buttons answers above it.</summary>
    public static Hold Cover(Component owner, UIAnimatorManager buttons, int layer, Held what = Held.Player, [CallerMemberName] string step = "") =>
        Cover(owner, what, step).With(buttons, layer);

    private static Hold Add(Hold hold)
    {
        state.holds.Add(hold);
        if ((hold.what & Held.Time) != 0)
            GameTime.StopTimeScale();
        return hold.owner.Own(hold);
    }

    public static bool IsHeld(Held what)
    {
        foreach (var hold in state.holds)
            if ((hold.what & what) != 0)
                return true;
        return false;
    }

    /// <summary>One line for each hold, in plain words.</summary>
    public static string Describe() => state.holds.Count == 0 ? "Nothing is held." : string.Join('\n', state.holds);

    /// <summary>Whether buttons of this height keep quiet: something lies over them, or somebody is at work there.</summary>
    /// <param name="opener">Who has opened their screen; none for those that belong to the ground.</param>
    internal static bool Covers(int height, Component? opener) => (FindCover(height) ?? FindWork(height, opener)) != null;

    internal static Hold? FindCover(int height) => Find(height, static (hold, _) => hold.isCover, null);
    internal static Hold? FindWork(int height, Component? opener) => Find(height, static (hold, opener) => !hold.isCover && (opener == null || opener == hold.owner), opener);

    private static Hold? Find(int height, Func<Hold, Component?, bool> isMeant, Component? opener)
    {
        var holds = state.holds;
        for (var i = holds.Count - 1; i >= 0 && holds[i].number > height; i--)
            if ((holds[i].what & Held.Buttons) != 0 && isMeant(holds[i], opener))
                return holds[i];
        return null;
    }

    internal static void Remove(Hold hold)
    {
        state.lastEnd = StepRunner.step;
        if (state.holds.Remove(hold) && (hold.what & Held.Time) != 0 && !IsHeld(Held.Time))
            GameTime.ResumeTimeScale();
    }

    /// <summary>The old scene has gone, and with it all that it held.</summary>
    internal static void EndAll()
    {
        foreach (var hold in state.holds.ToArray())
            hold.Dispose();
        if (GameTime.isStopTimeScaleValue)
            GameTime.ResumeTimeScale();
    }

    /// <summary>Once a frame: tells who keeps the player waiting.</summary>
    internal static void Watch()
    {
        if (state.holds is not [.., { isReported: false, hasLayer: false, what: not Held.None } last] || GeneralDialog.windowInCount > 0)
            state.waitingSince = Time.unscaledNow;
        else if (Time.unscaledNow - state.waitingSince >= PATIENCE)
            Report(last);
    }

    private static void Report(Hold last)
    {
        last.isReported = true;
        Log.Info($"The player has been waiting for {PATIENCE} s:\n{Describe()}");
    }
}

/// <summary>See <see cref="Controls"/>. Disposing it twice does no harm.</summary>
public sealed class Hold : IDisposable
{
    private readonly string m_step;
    private readonly double m_since = Time.unscaledNow;
    private readonly List<(UIAnimatorManager buttons, int layer, UIAnimatorManager.Place before)> m_layers = [];
    private bool m_isDisposed;

    internal Hold(Component owner, Held what, string step, int number, bool isCover) =>
        (this.owner, this.what, m_step, this.number, this.isCover) = (owner, what, step, number, isCover);

    public Held what { get; }
    internal Component owner { get; }
    internal int number { get; }
    internal bool isCover { get; }
    internal bool isLong { get; init; }
    internal double age => Time.unscaledNow - m_since;
    internal bool hasLayer => m_layers.Count > 0;
    internal bool isReported { get; set; }

    /// <summary>Another layer that answers above this hold.</summary>
    public Hold With(UIAnimatorManager buttons, int layer)
    {
        if (!m_isDisposed)
            m_layers.Add((buttons, layer, buttons.Raise(layer, number, owner)));
        return this;
    }

    public void Dispose()
    {
        if (m_isDisposed)
            return;
        m_isDisposed = true;
        foreach (var (buttons, layer, before) in m_layers)
            buttons.Lower(layer, before);
        owner.Disown(this);
        Controls.Remove(this);
    }

    public override string ToString() => $"{owner.GetType().Name}.{m_step} holds {what} for {age:0.0} s{(hasLayer ? ", a layer above answers" : "")}";
}
