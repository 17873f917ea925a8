namespace Engine;

/// <summary>
/// Goes over a mesh from triangle to triangle. Across an open edge mostly lies a new corner or one of two that the walk has just
/// passed, so hardly anything has to be stored about a triangle. Whoever writes a mesh and whoever reads it take the same walk;
/// a guide tells what lies ahead.
/// </summary>
internal sealed class TriangleWalk
{
    /// <summary>In place of a corner: one that has not been met yet; none, since the mesh ends here.</summary>
    public const int NEW = -1, NONE = -2;

    public interface IGuide
    {
        /// <summary>The next corner of a triangle to which no open edge leads.</summary>
        int Begin();

        /// <summary>The third corner of the triangle across an edge, often one of those beside it.</summary>
        int Cross(int from, int to, int left, int right);
    }

    /// <summary>
    /// Where a corner was met: across the edge from a to b of a triangle with the third corner c. Where a part of the mesh begins,
    /// all three are the corner before it, of the very first one itself.
    /// </summary>
    public readonly record struct Origin(ushort a, ushort b, ushort c);

    /// <summary>A side of a triangle that was passed. Open edges lie in rings, so that each knows its neighbours.</summary>
    private struct Edge
    {
        public int from, to, opposite, before, after;
        public bool isOpen;
    }

    /// <summary>The open ones and those that closed since they were put on the list of what lies ahead. Places of others are used again.</summary>
    private Edge[] m_edges = new Edge[64];
    private readonly Stack<int> m_free = new(), m_ahead = new();
    private readonly int[] m_lastInto;
    private int m_edgeCount, m_indexCount, m_cornerCount;

    public readonly ushort[] indices;

    /// <summary>One for each corner, in the order in which they were met.</summary>
    public readonly Origin[] origins;

    public TriangleWalk(int corners, int triangles)
    {
        m_lastInto = new int[corners];
        indices = new ushort[triangles * 3];
        origins = new Origin[corners];
    }

    public void Run<T>(ref T guide) where T : IGuide
    {
        while (m_indexCount < indices.Length)
        {
            var (a, b, c) = (Begin(ref guide), Begin(ref guide), Begin(ref guide));
            Add(a, b, c);
            var (first, second, third) = (Open(a, b, c), Open(b, c, a), Open(c, a, b));
            Join(first, second);
            Join(second, third);
            Join(third, first);
            m_ahead.Push(third);
            m_ahead.Push(second);
            m_ahead.Push(first);
            while (m_ahead.TryPop(out var edge))
            {
                if (m_edges[edge].isOpen)
                    Cross(edge, ref guide);
                m_free.Push(edge);
            }
        }
    }

    private int Begin<T>(ref T guide) where T : IGuide
    {
        var (corner, before) = (guide.Begin(), (ushort)Math.Max(0, m_cornerCount - 1));
        return corner == NEW ? Meet(new(before, before, before)) : corner;
    }

    private void Cross<T>(int number, ref T guide) where T : IGuide
    {
        var edge = m_edges[number];
        ref readonly var before = ref m_edges[edge.before];
        ref readonly var after = ref m_edges[edge.after];
        m_edges[number].isOpen = false;
        var left = before.isOpen && before.to == edge.from ? before.from : NONE;
        var right = after.isOpen && after.from == edge.to ? after.to : NONE;
        var corner = guide.Cross(edge.from, edge.to, left, right);
        if (corner == NONE)
        {
            Join(edge.before, edge.after);
            return;
        }
        if (corner == left)
            Close(edge.before, number, Open(corner, edge.to, edge.from));
        else if (corner == right)
            Close(number, edge.after, Open(edge.from, corner, edge.to));
        else
            Part(number, corner == NEW ? corner = Meet(new((ushort)edge.from, (ushort)edge.to, (ushort)edge.opposite)) : corner);
        Add(edge.to, edge.from, corner);
    }

    /// <summary>A triangle fills the gap between two edges, so one takes their place.</summary>
    private void Close(int first, int last, int edge)
    {
        var (before, after) = (m_edges[first].before, m_edges[last].after);
        m_edges[first].isOpen = m_edges[last].isOpen = false;
        Join(before == last ? edge : before, edge);
        Join(edge, before == last ? edge : after);
        // The last gap of a ring closes from both sides.
        (before, after) = (m_edges[edge].before, m_edges[edge].after);
        if (AreTwins(edge, after))
            Join(before, m_edges[after].after);
        else if (AreTwins(edge, before))
            Join(m_edges[before].before, after);
        m_ahead.Push(edge);
    }

    /// <summary>Two edges take the place of one. If they meet others at their corner, a ring falls into two, or two become one.</summary>
    private void Part(int number, int corner)
    {
        var (edge, met) = (m_edges[number], m_lastInto[corner]);
        var meets = m_edges[met].isOpen && m_edges[met].to == corner && corner != edge.from && corner != edge.to;
        var (there, back) = (Open(edge.from, corner, edge.to), Open(corner, edge.to, edge.from));
        Join(edge.before == number ? back : edge.before, there);
        Join(back, edge.after == number ? there : edge.after);
        if (meets)
            Join(there, m_edges[met].after);
        Join(meets ? met : there, back);
        m_ahead.Push(there);
        m_ahead.Push(back);
    }

    private bool AreTwins(int number, int other)
    {
        ref var edge = ref m_edges[number];
        ref var twin = ref m_edges[other];
        if (!twin.isOpen || edge.from != twin.to || edge.to != twin.from)
            return false;
        edge.isOpen = twin.isOpen = false;
        return true;
    }

    private int Meet(Origin origin)
    {
        origins[m_cornerCount] = origin;
        return m_cornerCount++;
    }

    private int Open(int from, int to, int opposite)
    {
        if (!m_free.TryPop(out var edge))
            edge = m_edgeCount++;
        if (edge == m_edges.Length)
            Array.Resize(ref m_edges, edge * 2);
        m_edges[edge] = new() { from = from, to = to, opposite = opposite, isOpen = true };
        return m_lastInto[to] = edge;
    }

    private void Join(int edge, int next) => (m_edges[edge].after, m_edges[next].before) = (next, edge);

    private void Add(int a, int b, int c)
    {
        (indices[m_indexCount], indices[m_indexCount + 1], indices[m_indexCount + 2]) = ((ushort)a, (ushort)b, (ushort)c);
        m_indexCount += 3;
    }
}
