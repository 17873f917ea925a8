namespace Content.Models;

using System.Numerics;

/// <summary>Finds the outlines of everything where a function is positive, on a grid around the origin.</summary>
public sealed class Contours
{
    private readonly Vector2 m_size;
    private readonly int m_columns, m_rows;
    private readonly float[] m_values;

    public Contours(Vector2 size, float step, Func<Vector2, float> value)
    {
        m_size = size;
        // One row of nothing all around closes what reaches the edge.
        (m_columns, m_rows) = ((int)(size.X / step) + 3, (int)(size.Y / step) + 3);
        m_values = new float[m_columns * m_rows];
        Parallel.For(0, m_values.Length, i =>
        {
            int column = i % m_columns, row = i / m_columns;
            m_values[i] = column == 0 || row == 0 || column == m_columns - 1 || row == m_rows - 1 ? -.001f : value(Place(column, row));
        });
    }

    private Vector2 Place(float column, float row) =>
        new(Math.Clamp((column - 1) / (m_columns - 3), 0, 1) * m_size.X - m_size.X / 2, Math.Clamp((row - 1) / (m_rows - 3), 0, 1) * m_size.Y - m_size.Y / 2);

    public List<Vector2[]> Trace()
    {
        // Each cell that the border crosses adds pieces that lead from one of its edges to another.
        var next = new Dictionary<(int cell, bool isUp), (int cell, bool isUp)>();
        for (var row = 0; row < m_rows - 1; row++)
            for (var column = 0; column < m_columns - 1; column++)
                AddPieces(row * m_columns + column, next);

        var outlines = new List<Vector2[]>();
        while (next.Count > 0)
        {
            var outline = new List<Vector2>();
            var edge = next.Keys.First();
            while (next.Remove(edge, out var following))
            {
                outline.Add(Crossing(edge));
                edge = following;
            }
            outlines.Add(Straighten(outline));
        }
        outlines.RemoveAll(outline => outline.Length < 3);
        return outlines;
    }

    private void AddPieces(int cell, Dictionary<(int, bool), (int, bool)> next)
    {
        bool a = m_values[cell] > 0, b = m_values[cell + 1] > 0, c = m_values[cell + m_columns + 1] > 0, d = m_values[cell + m_columns] > 0;
        (int, bool) lower = (cell, false), upper = (cell + m_columns, false), left = (cell, true), right = (cell + 1, true);
        // Inside lies to the left of each piece.
        switch ((a ? 1 : 0) + (b ? 2 : 0) + (c ? 4 : 0) + (d ? 8 : 0))
        {
            case 1: next[lower] = left; break;
            case 2: next[right] = lower; break;
            case 3: next[right] = left; break;
            case 4: next[upper] = right; break;
            case 5: next[lower] = left; next[upper] = right; break;
            case 6: next[upper] = lower; break;
            case 7: next[upper] = left; break;
            case 8: next[left] = upper; break;
            case 9: next[lower] = upper; break;
            case 10: next[right] = lower; next[left] = upper; break;
            case 11: next[right] = upper; break;
            case 12: next[left] = right; break;
            case 13: next[lower] = right; break;
            case 14: next[left] = lower; break;
        }
    }

    private Vector2 Crossing((int cell, bool isUp) edge)
    {
        int column = edge.cell % m_columns, row = edge.cell / m_columns;
        float from = m_values[edge.cell], to = m_values[edge.cell + (edge.isUp ? m_columns : 1)], part = from / (from - to);
        return edge.isUp ? Place(column, row + part) : Place(column + part, row);
    }

    /// <summary>Leaves out corners that hardly bend the outline.</summary>
    private static Vector2[] Straighten(List<Vector2> outline)
    {
        const float TOLERANCE = .06f;
        var kept = new List<Vector2>();
        for (var i = 0; i < outline.Count; i++)
        {
            if (kept.Count == 0)
            {
                kept.Add(outline[i]);
                continue;
            }
            var (from, to) = (kept[^1], outline[(i + 1) % outline.Count]);
            var axis = to - from;
            var isStraight = true;
            for (var k = i; k >= 0 && outline[k] != from && isStraight; k--)
                isStraight = axis.LengthSquared() > 1e-8f && MathF.Abs((outline[k].X - from.X) * axis.Y - (outline[k].Y - from.Y) * axis.X) / axis.Length() < TOLERANCE;
            if (!isStraight)
                kept.Add(outline[i]);
        }
        return [.. kept];
    }
}
