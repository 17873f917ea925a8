namespace Content.Models;

using System.Numerics;
using static System.MathF;

/// <summary>A star makes a mirrored pair: left as written, right on the other side.</summary>
internal readonly record struct Side(float sign, string suffix)
{
    public Vector3 Mirror(Vector3 v) => v with { X = v.X * sign };
}

/// <summary>Where a copy of a ring stands, seen from the place that is written down.</summary>
internal readonly record struct Copy(Side side, Quaternion ring, Vector3 around)
{
    public Vector3 Point(Vector3 p) => side.Mirror(Vector3.Transform(p - around, ring) + around);
    public Vector3 Direction(Vector3 d) => side.Mirror(Vector3.Transform(d, ring));
    public Quaternion Turn(Vector3 degrees)
    {
        var turn = ring * Solid.Turned(degrees);
        return side.sign < 0 ? new Quaternion(turn.X, -turn.Y, -turn.Z, turn.W) : turn;
    }
}

/// <summary>What only lines about toys say: places in space, pairs and rings.</summary>
internal static class ToyWords
{
    public static Vector3 Vector(this WrittenLine line, int at) => line.numbers.Length > at + 2 ? new(line.numbers[at], line.numbers[at + 1], line.numbers[at + 2]) : Vector3.Zero;
    public static Vector3 Vector(this WrittenLine line, string option, Vector3 otherwise) =>
        line.Find(option)?.Split(',') is { } parts ? new(WrittenLine.Parse(parts[0]), WrittenLine.Parse(parts[1]), WrittenLine.Parse(parts[2])) : otherwise;

    /// <summary>Places and radii: four numbers each.</summary>
    public static (Vector3[] points, float[] radii) Path(this WrittenLine line)
    {
        var places = Enumerable.Range(0, line.numbers.Length / 4);
        return ([.. places.Select(i => line.Vector(i * 4))], [.. places.Select(i => line.numbers[i * 4 + 3])]);
    }

    public static Side[] Sides(this WrittenLine line)
    {
        // A pair of solids may share one bone in the middle: then the star stands behind the shape, not behind the bone.
        var hasTwoBones = line.FindWord(0)?.Split(':')[0].EndsWith('*') == true;
        return hasTwoBones ? [new(1, "L"), new(-1, "R")] : line.parts.Any(static part => part.EndsWith('*')) ? [new(1, ""), new(-1, "")] : [new(1, "")];
    }

    /// <summary>`ring=5z` repeats a solid five times around the z axis through `at`, over the whole circle or an `arc`.</summary>
    public static IEnumerable<Copy> Copies(this WrittenLine line, Side side)
    {
        var ring = line.Text("ring", "1");
        var count = int.Parse(ring.TrimEnd('x', 'y', 'z'));
        var axis = ring[^1] switch { 'x' => Vector3.UnitX, 'z' => Vector3.UnitZ, _ => Vector3.UnitY };
        float arc = line.Number("arc", 360), phase = line.Number("phase", 0);
        var around = line.Vector("at", Vector3.Zero);
        return Enumerable.Range(0, count).Select(i =>
        {
            var angle = phase + (arc >= 360 ? arc * i / count : count == 1 ? 0 : arc * (i / (count - 1f) - .5f));
            return new Copy(side, Quaternion.CreateFromAxisAngle(axis, angle * PI / 180), around);
        });
    }
}
