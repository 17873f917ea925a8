namespace Desktop.Drawing3D;

using System.Numerics;
using Engine;

/// <summary>
/// A piece of land on the graphics card. Its triangles are sorted, so that most of them can do without what costs time at each of
/// their pixels: paint beside the first colours, and the shadows of who moves.
/// </summary>
internal sealed class LandMesh
{
    private const int SIDE = 8, CELLS = SIDE * SIDE;

    /// <summary>A colour of which no corner is nearer than this, in parts of the range of paint, is not to be seen on a triangle.</summary>
    private const float CLEAR = -.25f;

    /// <summary>The least pixels for a step of paint with which that holds.</summary>
    public const float LEAST_SHARPNESS = .5f / -CLEAR;

    private readonly GpuMesh m_mesh;

    /// <summary>First those without paint, a cell after the other, then the painted ones.</summary>
    private readonly int[] m_starts = new int[2 * CELLS + 1];

    /// <summary>Around the triangles of a cell.</summary>
    private readonly (Vector3 middle, float radius)[] m_spheres = new (Vector3, float)[2 * CELLS];

    public LandMesh(ModelMesh mesh)
    {
        var (min, max) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        foreach (ref readonly var corner in mesh.vertices.AsSpan())
            (min, max) = (Vector3.Min(min, corner.Position(mesh.reach)), Vector3.Max(max, corner.Position(mesh.reach)));

        var keys = new int[mesh.triangles];
        var order = new int[mesh.triangles];
        for (var i = 0; i < order.Length; i++)
            (keys[i], order[i]) = (PlaceOf(i), i);
        Array.Sort(keys, order);
        var indices = new ushort[mesh.indices.Length];
        for (var i = 0; i < order.Length; i++)
            mesh.indices.AsSpan(order[i] * 3, 3).CopyTo(indices.AsSpan(i * 3));
        for (var place = 0; place < m_spheres.Length; place++)
        {
            var end = m_starts[place];
            var (low, high) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
            for (; end < indices.Length && keys[end / 3] == place; end++)
            {
                var corner = mesh.vertices[indices[end]].Position(mesh.reach);
                (low, high) = (Vector3.Min(low, corner), Vector3.Max(high, corner));
            }
            m_starts[place + 1] = end;
            m_spheres[place] = ((low + high) / 2, (high - low).Length() / 2);
        }
        m_mesh = new(new ModelMesh(mesh.reach, mesh.vertices, indices));

        int PlaceOf(int triangle)
        {
            var (isPainted, middle) = (false, Vector3.Zero);
            for (var i = 0; i < 3; i++)
            {
                ref readonly var corner = ref mesh.vertices[mesh.indices[triangle * 3 + i]];
                isPainted |= Math.Max(Math.Max(corner.paint3, corner.paint4), Math.Max(corner.paint5, corner.paint6)) > CLEAR * short.MaxValue;
                middle += corner.Position(mesh.reach) / 3;
            }
            var cell = (middle - min) / Vector3.Max(max - min, new(1e-3f)) * (SIDE - .01f);
            return (isPainted ? CELLS : 0) + (int)cell.Z * SIDE + (int)cell.X;
        }
    }

    public float reach => m_mesh.reach;

    /// <summary>The cells on which a shadow may lie, a bit for each.</summary>
    public (ulong plain, ulong painted) FindShadows(MovingShadows shadows, in Matrix4x4 place)
    {
        var (plain, painted) = (0ul, 0ul);
        for (var cell = 0; cell < CELLS; cell++)
        {
            plain |= IsShaded(cell, place) ? 1ul << cell : 0;
            painted |= IsShaded(CELLS + cell, place) ? 1ul << cell : 0;
        }
        return (plain, painted);

        bool IsShaded(int i, in Matrix4x4 place) =>
            m_starts[i] < m_starts[i + 1] && shadows.Reach(Vector3.Transform(m_spheres[i].middle, place), m_spheres[i].radius * place.Scale());
    }

    /// <summary>Draws some of the cells and returns how many triangles they have.</summary>
    public int Draw(bool isPainted, ulong cells)
    {
        var (first, drawn) = (isPainted ? CELLS : 0, 0);
        for (var cell = 0; cell < CELLS; cell++)
        {
            var start = m_starts[first + cell];
            while (cell < CELLS && (cells >> cell & 1) != 0)
                cell++;
            var count = m_starts[first + cell] - start;
            if (count > 0)
                m_mesh.Draw(start, count);
            drawn += count / 3;
        }
        return drawn;
    }

    public void Unload() => m_mesh.Unload();
}
