namespace Kelvo;

/// <summary>Tells two quick taps from all others. Of more that follow without a pause only the first two count.</summary>
public sealed class DoubleTap
{
    /// <summary>Seconds between the two at most.</summary>
    private const double INTERVAL = 0.4;

    /// <summary>Between two pairs there are more, even where somebody fills a pot in haste.</summary>
    private const double PAUSE = 0.25;

    private double m_lastTap = double.NegativeInfinity;
    private bool m_isFirst;

    /// <summary>Whether this tap is the second of two.</summary>
    public bool Add(double now)
    {
        var pause = now - m_lastTap;
        var isSecond = m_isFirst && pause <= INTERVAL;
        (m_lastTap, m_isFirst) = (now, !isSecond && pause > PAUSE);
        return isSecond;
    }
}
