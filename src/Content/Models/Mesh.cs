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
    public int triangles => indices.Length / 3;
}
