namespace Content.Models;

using System.Numerics;
using System.Runtime.InteropServices;

/// <summary>
/// Paint tells how far a corner is from the border of a colour, but one sees only where that distance is zero. Away from there it
/// becomes the same everywhere, which takes hardly any room in a bundle.
/// </summary>
public static class FarPaint
{
    private const int COLOURS = 6;

    /// <summary>In units of the model: where a toy is so small that a pixel is this wide, nobody makes out its colours.</summary>
    private const float LEAST = .05f;

    /// <param name="levels">A corner that several of them share stays the same in each.</param>
    public static Mesh[] LevelOff(Mesh[] levels, Toy toy) =>
        LevelOff(levels, colour => MathF.Max(LEAST, colour < toy.colours.Count ? toy.colours[colour].softness : 0));

    /// <param name="far">For colour 1 to 6, how far from its border it no longer matters.</param>
    public static Mesh[] LevelOff(Mesh[] levels, Func<int, float> far)
    {
        var reached = new Dictionary<Vector3, float[]>();
        foreach (var mesh in levels)
            for (var i = 0; i < mesh.indices.Length; i += 3)
                foreach (var corner in mesh.indices.AsSpan(i, 3))
                {
                    if (!reached.TryGetValue(mesh.vertices[corner].position, out var range))
                        reached[mesh.vertices[corner].position] = range = [.. PaintOf(ref mesh.vertices[corner]), .. PaintOf(ref mesh.vertices[corner])];
                    foreach (var other in mesh.indices.AsSpan(i, 3))
                        for (var colour = 0; colour < COLOURS; colour++)
                        {
                            var paint = PaintOf(ref mesh.vertices[other])[colour];
                            range[colour] = MathF.Min(range[colour], paint);
                            range[COLOURS + colour] = MathF.Max(range[COLOURS + colour], paint);
                        }
                }
        return Array.ConvertAll(levels, mesh => mesh with { vertices = Array.ConvertAll(mesh.vertices, vertex =>
        {
            if (!reached.TryGetValue(vertex.position, out var range))
                return vertex;
            for (var colour = 0; colour < COLOURS; colour++)
            {
                var limit = far(colour + 1);
                if (range[colour] >= limit)
                    PaintOf(ref vertex)[colour] = limit;
                else if (range[COLOURS + colour] <= -limit)
                    PaintOf(ref vertex)[colour] = -limit;
            }
            return vertex;
        }) });
    }

    private static Span<float> PaintOf(ref Vertex vertex) => MemoryMarshal.CreateSpan(ref vertex.paint.X, COLOURS);
}
