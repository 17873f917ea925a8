namespace Content.Models;

using System.Numerics;

/// <summary>A corner while a mesh is worked on; bundles hold the packed <see cref="Engine.ModelVertex"/>.</summary>
public struct Vertex
{
    public Vector3 position, normal;
    public Vector4 paint;                   // distance to the border of colour 1 to 4, positive inside
    public Vector2 paintMore;               // the same for colour 5 and 6
    public float openness, thinness;        // 0 in a fold, 1 free; 1 where light shines through
    public uint bones, weights;             // a byte for each of four
}

public sealed record Mesh(Vertex[] vertices, ushort[] indices)
{
    public static readonly Mesh empty = new([], []);
    private Vector3[]? m_box;

    public int triangles => indices.Length / 3;

    /// <summary>The corners of the box in which it lies.</summary>
    public IReadOnlyList<Vector3> box => m_box ??= MakeBox();

    private Vector3[] MakeBox()
    {
        var (low, high) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        foreach (ref readonly var vertex in vertices.AsSpan())
            (low, high) = (Vector3.Min(low, vertex.position), Vector3.Max(high, vertex.position));
        return [.. Enumerable.Range(0, 8).Select(corner => new Vector3((corner & 1) == 0 ? low.X : high.X, (corner & 2) == 0 ? low.Y : high.Y, (corner & 4) == 0 ? low.Z : high.Z))];
    }
}
