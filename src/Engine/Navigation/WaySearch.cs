namespace Engine;

/// <summary>Finds the shortest way over cells (A*).</summary>
/// <param name="regions">0 can't be walked on, as all outermost cells can't: so every step leads to a cell.</param>
internal sealed class WaySearch(ushort[] regions, int width)
{
    private const float DIAGONAL = 1.41421356f;

    private static readonly (int x, int z, float length)[] s_steps =
        [(1, 0, 1), (-1, 0, 1), (0, 1, 1), (0, -1, 1), (1, 1, DIAGONAL), (1, -1, DIAGONAL), (-1, 1, DIAGONAL), (-1, -1, DIAGONAL)];

    private readonly float[] m_cost = new float[regions.Length];
    private readonly int[] m_from = new int[regions.Length];
    private readonly PriorityQueue<int, float> m_open = new();
    private readonly List<int> m_way = [];

    /// <summary>In which search a cell was reached last. PERF: so nothing has to be cleared between two.</summary>
    private readonly int[] m_reached = new int[regions.Length];
    private int m_search;

    /// <summary>The cells after the first one. The list is used again.</summary>
    /// <param name="to">In the same region.</param>
    public List<int> Find(int from, int to)
    {
        Search(from, to);
        m_way.Clear();
        for (var cell = to; cell != from; cell = m_from[cell])
            m_way.Add(cell);
        m_way.Reverse();
        return m_way;
    }

    private void Search(int from, int to)
    {
        m_search++;
        m_open.Clear();
        Reach(from, from, 0);
        while (m_open.TryDequeue(out var cell, out var rank) && cell != to)
        {
            if (rank > m_cost[cell] + Estimate(cell) + 0.01f)
                continue; // a shorter way there has been found since
            foreach (var (x, z, length) in s_steps)
            {
                var next = cell + x + z * width;
                // No way squeezes between two corners that touch.
                if (regions[next] == 0 || regions[cell + x] == 0 || regions[cell + z * width] == 0)
                    continue;
                var cost = m_cost[cell] + length;
                if (m_reached[next] != m_search || cost < m_cost[next])
                    Reach(next, cell, cost);
            }
        }

        void Reach(int cell, int before, float cost)
        {
            (m_reached[cell], m_from[cell], m_cost[cell]) = (m_search, before, cost);
            m_open.Enqueue(cell, cost + Estimate(cell));
        }

        float Estimate(int cell)
        {
            var (x, z) = (Math.Abs(to % width - cell % width), Math.Abs(to / width - cell / width));
            return Math.Max(x, z) + Math.Min(x, z) * (DIAGONAL - 1);
        }
    }
}
