namespace Kelvo;

/// <summary>Tells two quick taps after a pause from all others; a third one doesn't count again.</summary>
public sealed class DoubleTap
{
    /// <summary>Seconds between the two at most.</summary>
    public const double INTERVAL = 0.25;

    private double m_lastTap = double.NegativeInfinity;
    private double m_lastPause;

    /// <summary>Whether this tap is the second of two.</summary>
    public bool Add(double now)
    {
        var pause = now - m_lastTap;
        var isSecond = pause <= INTERVAL && m_lastPause > INTERVAL;
        (m_lastTap, m_lastPause) = (now, pause);
        return isSecond;
    }
}
