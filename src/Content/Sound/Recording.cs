namespace Content.Sound;

/// <summary>Sound as numbers, one list for each ear; both may be the same list.</summary>
internal sealed record Recording(float[] left, float[] right)
{
    public const int RATE = 44100;

    /// <summary>What comes after may add a little.</summary>
    private const float CEILING = .89f;

    public bool isMono => ReferenceEquals(left, right);
    public float seconds => (float)left.Length / RATE;

    public static int Samples(double seconds) => (int)Math.Round(seconds * RATE);

    /// <summary>The same sound, as loud to the ear as all others that are given this loudness.</summary>
    /// <param name="loudness">In LUFS; 0 is the loudest that a file can hold.</param>
    /// <param name="window">Seconds of the loudest stretch that count; 0 for the whole.</param>
    /// <param name="ceiling">No peak goes above it.</param>
    public Recording Level(float loudness, float window, float ceiling = CEILING)
    {
        var gain = MathF.Pow(10, (loudness - Loudness.Measure(this, window)) / 20);
        var peak = Math.Max(left.Max(MathF.Abs), right.Max(MathF.Abs)) * gain;
        // A single sharp peak is rounded off; it must not make the whole sound soft.
        var shape = peak > ceiling ? (Func<float, float>)(value => ceiling * MathF.Tanh(value * gain / ceiling)) : value => value * gain;
        var levelled = Array.ConvertAll(left, value => shape(value));
        return new(levelled, isMono ? levelled : Array.ConvertAll(right, value => shape(value)));
    }
}
