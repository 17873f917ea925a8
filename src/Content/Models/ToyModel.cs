namespace Content.Models;

using System.Numerics;
using Engine;

/// <summary>
/// Turns a finished toy into what the game loads. Toys are drawn with x to the right of whoever looks at them from the front;
/// in the game x lies to the right of what faces z, so everything changes sides here.
/// </summary>
public static class ToyModel
{
    /// <summary>Units of the scene for a metre.</summary>
    public const float UNITS_PER_METRE = 4;

    /// <summary>The smallest creatures are shown larger, the largest smaller than they are: 1 would keep the true sizes.</summary>
    private const float FAITHFULNESS = .78f;

    public static float ScaleOf(Toy toy) => toy.isProp
        ? toy.size * UNITS_PER_METRE
        : HeightOf(toy.metres) / toy.headTop;

    /// <summary>From the ground to the top of a creature's head, in units of the world.</summary>
    public static float HeightOf(float metres) => MathF.Pow(metres, FAITHFULNESS) * UNITS_PER_METRE;

    public static ModelGeometry Of(Toy toy, IEnumerable<MotionScript> motions)
    {
        var baker = new Lazy<MotionBaker>(() => new MotionBaker(toy));
        return new ModelGeometry
        {
            name = toy.id,
            scale = ScaleOf(toy),
            min = toy.min with { X = -toy.max.X },
            max = toy.max with { X = -toy.min.X },
            bones = [.. toy.bones.Select(bone => new ModelBone(bone.name, bone.parent, Mirror(bone.position)))],
            levels = Pack(FarPaint.LevelOff(toy.levels, toy), isWide: false),
            faces = Pack(toy.faces, isWide: true),
            motions = toy.isProp ? [] : [.. motions.Select(script => Mirror(baker.Value.Bake(script)))],
        };
    }

    public static Vector3 Mirror(Vector3 vector) => vector with { X = -vector.X };

    /// <summary>All have the same reach, so that a corner that several levels share is the same in each.</summary>
    public static ModelMesh[] Pack(Mesh[] levels, bool isWide, bool isMirrored = true)
    {
        var reach = levels.SelectMany(mesh => mesh.vertices).Select(vertex => Vector3.Abs(vertex.position)).Select(p => MathF.Max(p.X, MathF.Max(p.Y, p.Z))).DefaultIfEmpty().Max();
        return Array.ConvertAll(levels, mesh => new ModelMesh(reach, Array.ConvertAll(mesh.vertices, vertex => Pack(vertex, reach, isWide, isMirrored)), isMirrored ? mesh.indices : Reversed(mesh.indices)));
    }

    /// <summary>The game looks at the front of a triangle when its corners run against the clock; mirroring alone turns them round.</summary>
    private static ushort[] Reversed(ushort[] indices)
    {
        var reversed = (ushort[])indices.Clone();
        for (var i = 0; i < reversed.Length; i += 3)
            (reversed[i + 1], reversed[i + 2]) = (reversed[i + 2], reversed[i + 1]);
        return reversed;
    }

    private static ModelVertex Pack(Vertex vertex, float reach, bool isWide, bool isMirrored)
    {
        var (position, normal) = isMirrored ? (Mirror(vertex.position) / reach, Mirror(vertex.normal)) : (vertex.position / reach, vertex.normal);
        // On the sheets of a face, and on water, paint holds other values, which must not be cut off at its range.
        var unit = isWide ? ModelVertex.WIDE_RANGE : ModelVertex.PAINT_RANGE;
        short Paint(float value) => ModelVertex.Pack(value / unit);
        return new ModelVertex
        {
            x = ModelVertex.Pack(position.X),
            y = ModelVertex.Pack(position.Y),
            z = ModelVertex.Pack(position.Z),
            normal = ModelVertex.PackNormal(normal),
            openness = (byte)MathF.Round(vertex.openness * 255),
            thinness = (byte)MathF.Round(vertex.thinness * 255),
            paint1 = Paint(vertex.paint.X),
            paint2 = Paint(vertex.paint.Y),
            paint3 = Paint(vertex.paint.Z),
            paint4 = Paint(vertex.paint.W),
            paint5 = Paint(vertex.paintMore.X),
            paint6 = Paint(vertex.paintMore.Y),
            bones = vertex.bones,
            weights = vertex.weights,
        };
    }

    public static ModelMotion Mirror(ModelMotion motion)
    {
        for (var i = 0; i < motion.turns.Length; i += 4)
            (motion.turns[i + 1], motion.turns[i + 2]) = ((short)-motion.turns[i + 1], (short)-motion.turns[i + 2]);
        for (var i = 0; i < motion.moves.Length; i += 3)
            motion.moves[i] = (short)-motion.moves[i];
        return motion;
    }

    /// <summary>A finished mesh as it was drawn, for whoever takes pictures of it.</summary>
    public static Mesh Unpack(ModelMesh mesh, bool isWide)
    {
        var unit = (isWide ? ModelVertex.WIDE_RANGE : ModelVertex.PAINT_RANGE) / short.MaxValue;
        return new Mesh(Array.ConvertAll(mesh.vertices, vertex => new Vertex
        {
            position = Mirror(vertex.Position(mesh.reach)),
            normal = Mirror(ModelVertex.UnpackNormal(vertex.normal)),
            paint = new Vector4(vertex.paint1, vertex.paint2, vertex.paint3, vertex.paint4) * unit,
            paintMore = new Vector2(vertex.paint5, vertex.paint6) * unit,
            openness = vertex.openness / 255f,
            thinness = vertex.thinness / 255f,
            bones = vertex.bones,
            weights = vertex.weights,
        }), mesh.indices);
    }
}
