namespace Content.Models;

using System.Numerics;
using Engine;

/// <summary>
/// The shape of what grows in hundreds: thin leaves and stalks become flat blades, compact things keep a few triangles.
/// </summary>
public static class SmallThing
{
    private static readonly int[] s_triangles = [160, 80, 48];

    public static ModelGeometry Make(Toy toy)
    {
        // A hollow below a cap costs most of the triangles, and nobody looks under it.
        toy.solids.RemoveAll(solid => solid.cuts);
        Mesher.Build(toy);
        var levels = Simplifier.Reduce(toy.skin, s_triangles, toy.cell);
        // On the fewest triangles spots are splinters.
        if (toy.paints.Exists(static rule => rule.isFine))
            levels[^1] = levels[^2];
        if (toy.solids.TrueForAll(solid => solid.Sketch().Length > 0))
            levels = [IsOfBoxes(toy) ? Sketch(toy) : levels[0], Sketch(toy), Sketch(toy)];
        return new ModelGeometry { name = toy.id, scale = ToyModel.ScaleOf(toy), levels = ToyModel.Pack(FarPaint.LevelOff(levels, toy), isWide: false) };
    }

    /// <summary>Its sketch is all there is to see of it.</summary>
    private static bool IsOfBoxes(Toy toy) => toy.solids.TrueForAll(static solid => solid is Box);

    private static Mesh Sketch(Toy toy)
    {
        var corners = toy.solids.SelectMany(solid => solid.Sketch()).ToArray();
        // Leaves are lit like the ground they stand on, a little towards the side on which they lean.
        var isOfBoxes = IsOfBoxes(toy);
        var vertices = corners.Select((corner, i) => new Vertex
        {
            position = corner,
            normal = Vector3.Normalize(isOfBoxes ? Vector3.Cross(corners[i / 3 * 3 + 1] - corners[i / 3 * 3], corners[i / 3 * 3 + 2] - corners[i / 3 * 3]) : new(corner.X * .5f, 1, corner.Z * .5f)),
        }).ToArray();
        toy.skin = new Mesh(vertices, [.. Enumerable.Range(0, vertices.Length).Select(i => (ushort)i)]);
        Painter.Paint(toy);
        return toy.skin;
    }
}
