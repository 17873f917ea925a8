/*
 * Copies one shape to many places and bakes the copies into a single geometry, level by level. The
 * public Merge hands each level to the private one, which unpacks the positions, moves them, and
 * packs them again against a new common reach. The outer box is then measured from the finest
 * result, levels[0].
 */
namespace Content.Models;

using System.Numerics;
using Engine;

/// <summary>Makes one shape of many small things, which would each cost the game a call to the graphics card.</summary>
public static class Merger
{
    /// <param name="places">Where the copies stand, in units of the scene.</param>
    public static ModelGeometry Merge(string name, ModelGeometry thing, IReadOnlyList<Matrix4x4> places)
    {
        // The scale of the thing is multiplied into the positions here, so the result is given
        // none.
        var levels = thing.levels.Select(mesh => Merge(mesh, thing.scale, places)).ToArray();
        var corners = levels[0].vertices.Select(vertex => vertex.Position(levels[0].reach)).ToList();
        return new ModelGeometry { name = name, levels = levels, min = corners.Aggregate(Vector3.Min), max = corners.Aggregate(Vector3.Max) };
    }

    private static ModelMesh Merge(ModelMesh mesh, float scale, IReadOnlyList<Matrix4x4> places)
    {
        // Indices are ushort, so a mesh of 1000 vertices has room for 65 copies; places beyond
        // that are left out.
        var room = Math.Min(places.Count, ushort.MaxValue / mesh.vertices.Length);
        var positions = new Vector3[room * mesh.vertices.Length];
        for (var i = 0; i < positions.Length; i++)
            positions[i] = Vector3.Transform(mesh.vertices[i % mesh.vertices.Length].Position(mesh.reach) * scale, places[i / mesh.vertices.Length]);
        // Dividing by the largest coordinate brings all of them into -1 to 1 before packing.
        var reach = positions.Max(p => MathF.Max(MathF.Abs(p.X), MathF.Max(MathF.Abs(p.Y), MathF.Abs(p.Z))));
        var vertices = new ModelVertex[positions.Length];
        for (var i = 0; i < vertices.Length; i++)
        {
            vertices[i] = mesh.vertices[i % mesh.vertices.Length];
            var p = positions[i] / reach;
            (vertices[i].x, vertices[i].y, vertices[i].z) = (ModelVertex.Pack(p.X), ModelVertex.Pack(p.Y), ModelVertex.Pack(p.Z));
            vertices[i].normal = ModelVertex.PackNormal(Vector3.Normalize(Vector3.TransformNormal(ModelVertex.UnpackNormal(vertices[i].normal), places[i / mesh.vertices.Length])));
        }
        var indices = new ushort[room * mesh.indices.Length];
        // With 4 vertices and 6 indices, i = 13 is index 1 of copy 2, moved on by 8.
        for (var i = 0; i < indices.Length; i++)
            indices[i] = (ushort)(mesh.indices[i % mesh.indices.Length] + i / mesh.indices.Length * mesh.vertices.Length);
        return new ModelMesh(reach, vertices, indices);
    }
}
