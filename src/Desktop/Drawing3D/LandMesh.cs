namespace Desktop.Drawing3D;

using System.Numerics;
using Engine;

/// <summary>A part of the scene.</summary>
internal interface IArea
{
    /// <summary>Whether something within a sphere may lie in it.</summary>
    bool Reaches(Vector3 middle, float radius);
}

/// <summary>Level ground without paint, with paint, and what is so steep that it can hardly be seen from above.</summary>
internal enum LandPart { Plain, Painted, Steep }

/// <summary>
/// A piece of land on the graphics card. Its triangles are sorted, so that most of them can do without paint, which costs time at
/// each of their pixels. Others can be gathered by where they lie, such as those in somebody's shadow.
/// </summary>
internal sealed class LandMesh
{
    private const int SIDE = 8, CELLS = SIDE * SIDE, PARTS = (int)LandPart.Steep + 1;

    /// <summary>How far upwards a level triangle faces at least.</summary>
    private const float LEVEL = .2f;

    /// <summary>A colour of which no corner is nearer than this, in parts of the range of paint, is not to be seen on a triangle.</summary>
    private const float CLEAR = -.25f;

    /// <summary>The least pixels for a step of paint with which that holds.</summary>
    public const float LEAST_SHARPNESS = .5f / -CLEAR;

    /// <summary>All triangles, and as much room for those that are gathered.</summary>
    private readonly GpuMesh m_mesh;

    /// <summary>A part after the other, and in each a cell after the other.</summary>
    private readonly ushort[] m_indices;
    private readonly int[] m_starts = new int[PARTS * CELLS + 1];
    private readonly ushort[] m_found;
    private readonly Sphere[] m_cells = new Sphere[PARTS * CELLS], m_triangles;

    public LandMesh(ModelMesh mesh)
    {
        var all = Box.empty;
        foreach (ref readonly var corner in mesh.vertices.AsSpan())
            all = all.With(corner.Position(mesh.reach));

        var keys = new int[mesh.triangles];
        var order = new int[mesh.triangles];
        for (var i = 0; i < order.Length; i++)
            (keys[i], order[i]) = (PlaceOf(i), i);
        Array.Sort(keys, order);
        m_indices = new ushort[mesh.indices.Length];
        m_found = new ushort[mesh.indices.Length];
        m_triangles = new Sphere[mesh.triangles];
        for (var i = 0; i < order.Length; i++)
        {
            mesh.indices.AsSpan(order[i] * 3, 3).CopyTo(m_indices.AsSpan(i * 3));
            m_triangles[i] = Around(i * 3, i * 3 + 3);
        }
        for (var place = 0; place < m_cells.Length; place++)
        {
            var end = m_starts[place];
            while (end < m_indices.Length && keys[end / 3] == place)
                end += 3;
            m_cells[place] = Around(m_starts[place], end);
            m_starts[place + 1] = end;
        }
        m_mesh = new(new ModelMesh(mesh.reach, mesh.vertices, [.. m_indices, .. m_found]));

        int PlaceOf(int triangle)
        {
            var (isPainted, middle) = (false, Vector3.Zero);
            Span<Vector3> corners = stackalloc Vector3[3];
            for (var i = 0; i < 3; i++)
            {
                ref readonly var corner = ref mesh.vertices[mesh.indices[triangle * 3 + i]];
                isPainted |= Math.Max(Math.Max(corner.paint3, corner.paint4), Math.Max(corner.paint5, corner.paint6)) > CLEAR * short.MaxValue;
                corners[i] = corner.Position(mesh.reach);
                middle += corners[i] / 3;
            }
            var cell = (middle - all.low) / Vector3.Max(all.high - all.low, new(1e-3f)) * (SIDE - .01f);
            var across = Vector3.Cross(corners[1] - corners[0], corners[2] - corners[0]);
            var part = MathF.Abs(across.Y) < LEVEL * across.Length() ? LandPart.Steep : isPainted ? LandPart.Painted : LandPart.Plain;
            return (int)part * CELLS + (int)cell.Z * SIDE + (int)cell.X;
        }

        Sphere Around(int start, int end)
        {
            var box = Box.empty;
            foreach (var index in m_indices.AsSpan(start, end - start))
                box = box.With(mesh.vertices[index].Position(mesh.reach));
            return new((box.low + box.high) / 2, (box.high - box.low).Length() / 2);
        }
    }

    public float reach => m_mesh.reach;

    /// <summary>Draws some of its parts, and returns how many triangles they have.</summary>
    public int Draw(LandPart first, LandPart last)
    {
        var (start, end) = (m_starts[(int)first * CELLS], m_starts[((int)last + 1) * CELLS]);
        if (end > start)
            m_mesh.Draw(start, end - start);
        return (end - start) / 3;
    }

    /// <summary>Gathers those that lie in an area, and returns how many they are.</summary>
    public (int level, int steep) Find<TArea>(TArea area, in Matrix4x4 place) where TArea : struct, IArea
    {
        var (count, level, scale) = (0, 0, place.Scale());
        for (var cell = 0; cell < m_cells.Length; cell++)
        {
            if (m_starts[cell] == m_starts[cell + 1] || !IsReached(m_cells[cell], place))
                continue;
            for (var i = m_starts[cell]; i < m_starts[cell + 1]; i += 3)
            {
                if (!IsReached(m_triangles[i / 3], place))
                    continue;
                m_indices.AsSpan(i, 3).CopyTo(m_found.AsSpan(count * 3));
                count++;
                level += cell < (int)LandPart.Steep * CELLS ? 1 : 0;
            }
        }
        return (level, count - level);

        bool IsReached(in Sphere sphere, in Matrix4x4 place) => area.Reaches(Vector3.Transform(sphere.middle, place), sphere.radius * scale);
    }

    /// <summary>Draws some of those that were gathered; the level ones come first.</summary>
    public void DrawFound(int first, int count) => m_mesh.Draw(m_found.AsSpan(first * 3, count * 3), m_indices.Length + first * 3);

    public void Unload() => m_mesh.Unload();

    private readonly record struct Sphere(Vector3 middle, float radius);

    private readonly record struct Box(Vector3 low, Vector3 high)
    {
        public static readonly Box empty = new(new(float.MaxValue), new(float.MinValue));

        public Box With(Vector3 point) => new(Vector3.Min(low, point), Vector3.Max(high, point));
    }
}
