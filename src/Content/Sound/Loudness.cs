namespace Content.Sound;

/// <summary>How loud people find a sound, after ITU-R BS.1770: bright sounds count more, deep ones less.</summary>
internal static class Loudness
{
    public static float Measure(Recording recording, float window)
    {
        var length = recording.left.Length;
        var count = window > 0 ? Recording.Samples(window) : length;
        var stretch = new float[window > 0 ? count : 1]; // what the last seconds were like, over and over
        var (left, right) = (new Ear(), new Ear());
        double sum = 0, loudest = 0;
        for (int i = 0, at = 0; i < length; i++, at = at + 1 == stretch.Length ? 0 : at + 1)
        {
            var energy = recording.isMono ? 2 * left.Hear(recording.left[i]) : left.Hear(recording.left[i]) + right.Hear(recording.right[i]);
            sum += energy;
            if (i >= count)
                sum -= stretch[at];
            stretch[at] = energy;
            if (sum > loudest)
                loudest = sum;
        }
        // A sound shorter than the window is heard as softer.
        return (float)(-.691 + 10 * Math.Log10(Math.Max(1e-12, loudest / count)));
    }

    /// <summary>What one ear hears, sample by sample.</summary>
    private sealed class Ear
    {
        private Filter m_head = Shelf(), m_bass = HighPass();

        public float Hear(float sample)
        {
            var value = m_bass.Run(m_head.Run(sample));
            return (float)(value * value);
        }
    }

    /// <summary>The head in front of the ears lifts everything above 1.7 kHz by 4 dB.</summary>
    private static Filter Shelf()
    {
        var k = Math.Tan(Math.PI * 1681.974450955533 / Recording.RATE);
        const double Q = .7071752369554196;
        var high = Math.Pow(10, 3.999843853973347 / 20);
        var band = Math.Pow(high, .4996667741545416);
        var a = 1 + k / Q + k * k;
        return new((high + band * k / Q + k * k) / a, 2 * (k * k - high) / a, (high - band * k / Q + k * k) / a, 2 * (k * k - 1) / a, (1 - k / Q + k * k) / a);
    }

    private static Filter HighPass()
    {
        var k = Math.Tan(Math.PI * 38.13547087602444 / Recording.RATE);
        const double Q = .5003270373238773;
        var a = 1 + k / Q + k * k;
        return new(1, -2, 1, 2 * (k * k - 1) / a, (1 - k / Q + k * k) / a);
    }

    private struct Filter(double b0, double b1, double b2, double a1, double a2)
    {
        private double m_x1, m_x2, m_y1, m_y2;

        public double Run(double x)
        {
            var y = b0 * x + b1 * m_x1 + b2 * m_x2 - a1 * m_y1 - a2 * m_y2;
            (m_x2, m_x1, m_y2, m_y1) = (m_x1, x, m_y1, y);
            return y;
        }
    }
}
