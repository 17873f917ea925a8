namespace Engine;

/// <summary>A value on its way from start to goal.</summary>
public sealed class Tween : IDisposable
{
    private static int s_lastId;

    private readonly EngineObject? m_owner;
    private readonly Action<float> m_step;
    private readonly Action? m_completed;
    private float m_elapsed;

    internal Tween(EngineObject? owner, float from, float to, float seconds, EasingType easing, Action<float> step, Action? completed, bool isUnscaled, bool isEndless)
    {
        m_owner = owner;
        m_step = step;
        m_completed = completed;
        this.from = from;
        this.to = to;
        this.seconds = seconds;
        this.easing = easing;
        this.isUnscaled = isUnscaled;
        this.isEndless = isEndless;
        if (seconds <= 0)
            m_step(to);
    }

    /// <summary>Unique; -1 never names a tween.</summary>
    public int id { get; } = Interlocked.Increment(ref s_lastId);

    public float from { get; }

    /// <summary>The goal; it may be moved on the way.</summary>
    public float to { get; set; }

    public float seconds { get; }
    public EasingType easing { get; }
    public bool isUnscaled { get; }

    /// <summary>Begins anew each time it has arrived.</summary>
    public bool isEndless { get; }

    public bool isRunning { get; private set; } = true;

    internal EngineObject? owner => m_owner;

    /// <summary>Stops where it is, without the completion call.</summary>
    public void Cancel() => isRunning = false;

    /// <summary>Jumps to the goal and completes now.</summary>
    public void Complete()
    {
        if (!isRunning)
            return;
        isRunning = false;
        m_step(from + (to - from) * easing.Evaluate(1));
        m_completed?.Invoke();
    }

    void IDisposable.Dispose() => Cancel();

    internal void Advance()
    {
        if (!isRunning)
            return;
        if (m_owner is { isDestroyed: true })
        {
            isRunning = false;
            return;
        }
        m_elapsed += isUnscaled ? Time.unscaledDelta : Time.delta;
        if (m_elapsed < seconds)
        {
            m_step(from + (to - from) * easing.Evaluate(m_elapsed / seconds));
            return;
        }
        if (!isEndless || seconds <= 0)
        {
            Complete();
            return;
        }
        m_elapsed %= seconds;
        m_step(from + (to - from) * easing.Evaluate(m_elapsed / seconds));
    }
}
