namespace Engine;

using System.Numerics;

/// <summary>Cuts a sprite into the quads that show it stretched, in part, or as a sector.</summary>
internal readonly struct SpriteShape(DrawList list, Matrix3x2 place, Sprite? sprite, Color color)
{
    private readonly DrawList m_list = list;
    private readonly Matrix3x2 m_place = place;
    private readonly Sprite? m_sprite = sprite;
    private readonly Color m_color = color;

    /// <summary>Fills an area; edges that the sprite keeps are not stretched.</summary>
    public void Add(Rect area)
    {
        if (area.width <= 0 || area.height <= 0)
            return;
        Span<Tile> tiles = stackalloc Tile[9];
        foreach (var tile in tiles[..Cut(area, tiles)])
        {
            if (m_sprite is { repeats: true } && !tile.isMiddle)
                AddRepeated(tile);
            else
                Add(tile.from, tile.to, tile);
        }
    }

    /// <summary>Shows the pattern of an edge as often as comes nearest to its own size.</summary>
    private void AddRepeated(in Tile tile)
    {
        var own = Vector2.Abs(tile.uvTo - tile.uvFrom) * new Vector2(m_sprite!.texture.width, m_sprite.texture.height) / m_sprite.pixelsPerUnit;
        var size = tile.to - tile.from;
        var (columns, rows) = (Math.Max(1, (int)MathF.Round(size.X / own.X)), Math.Max(1, (int)MathF.Round(size.Y / own.Y)));
        var step = size / new Vector2(columns, rows);
        for (var i = 0; i < columns * rows; i++)
        {
            var from = tile.from + step * new Vector2(i % columns, i / columns);
            Add(from, from + step, tile with { from = from, to = from + step });
        }
    }

    /// <summary>Shows only one part of what would fill the area.</summary>
    public void AddPart(Rect area, Rect part)
    {
        if (part.width <= 0 || part.height <= 0)
            return;
        Span<Tile> tiles = stackalloc Tile[9];
        // Where the part reaches the edge of the area, the shadow outside is shown too.
        var from = new Vector2(part.x > area.x ? part.x : float.NegativeInfinity, part.y > area.y ? part.y : float.NegativeInfinity);
        var to = new Vector2(part.xMax < area.xMax ? part.xMax : float.PositiveInfinity, part.yMax < area.yMax ? part.yMax : float.PositiveInfinity);
        foreach (var tile in tiles[..Cut(area, tiles)])
        {
            var (min, max) = (Vector2.Max(tile.from, from), Vector2.Min(tile.to, to));
            if (min.X < max.X && min.Y < max.Y)
                Add(min, max, tile);
        }
    }

    /// <summary>Shows a share of a full turn about the middle, beginning at the top.</summary>
    public void AddSector(Rect area, float share, bool isClockwise)
    {
        if (share >= 1)
        {
            Add(area);
            return;
        }
        if (share <= 0 || area.width <= 0 || area.height <= 0)
            return;
        Span<Tile> tiles = stackalloc Tile[9];
        var count = Cut(area, tiles);
        var turn = isClockwise ? 1 : -1;
        // A wedge of up to half a turn is what two straight cuts leave over.
        for (var start = 0f; start < share; start += 0.5f)
            foreach (var tile in tiles[..count])
                AddWedge(tile, area.center, Direction(start * turn), Direction(MathF.Min(share, start + 0.5f) * turn), turn);
    }

    private static Vector2 Direction(float turns)
    {
        var (sin, cos) = MathF.SinCos(turns * MathF.Tau);
        return new(sin, cos);
    }

    private void AddWedge(in Tile tile, Vector2 center, Vector2 first, Vector2 last, int turn)
    {
        Span<Vector2> points = stackalloc Vector2[8];
        Span<Vector2> rest = stackalloc Vector2[8];
        (points[0], points[1], points[2], points[3]) = (tile.from, new(tile.from.X, tile.to.Y), tile.to, new(tile.to.X, tile.from.Y));
        var count = CutOff(points[..4], center, new Vector2(first.Y, -first.X) * turn, rest);
        count = CutOff(rest[..count], center, new Vector2(-last.Y, last.X) * turn, points);
        for (var i = 1; i + 1 < count; i += 2)
            Add(points[0], points[i], points[i + 1], points[Math.Min(i + 2, count - 1)], tile);
    }

    /// <summary>What remains of a convex shape on the side of a line to which the normal points.</summary>
    private static int CutOff(ReadOnlySpan<Vector2> shape, Vector2 through, Vector2 normal, Span<Vector2> rest)
    {
        var count = 0;
        for (var i = 0; i < shape.Length; i++)
        {
            var (here, next) = (shape[i], shape[(i + 1) % shape.Length]);
            var (depth, nextDepth) = (Vector2.Dot(here - through, normal), Vector2.Dot(next - through, normal));
            if (depth >= 0)
                rest[count++] = here;
            if (depth > 0 && nextDepth < 0 || depth < 0 && nextDepth > 0)
                rest[count++] = Vector2.Lerp(here, next, depth / (depth - nextDepth));
        }
        return count;
    }

    /// <summary>Divides the sprite into the pieces between its borders, laid out over the area and its overhang.</summary>
    private int Cut(Rect area, Span<Tile> tiles)
    {
        if (m_sprite == null)
        {
            tiles[0] = new(area.min, area.max, default, default, isMiddle: true);
            return 1;
        }

        var unit = UnitOf(m_sprite, area);
        var (source, border, overhang) = (m_sprite.area, m_sprite.border, m_sprite.overhang);
        var texture = new Vector2(m_sprite.texture.width, m_sprite.texture.height);
        var min = area.min - new Vector2(overhang.left, overhang.bottom) * unit;
        var max = area.max + new Vector2(overhang.right, overhang.top) * unit;

        Span<float> x = stackalloc float[4], y = stackalloc float[4], u = stackalloc float[4], v = stackalloc float[4];
        var columns = Divide(min.X, max.X, border.left * unit, border.right * unit, x);
        var rows = Divide(min.Y, max.Y, border.bottom * unit, border.top * unit, y);
        if (!m_sprite.repeats)
        {
            CloseGap(x[..(columns + 1)], (source.width - border.left - border.right) * unit);
            CloseGap(y[..(rows + 1)], (source.height - border.top - border.bottom) * unit);
        }
        _ = Divide(source.x, source.xMax, border.left, border.right, u);
        _ = Divide(source.yMax, source.y, -border.bottom, -border.top, v);
        if (border.isEmpty)
        {
            // A strip that is drawn out must not fade into what lies beside it on the texture, nor on its smaller copies.
            const float INSET = 2;
            var stretch = (max - min) / (new Vector2(source.width, source.height) * unit);
            if (stretch.X > 2 && source.width > 4 * INSET)
                (u[0], u[1]) = (u[0] + INSET, u[1] - INSET);
            if (stretch.Y > 2 && source.height > 4 * INSET)
                (v[0], v[1]) = (v[0] - INSET, v[1] + INSET);
        }

        var count = 0;
        for (var row = 0; row < rows; row++)
            for (var column = 0; column < columns; column++)
            {
                var isMiddle = columns == 3 && rows == 3 && column == 1 && row == 1;
                if (x[column] < x[column + 1] && y[row] < y[row + 1] && !(isMiddle && m_sprite.isHollow))
                    tiles[count++] = new(new(x[column], y[row]), new(x[column + 1], y[row + 1]),
                        new Vector2(u[column], v[row]) / texture, new Vector2(u[column + 1], v[row + 1]) / texture, isMiddle);
            }
        return count;
    }

    /// <summary>How large a pixel of the sprite's borders and overhang is drawn.</summary>
    private static float UnitOf(Sprite sprite, Rect area)
    {
        var unit = 1 / sprite.pixelsPerUnit;
        var (border, overhang) = (sprite.border, sprite.overhang);
        if (border.isEmpty)
        {
            // Without borders the overhang grows with the rest.
            var inner = sprite.size;
            return inner.X > 0 && inner.Y > 0 ? MathF.Min(area.width / inner.X, area.height / inner.Y) * unit : unit;
        }
        // In an area that is smaller than two edges together they shrink, without losing their shape.
        var edges = new Vector2(border.left + border.right - overhang.left - overhang.right, border.top + border.bottom - overhang.top - overhang.bottom) * unit;
        return unit * MathF.Min(1, MathF.Min(edges.X > 0 ? area.width / edges.X : 1, edges.Y > 0 ? area.height / edges.Y : 1));
    }

    /// <summary>Fills in the borders between the pieces along one side; one piece when nothing has to keep its size.</summary>
    private static int Divide(float from, float to, float first, float last, Span<float> borders)
    {
        if (first == 0 && last == 0)
        {
            (borders[0], borders[1]) = (from, to);
            return 1;
        }
        (borders[0], borders[1], borders[2], borders[3]) = (from, from + first, to - last, to);
        return 3;
    }

    /// <summary>
    /// Has the edges meet where little of the middle would be left: it would be squeezed so much that its blurred texture lets the
    /// neighbours shine in.
    /// </summary>
    private static void CloseGap(Span<float> borders, float middle)
    {
        if (borders is not [var from, var first, var last, var to])
            return;
        if (last - first < middle / 2)
            borders[1] = borders[2] = from + (to - from) * (first - from) / (first - from + to - last);
    }

    private void Add(Vector2 from, Vector2 to, in Tile tile) => Add(from, new(from.X, to.Y), to, new(to.X, from.Y), tile);

    private void Add(Vector2 a, Vector2 b, Vector2 c, Vector2 d, in Tile tile) => m_list.Add(m_sprite?.texture, new(
        Vector2.Transform(a, m_place), Vector2.Transform(b, m_place), Vector2.Transform(c, m_place), Vector2.Transform(d, m_place),
        tile.At(a), tile.At(b), tile.At(c), tile.At(d), m_color));

    /// <summary>A piece of the area with the piece of the texture that it shows; the corners are lower left and upper right.</summary>
    private readonly record struct Tile(Vector2 from, Vector2 to, Vector2 uvFrom, Vector2 uvTo, bool isMiddle)
    {
        public Vector2 At(Vector2 point) => uvFrom + (uvTo - uvFrom) * (point - from) / (to - from);
    }
}
