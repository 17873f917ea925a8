namespace Kelvo.Battle.Damage;

/// <summary>Finds room for the numbers that pop up over a body, so that each can be read, and the body's face too.</summary>
public static class NumberPlace
{
    /// <summary>What the row of waves takes at the top of the screen.</summary>
    private const float TOP = 72;

    /// <summary>So far a number rises before it fades.</summary>
    private const float RISE = 34;

    /// <summary>Between a gauge and the number beside it, which pops up larger than it stays.</summary>
    private const float GAP = 8;

    private const int ROWS = 3, COLUMNS = 3;

    /// <summary>Steps to the side of a gauge and down. Right below it would be the face.</summary>
    private static readonly (int side, int row)[] s_beside = [(1, 0), (-1, 0), (2, 0), (-2, 0), (2, 1), (-2, 1), (3, 0), (-3, 0), (3, 1), (-3, 1), (4, 0), (-4, 0), (2, 2), (-2, 2), (3, 2), (-3, 2), (5, 0), (-5, 0)];

    /// <param name="taken">By numbers that are still to be seen.</param>
    /// <returns>The middle of the number.</returns>
    public static Vector2 Find(Vector2 size, Rect gauge, List<Rect> taken)
    {
        for (var row = 0; row < ROWS && gauge.yMax + (row + 1) * size.Y + RISE < Screen.height - TOP; row++)
            for (var column = 0; column < COLUMNS; column++)
                if (IsFree(new(gauge.center.X + Side(column) * size.X, gauge.yMax + (row + .5f) * size.Y)) is { } above)
                    return above;
        // The head of a large body reaches up to the edge: then beside its gauge, and rather beside the head than far away.
        foreach (var (side, row) in s_beside)
            if (IsFree(Beside(side, row)) is { } place)
                return place;
        return Beside(1, 0);

        Vector2 Beside(int side, int row) => new(
            gauge.center.X + MathF.Sign(side) * (gauge.width / 2 + GAP + (Math.Abs(side) - .5f) * size.X),
            MathF.Min(gauge.center.Y, Screen.height - TOP - size.Y / 2) - RISE / 2 - row * size.Y);

        Vector2? IsFree(Vector2 middle)
        {
            var area = new Rect(middle - size / 2, size);
            if (area.x < 0 || area.xMax > Screen.width)
                return null;
            foreach (var other in taken)
                if ((other with { height = other.height + RISE }).Overlaps(area))
                    return null;
            return middle;
        }
    }

    /// <summary>0, 1, -1, 2, -2 and so on.</summary>
    private static int Side(int column) => (column + 1) / 2 * (column % 2 == 1 ? 1 : -1);
}
