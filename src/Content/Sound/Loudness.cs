namespace Content.Sound;

/// <summary>How loud people find a sound, after ITU-R BS.1770: bright sounds count more, deep ones less.</summary>
internal static class Loudness
{
    public static float Measure(Recording recording, float window)
    {
        var energy = new float[recording.left.Length];
        Weigh(recording.left, energy, ears: recording.isMono ? 2 : 1);
        if (!recording.isMono)
            Weigh(recording.right, energy, ears: 1);

        var count = window > 0 ? Recording.Samples(window) : energy.Length;
        double sum = 0, loudest = 0;
        for (var i = 0; i < energy.Length; i++)
        {
            sum += energy[i];
            if (i >= count)
                sum -= energy[i - count];
            if (sum > loudest)
                loudest = sum;
        }
        // A sound shorter than the window is heard as softer.
        return (float)(-.691 + 10 * Math.Log10(Math.Max(1e-12, loudest / count)));
    }

    private static void Weigh(float[] samples, float[] energy, int ears)
    {
        var (head, bass) = (Shelf(), HighPass());
        for (var i = 0; i < samples.Length; i++)
        {
            var value = bass.Run(head.Run(samples[i]));
            energy[i] += ears * (float)(value * value);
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
