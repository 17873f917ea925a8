namespace Engine;

/// <summary>
/// Timers on game time, as event streams use them. They fire after the updates of a frame, each at most once, and the next
/// wait begins when the last one has ended. The library keeps one of these for the whole process, so the timers are the session's.
/// </summary>
public sealed class GameTimers(bool isScaled) : TimeProvider
{
    public static readonly GameTimers scaled = new(isScaled: true);
    public static readonly GameTimers unscaled = new(isScaled: false);

    private sealed class State
    {
        public readonly List<Timer> scaled = [];
        public readonly List<Timer> unscaled = [];
    }

    private List<Timer> timers => isScaled ? Session.Get<State>().scaled : Session.Get<State>().unscaled;

    private double now => isScaled ? Time.now : Time.unscaledNow;

    public override long TimestampFrequency => TimeSpan.TicksPerSecond;
    public override long GetTimestamp() => (long)Math.Round(now * TimeSpan.TicksPerSecond);
    public override DateTimeOffset GetUtcNow() => DateTimeOffset.UnixEpoch.AddTicks(GetTimestamp());

    public override ITimer CreateTimer(TimerCallback callback, object? state, TimeSpan dueTime, TimeSpan period)
    {
        var timer = new Timer(this, callback, state);
        timer.Change(dueTime, period);
        return timer;
    }

    internal void Fire()
    {
        var timers = this.timers;
        var count = timers.Count;
        for (var i = 0; i < count; i++)
            timers[i].FireIfDue();
        for (var i = timers.Count - 1; i >= 0; i--)
            if (!timers[i].isWaiting)
            {
                timers[i].isListed = false;
                timers.RemoveAt(i);
            }
    }

    private sealed class Timer(GameTimers timers, TimerCallback callback, object? state) : ITimer
    {
        // Sums of frame times miss a round number by a hair.
        private const double TOLERANCE = 1e-6;

        private double m_due = double.PositiveInfinity;
        private TimeSpan m_period;

        public bool isWaiting => !double.IsPositiveInfinity(m_due);
        public bool isListed { get; set; }

        public bool Change(TimeSpan dueTime, TimeSpan period)
        {
            m_period = period;
            m_due = dueTime < TimeSpan.Zero ? double.PositiveInfinity : timers.now + dueTime.TotalSeconds;
            if (isWaiting && !isListed)
            {
                isListed = true;
                timers.timers.Add(this);
            }
            return true;
        }

        public void FireIfDue()
        {
            if (timers.now < m_due - TOLERANCE)
                return;
            m_due = m_period > TimeSpan.Zero ? timers.now + m_period.TotalSeconds : double.PositiveInfinity;
            try
            {
                callback(state);
            }
            catch (Exception error)
            {
                Log.Error(error, "A timer");
            }
        }

        public void Dispose() => m_due = double.PositiveInfinity;

        public ValueTask DisposeAsync()
        {
            Dispose();
            return ValueTask.CompletedTask;
        }
    }
}
