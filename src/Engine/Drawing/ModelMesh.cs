namespace Engine;

/// <summary>Triangles that never change. Whoever draws keeps its own copy for as long as the mesh lives.</summary>
public sealed class ModelMesh(float reach, ModelVertex[] vertices, ushort[] indices)
{
    public static readonly ModelMesh empty = new(1, [], []);

    /// <summary>No corner is further than this from the origin along any axis.</summary>
    public readonly float reach = reach;
    public readonly ModelVertex[] vertices = vertices;
    public readonly ushort[] indices = indices;

    public int triangles => indices.Length / 3;
}
