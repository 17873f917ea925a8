namespace Desktop.Drawing3D;

using System.Numerics;
using Engine;

/// <summary>
/// A piece of land on the graphics card. Its triangles are sorted, so that most of them can do without paint, which costs time at
/// each of their pixels. Those on which the shadow of somebody may lie are gathered anew for each picture.
/// </summary>
internal sealed class LandMesh
{
    private const int SIDE = 8, CELLS = SIDE * SIDE;

    /// <summary>A colour of which no corner is nearer than this, in parts of the range of paint, is not to be seen on a triangle.</summary>
    private const float CLEAR = -.25f;

    /// <summary>The least pixels for a step of paint with which that holds.</summary>
    public const float LEAST_SHARPNESS = .5f / -CLEAR;

    /// <summary>All triangles, and as much room for those in the shadow.</summary>
    private readonly GpuMesh m_mesh;

    /// <summary>First those without paint, a cell after the other, then the painted ones.</summary>
    private readonly ushort[] m_indices;
    private readonly int[] m_starts = new int[2 * CELLS + 1];
    private readonly ushort[] m_shaded;
    private int m_shadedCount;
    private readonly Sphere[] m_cells = new Sphere[2 * CELLS], m_triangles;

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
        m_shaded = new ushort[mesh.indices.Length];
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
        m_mesh = new(new ModelMesh(mesh.reach, mesh.vertices, [.. m_indices, .. m_shaded]));

        int PlaceOf(int triangle)
        {
            var (isPainted, middle) = (false, Vector3.Zero);
            for (var i = 0; i < 3; i++)
            {
                ref readonly var corner = ref mesh.vertices[mesh.indices[triangle * 3 + i]];
                isPainted |= Math.Max(Math.Max(corner.paint3, corner.paint4), Math.Max(corner.paint5, corner.paint6)) > CLEAR * short.MaxValue;
                middle += corner.Position(mesh.reach) / 3;
            }
            var cell = (middle - all.low) / Vector3.Max(all.high - all.low, new(1e-3f)) * (SIDE - .01f);
            return (isPainted ? CELLS : 0) + (int)cell.Z * SIDE + (int)cell.X;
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

    /// <summary>Draws those with or without paint, and returns how many they are.</summary>
    public int Draw(bool isPainted)
    {
        var (start, end) = isPainted ? (m_starts[CELLS], m_indices.Length) : (0, m_starts[CELLS]);
        if (end > start)
            m_mesh.Draw(start, end - start);
        return (end - start) / 3;
    }

    /// <summary>Gathers those on which a shadow may lie, and returns how many they are.</summary>
    public int FindShaded(MovingShadows shadows, bool onlyChanged, in Matrix4x4 place)
    {
        var scale = place.Scale();
        m_shadedCount = 0;
        for (var cell = 0; cell < m_cells.Length; cell++)
        {
            if (m_starts[cell] == m_starts[cell + 1] || !IsShaded(m_cells[cell], place))
                continue;
            for (var i = m_starts[cell]; i < m_starts[cell + 1]; i += 3)
            {
                if (!IsShaded(m_triangles[i / 3], place))
                    continue;
                m_indices.AsSpan(i, 3).CopyTo(m_shaded.AsSpan(m_shadedCount));
                m_shadedCount += 3;
            }
        }
        return m_shadedCount / 3;

        bool IsShaded(in Sphere sphere, in Matrix4x4 place) => shadows.Reach(Vector3.Transform(sphere.middle, place), sphere.radius * scale, onlyChanged);
    }

    public void DrawShaded() => m_mesh.Draw(m_shaded.AsSpan(0, m_shadedCount), m_indices.Length);

    public void Unload() => m_mesh.Unload();

    private readonly record struct Sphere(Vector3 middle, float radius);

    private readonly record struct Box(Vector3 low, Vector3 high)
    {
        public static readonly Box empty = new(new(float.MaxValue), new(float.MinValue));

        public Box With(Vector3 point) => new(Vector3.Min(low, point), Vector3.Max(high, point));
    }
}
