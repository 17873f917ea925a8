namespace Content.Models;

using System.Numerics;

/// <summary>
/// Tells how far painted borders would move if a corner of a mesh gave way to its neighbour. On each triangle the distance to
/// a border runs evenly, so a corner is only needed where that changes, and only near the border.
/// </summary>
internal sealed class PaintBorders
{
    private const int CHANNELS = 6, NUMBERS = 15;

    private readonly Vertex[] m_vertices;
    private readonly int[] m_used;                  // channels that have a border on this mesh
    private readonly double[] m_sums;
    private readonly float m_near;

    /// <param name="near">How far from a border the paint still matters.</param>
    public PaintBorders(Vertex[] vertices, float near)
    {
        (m_vertices, m_near) = (vertices, near);
        m_used = [.. Enumerable.Range(0, CHANNELS).Where(channel => vertices.Any(vertex => ValueOf(vertex, channel) > 0) && vertices.Any(vertex => ValueOf(vertex, channel) < 0))];
        m_sums = new double[vertices.Length * m_used.Length * NUMBERS];
    }

    private static float ValueOf(in Vertex vertex, int channel) => channel switch
    {
        0 => vertex.paint.X,
        1 => vertex.paint.Y,
        2 => vertex.paint.Z,
        3 => vertex.paint.W,
        4 => vertex.paintMore.X,
        _ => vertex.paintMore.Y,
    };

    /// <summary>Whether a border crosses the edge between two corners.</summary>
    public bool Cross(int a, int b) => Array.Exists(m_used, channel => ValueOf(m_vertices[a], channel) > 0 != ValueOf(m_vertices[b], channel) > 0);

    public void Add(int a, int b, int c)
    {
        Vector3 place = m_vertices[a].position, e1 = m_vertices[b].position - place, e2 = m_vertices[c].position - place, normal = Vector3.Cross(e1, e2);
        var size = normal.LengthSquared();
        if (size < 1e-20f)
            return;
        for (var i = 0; i < m_used.Length; i++)
        {
            float va = ValueOf(m_vertices[a], m_used[i]), vb = ValueOf(m_vertices[b], m_used[i]), vc = ValueOf(m_vertices[c], m_used[i]);
            var nearest = va > 0 == vb > 0 && vb > 0 == vc > 0 ? MathF.Min(MathF.Abs(va), MathF.Min(MathF.Abs(vb), MathF.Abs(vc))) : 0;
            if (nearest >= m_near)
                continue;
            var part = 1 - nearest / m_near;
            double weight = MathF.Sqrt(size) * part * part;
            var slope = (Vector3.Cross(e2, normal) * (vb - va) + Vector3.Cross(normal, e1) * (vc - va)) / size;
            double start = va - Vector3.Dot(slope, place), x = slope.X, y = slope.Y, z = slope.Z;
            ReadOnlySpan<double> numbers = [x * x, x * y, x * z, y * y, y * z, z * z, start * x, start * y, start * z, start * start, x, y, z, start, 1];
            foreach (var corner in (ReadOnlySpan<int>)[a, b, c])
                for (var n = 0; n < NUMBERS; n++)
                    m_sums[(corner * m_used.Length + i) * NUMBERS + n] += numbers[n] * weight;
        }
    }

    /// <summary>Squared distances by which borders move, times the area on which they do.</summary>
    public double Cost(int from, int into)
    {
        var sum = 0d;
        double x = m_vertices[into].position.X, y = m_vertices[into].position.Y, z = m_vertices[into].position.Z;
        for (var i = 0; i < m_used.Length; i++)
        {
            double value = ValueOf(m_vertices[into], m_used[i]);
            foreach (var corner in (ReadOnlySpan<int>)[from, into])
            {
                var n = m_sums.AsSpan((corner * m_used.Length + i) * NUMBERS, NUMBERS);
                if (n[14] == 0)
                    continue;
                sum += n[0] * x * x + 2 * n[1] * x * y + 2 * n[2] * x * z + n[3] * y * y + 2 * n[4] * y * z + n[5] * z * z
                    + 2 * (n[6] * x + n[7] * y + n[8] * z) + n[9] - 2 * value * (n[10] * x + n[11] * y + n[12] * z + n[13]) + value * value * n[14];
            }
        }
        return Math.Max(0, sum);
    }

    public void Merge(int from, int into)
    {
        var length = m_used.Length * NUMBERS;
        for (var n = 0; n < length; n++)
            m_sums[into * length + n] += m_sums[from * length + n];
    }
}
