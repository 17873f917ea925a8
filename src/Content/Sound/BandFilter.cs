namespace Content.Sound;

/// <summary>Lets through what lies below, above or around a frequency that may move while it runs.</summary>
internal sealed class BandFilter
{
    private float m_low, m_band;

    public float low => m_low;
    public float band => m_band;
    public float high { get; private set; }

    /// <param name="width">2 is soft, .1 rings.</param>
    public void Run(float value, float frequency, float width = 1.4f)
    {
        // Twice for each sample: otherwise it bursts at high frequencies.
        var step = 2 * MathF.Sin(MathF.PI * Math.Clamp(frequency, 10, 18000) / (2 * Recording.RATE));
        for (var i = 0; i < 2; i++)
        {
            m_low += step * m_band;
            high = value - m_low - width * m_band;
            m_band += step * high;
        }
    }
}
