/*
 * Puts the children into equal cells, row by row. Measuring and arranging both take their column
 * count from the width through Columns, so they agree only when given the same width.
 */
namespace Engine;

using System.Numerics;

/// <summary>Cells of one size in rows, from the upper left.</summary>
public sealed class GridLayout : LayoutGroup
{
    [Authored] private Vector2 m_cellSize = new(100);
    [Authored] private Vector2 m_spacing;
    [Authored] private int m_columnCount;

    public Vector2 cellSize { get => m_cellSize; set => Set(ref m_cellSize, value); }
    public Vector2 spacing { get => m_spacing; set => Set(ref m_spacing, value); }

    /// <summary>0 takes as many as the width holds.</summary>
    public int columnCount { get => m_columnCount; set => Set(ref m_columnCount, value); }

    private protected override Vector2 MeasureChildren(float width)
    {
        var (count, index) = (0, 0);
        while (NextChild(ref index) != null)
            count++;
        if (count == 0)
            return default;
        var columns = Columns(width);
        // Rounds the rows up: 7 children in 3 columns give (7 + 2) / 3 = 3 rows.
        var cells = new Vector2(Math.Min(count, columns), (count + columns - 1) / columns);
        return cells * (m_cellSize + m_spacing) - m_spacing;
    }

    private protected override void ArrangeChildren(Vector2 corner, Vector2 inner)
    {
        var start = corner + (inner - MeasureChildren(inner.X)) * alignment.Share();
        var columns = Columns(inner.X);
        var (place, index) = (0, 0);
        for (var child = NextChild(ref index); child != null; child = NextChild(ref index), place++)
            child.Place(start + new Vector2(place % columns, place / columns) * (m_cellSize + m_spacing), m_cellSize);
    }

    /// <summary>
    /// A row has one spacing less than cells, so one is added before dividing: width 320 with cells
    /// of 100 and spacing 10 gives 330 / 110 = 3. The 0.01 keeps rounding from losing a column that
    /// just fits.
    /// </summary>
    private int Columns(float width) =>
        m_columnCount > 0 ? m_columnCount : Math.Max(1, (int)((width + m_spacing.X + 0.01f) / Math.Max(1, m_cellSize.X + m_spacing.X)));
}
