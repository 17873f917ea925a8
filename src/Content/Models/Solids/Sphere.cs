namespace Content.Models;

using System.Numerics;
using static System.MathF;

public static class Sphere
{
    /// <summary>The i-th of `count` points spread evenly over a ball, from top to bottom.</summary>
    public static Vector3 Point(int i, int count, float turn)
    {
        float y = 1 - 2 * (i + .5f) / count, angle = i * 2.399963f + turn, ring = Sqrt(1 - y * y);
        return new(ring * Cos(angle), y, ring * Sin(angle));
    }
}
