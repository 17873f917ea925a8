namespace Engine;

using System.Numerics;

/// <summary>
/// The one generator of random numbers. Stored battles are rebuilt from its seeds, so the algorithm below is frozen:
/// xoshiro128** 1.1 on four 32-bit words, seeded by four steps of splitmix32.
/// </summary>
public static class Rng
{
    private sealed class Generator
    {
        public State state = Seeded(1);
    }

    private static Generator generator => Session.Get<Generator>();

    /// <summary>The whole state: read it, go astray, and write it back to go on as if nothing had happened.</summary>
    public readonly record struct State(uint a, uint b, uint c, uint d);

    public static State state
    {
        get => generator.state;
        set => generator.state = value is { a: 0, b: 0, c: 0, d: 0 } ? Seeded(0) : value;
    }

    public static void Seed(int seed) => generator.state = Seeded((uint)seed);

    public static uint NextBits()
    {
        var generator = Rng.generator;
        var (a, b, c, d) = generator.state;
        var result = BitOperations.RotateLeft(b * 5, 7) * 9;
        var shifted = b << 9;
        c ^= a;
        d ^= b;
        b ^= c;
        a ^= d;
        c ^= shifted;
        d = BitOperations.RotateLeft(d, 11);
        generator.state = new(a, b, c, d);
        return result;
    }

    /// <summary>From <paramref name="min"/> up to but without <paramref name="max"/>; min when both are equal.</summary>
    public static int Range(int min, int max)
    {
        if (min == max)
            return min;
        if (min > max)
            (min, max) = (max + 1, min + 1);
        var span = (uint)((long)max - min);
        return (int)(min + (long)((ulong)NextBits() * span >> 32));
    }

    /// <summary>From min to max, both ends possible.</summary>
    public static float Range(float min, float max) => min + (max - min) * value;

    /// <summary>From 0 to 1, both ends possible.</summary>
    public static float value => (NextBits() >> 8) / 16777215f;

    /// <summary>A point in the disc of radius 1, all places alike.</summary>
    public static Vector2 insideUnitCircle
    {
        get
        {
            var angle = value * MathF.Tau;
            var distance = MathF.Sqrt(value);
            return new(MathF.Cos(angle) * distance, MathF.Sin(angle) * distance);
        }
    }

    private static State Seeded(uint seed)
    {
        return new(Next(), Next(), Next(), Next());

        uint Next()
        {
            var z = seed += 0x9E3779B9;
            z = (z ^ z >> 16) * 0x85EBCA6B;
            z = (z ^ z >> 13) * 0xC2B2AE35;
            return z ^ z >> 16;
        }
    }
}
