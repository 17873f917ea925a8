namespace Listening;

using Content.Sound;
using Raylib_cs;

/// <summary>How much there is of each frequency.</summary>
internal static class Spectrum
{
    private const int WINDOW = 4096, HEIGHT = 260, MOST_WIDE = 1600;
    private const float LOWEST = 40, HIGHEST = 16000;

    /// <summary>In percent of the whole, as the ear weighs neither.</summary>
    public static float ShareBelow(Recording sound, float frequency)
    {
        double below = 0, all = 0;
        for (var at = 0; at == 0 || at + WINDOW <= sound.left.Length; at += WINDOW * Math.Max(1, sound.left.Length / WINDOW / 300))
            foreach (var (bin, power) in At(sound, at).Index())
            {
                all += power;
                below += (float)bin * Recording.RATE / WINDOW < frequency ? power : 0;
            }
        return (float)(100 * below / Math.Max(1e-12, all));
    }

    /// <summary>One picture below the other: bright is loud, 10 dB a step; lines at 150, 1000 and 5000 Hz.</summary>
    public static unsafe void Draw(Recording[] sounds, string file)
    {
        var width = Math.Min(MOST_WIDE, sounds.Max(static sound => sound.left.Length) / 256 + 1);
        var picture = Raylib.GenImageColor(width, (HEIGHT + 6) * sounds.Length, Color.DarkGray);
        foreach (var (row, sound) in sounds.Index())
            for (var x = 0; x < width; x++)
            {
                var powers = At(sound, (int)((long)x * Math.Max(0, sound.left.Length - WINDOW / 2) / width));
                for (var y = 0; y < HEIGHT; y++)
                {
                    var (low, high) = (FrequencyAt(y), FrequencyAt(y + 1));
                    var (from, to) = ((int)(low * WINDOW / Recording.RATE), (int)Math.Ceiling(high * WINDOW / Recording.RATE));
                    var light = Math.Clamp((10 * Math.Log10(Math.Max(1e-12, powers[from..Math.Max(from + 1, to)].Max())) + 75) / 75, 0, 1);
                    var isLine = new[] { 150f, 1000, 5000 }.Any(line => low <= line && line < high);
                    Raylib.ImageDrawPixel(ref picture, x, row * (HEIGHT + 6) + HEIGHT - 1 - y, Raylib.ColorFromHSV((float)(260 - 220 * light), .8f, isLine ? MathF.Max(.35f, (float)light) : (float)light));
                }
            }
        Raylib.ExportImage(picture, file);
        Raylib.UnloadImage(picture);
    }

    private static float FrequencyAt(int y) => LOWEST * MathF.Pow(HIGHEST / LOWEST, (float)y / HEIGHT);

    private static double[] At(Recording sound, int start)
    {
        var values = new Complex[WINDOW];
        for (var i = 0; i < WINDOW && start + i < sound.left.Length; i++)
            values[i] = (sound.left[start + i] + sound.right[start + i]) * (.5 - .5 * Math.Cos(Math.Tau * i / WINDOW)) / WINDOW * 2;
        Transform(values);
        return [.. values.Take(WINDOW / 2).Select(static value => value.Real * value.Real + value.Imaginary * value.Imaginary)];
    }

    /// <summary>Fourier's, in place.</summary>
    private static void Transform(Complex[] values)
    {
        for (int i = 1, j = 0; i < values.Length; i++)
        {
            var bit = values.Length >> 1;
            for (; (j & bit) != 0; bit >>= 1)
                j ^= bit;
            j ^= bit;
            if (i < j)
                (values[i], values[j]) = (values[j], values[i]);
        }
        for (var length = 2; length <= values.Length; length *= 2)
            for (var start = 0; start < values.Length; start += length)
                for (var i = 0; i < length / 2; i++)
                {
                    var (one, other) = (values[start + i], values[start + i + length / 2] * Complex.FromPolarCoordinates(1, -Math.Tau * i / length));
                    (values[start + i], values[start + i + length / 2]) = (one + other, one - other);
                }
    }
}
