namespace Content.Models;

using System.Numerics;

/// <summary>
/// The sheets of a surface within one cell of the grid, each with a vertex of its own. Most cells have one; where two bodies
/// nearly touch there are two, which would otherwise grow together.
/// </summary>
internal sealed class CellSheets
{
    /// <summary>By the corners that lie inside, a bit for each.</summary>
    public static readonly CellSheets[] all = [.. Enumerable.Range(0, 256).Select(inside => new CellSheets(inside))];

    public readonly int count;
    private readonly int[] m_sheetAt = new int[8 * 3];      // by the corner where an edge of the cell begins, and its axis; -1 without a crossing

    private CellSheets(int inside)
    {
        Array.Fill(m_sheetAt, -1);
        var group = GroupCorners(inside);
        var sheets = new List<(int, int)>();
        for (int corner = 0; corner < 8; corner++)
            for (int axis = 0; axis < 3; axis++)
            {
                int end = corner | 1 << axis;
                if (end == corner || (inside >> corner & 1) == (inside >> end & 1))
                    continue;
                // A sheet divides one group of corners inside from one outside.
                var sheet = (inside >> corner & 1) != 0 ? (group[corner], group[end]) : (group[end], group[corner]);
                if (!sheets.Contains(sheet))
                    sheets.Add(sheet);
                m_sheetAt[corner * 3 + axis] = sheets.IndexOf(sheet);
            }
        count = sheets.Count;
    }

    public int SheetAt(int corner, int axis) => m_sheetAt[corner * 3 + axis];

    /// <summary>The vertex of a sheet lies in the middle of the places where it crosses the edges of the cell.</summary>
    public Vector3 MiddleOfCrossings(int sheet, Span<float> distances)
    {
        var sum = Vector3.Zero;
        int crossings = 0;
        for (int i = 0; i < m_sheetAt.Length; i++)
        {
            if (m_sheetAt[i] != sheet)
                continue;
            int corner = i / 3, axis = i % 3;
            float part = distances[corner] / (distances[corner] - distances[corner | 1 << axis]);
            sum += new Vector3((corner & 1) + (axis == 0 ? part : 0), (corner >> 1 & 1) + (axis == 1 ? part : 0), (corner >> 2) + (axis == 2 ? part : 0));
            crossings++;
        }
        return sum / crossings;
    }

    /// <summary>Corners on the same side that are joined along edges of the cell share a number.</summary>
    private static int[] GroupCorners(int inside)
    {
        int[] group = [0, 1, 2, 3, 4, 5, 6, 7];
        for (int pass = 0; pass < 4; pass++)
            for (int corner = 0; corner < 8; corner++)
                for (int axis = 0; axis < 3; axis++)
                {
                    int other = corner ^ 1 << axis;
                    if ((inside >> corner & 1) == (inside >> other & 1))
                        group[corner] = group[other] = Math.Min(group[corner], group[other]);
                }
        return group;
    }
}
