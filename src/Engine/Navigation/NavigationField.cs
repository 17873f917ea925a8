namespace Engine;

using System.Numerics;

/// <summary>
/// The walkable ground as a grid of cells. Putting a field together from turned chips is drawing their outlines into the
/// grid; a way is a <see cref="WaySearch"/> over cells, pulled straight afterwards.
/// </summary>
public sealed class NavigationField
{
    public const float CELL = 0.5f;

    /// <summary>
    /// Ground that is cut off and smaller than this part of the largest piece counts as none. Between rocks and cliffs such
    /// pockets are left over; whoever got into one could never leave it again.
    /// </summary>
    public const float POCKET = 1 / 16f;

    private readonly Vector2 m_origin;
    private readonly int m_width;
    private readonly int m_depth;
    private readonly float[] m_heights;

    /// <summary>0 can't be walked on, nor can the outermost cells; those with the same number reach each other.</summary>
    private readonly ushort[] m_regions;

    private readonly WaySearch m_search;

    internal NavigationField(IReadOnlyList<NavigationArea> areas) : this(
        [.. areas.SelectMany(static area => area.m_outlines.Select(outline => (ToWorld(area, outline), area.transform.position.Y)))],
        areas.SelectMany(static area => area.m_holes.Select(hole => ToWorld(area, hole))))
    {
    }

    /// <param name="outlines">One can walk inside any of these, at this height,</param>
    /// <param name="holes">but not inside these.</param>
    public NavigationField(IReadOnlyList<(Vector2[] points, float height)> outlines, IEnumerable<Vector2[]> holes)
    {
        var corners = outlines.SelectMany(static outline => outline.points).DefaultIfEmpty().ToArray();
        var min = new Vector2(corners.Min(static corner => corner.X), corners.Min(static corner => corner.Y));
        var max = new Vector2(corners.Max(static corner => corner.X), corners.Max(static corner => corner.Y));
        // Whole cells from the world's origin, so that the same ground gives the same cells wherever a field begins.
        m_origin = new(MathF.Floor(min.X / CELL - 1) * CELL, MathF.Floor(min.Y / CELL - 1) * CELL);
        m_width = (int)MathF.Ceiling((max.X - m_origin.X) / CELL) + 2;
        m_depth = (int)MathF.Ceiling((max.Y - m_origin.Y) / CELL) + 2;
        m_heights = new float[m_width * m_depth];
        m_regions = new ushort[m_width * m_depth];
        m_search = new(m_regions, m_width);
        foreach (var (points, height) in outlines)
            Fill(points, height, ushort.MaxValue);
        foreach (var hole in holes)
            Fill(hole, 0, 0);
        NumberRegions();
        FillPockets();
    }

    private static Vector2[] ToWorld(NavigationArea area, Vector2[] outline) =>
        [.. outline.Select(corner => area.transform.TransformPoint(new(corner.X, 0, corner.Y))).Select(static point => new Vector2(point.X, point.Z))];

    /// <summary>Marks the cells whose middle lies inside an outline, or on its border.</summary>
    private void Fill(Vector2[] outline, float height, ushort region)
    {
        var crossings = new List<float>();
        for (var z = 1; z < m_depth - 1; z++)
        {
            var line = m_origin.Y + (z + 0.5f) * CELL;
            crossings.Clear();
            for (var i = 0; i < outline.Length; i++)
            {
                var (a, b) = (outline[i], outline[(i + 1) % outline.Length]);
                if (a.Y <= line != b.Y <= line)
                    crossings.Add(a.X + (line - a.Y) / (b.Y - a.Y) * (b.X - a.X));
            }
            crossings.Sort();
            for (var i = 0; i + 1 < crossings.Count; i += 2)
            {
                var first = Math.Max(1, (int)MathF.Ceiling((crossings[i] - m_origin.X) / CELL - 0.501f));
                var last = Math.Min(m_width - 2, (int)MathF.Floor((crossings[i + 1] - m_origin.X) / CELL - 0.499f));
                for (var x = first; x <= last; x++)
                {
                    m_regions[z * m_width + x] = region;
                    m_heights[z * m_width + x] = height;
                }
            }
        }
    }

    private void NumberRegions()
    {
        int[] neighbours = [1, -1, m_width, -m_width];
        var waiting = new Stack<int>();
        ushort number = 0;
        for (var start = 0; start < m_regions.Length; start++)
        {
            if (m_regions[start] != ushort.MaxValue)
                continue;
            m_regions[start] = ++number;
            waiting.Push(start);
            while (waiting.TryPop(out var cell))
                foreach (var step in neighbours)
                {
                    if (m_regions[cell + step] != ushort.MaxValue)
                        continue;
                    m_regions[cell + step] = number;
                    waiting.Push(cell + step);
                }
        }
    }

    private void FillPockets()
    {
        var sizes = new int[m_regions.Max() + 1];
        foreach (var region in m_regions)
            sizes[region]++;
        sizes[0] = 0;
        var least = sizes.Max() * POCKET;
        for (var cell = 0; cell < m_regions.Length; cell++)
            if (sizes[m_regions[cell]] < least)
                m_regions[cell] = 0;
        regionNum = sizes.Count(size => size > 0 && size >= least);
    }

    /// <summary>Pieces of ground between which nobody can walk.</summary>
    public int regionNum { get; private set; }

    public bool IsWalkable(Vector3 position) => CellAt(position) is >= 0 and var cell && m_regions[cell] != 0;

    public bool HasRoom(Vector3 position, float radius)
    {
        for (var x = position.X - radius; x <= position.X + radius; x += CELL)
            for (var z = position.Z - radius; z <= position.Z + radius; z += CELL)
                if ((x - position.X) * (x - position.X) + (z - position.Z) * (z - position.Z) <= radius * radius && !IsWalkable(new(x, 0, z)))
                    return false;
        return true;
    }

    public float HeightAt(Vector3 position) => CellAt(position) is >= 0 and var cell ? m_heights[cell] : position.Y;

    private int CellAt(Vector3 position)
    {
        var x = (int)MathF.Floor((position.X - m_origin.X) / CELL);
        var z = (int)MathF.Floor((position.Z - m_origin.Y) / CELL);
        return x < 0 || x >= m_width || z < 0 || z >= m_depth ? -1 : z * m_width + x;
    }

    private Vector3 Middle(int cell) =>
        new(m_origin.X + (cell % m_width + 0.5f) * CELL, m_heights[cell], m_origin.Y + (cell / m_width + 0.5f) * CELL);

    private bool IsIn(int cell, int region) => region == 0 ? m_regions[cell] != 0 : m_regions[cell] == region;

    /// <summary>The nearest walkable point, of one region if a number is given.</summary>
    public bool TryFindNearest(Vector3 position, float maxDistance, int region, out Vector3 nearest)
    {
        nearest = position;
        if (CellAt(position) is >= 0 and var here && IsIn(here, region))
        {
            nearest.Y = m_heights[here];
            return true;
        }
        var (found, best) = (-1, float.MaxValue);
        var (centerX, centerZ) = ((int)MathF.Floor((position.X - m_origin.X) / CELL), (int)MathF.Floor((position.Z - m_origin.Y) / CELL));
        // Rings around the point, until no further ring can be nearer than what has been found.
        var firstRing = Math.Max(0, Math.Max(Math.Max(-centerX, centerX - m_width + 1), Math.Max(-centerZ, centerZ - m_depth + 1)));
        var lastRing = firstRing + Math.Max(m_width, m_depth);
        for (var ring = firstRing; ring <= lastRing && (ring - 1) * CELL < MathF.Min(maxDistance, MathF.Sqrt(best)); ring++)
            for (var z = Math.Max(0, centerZ - ring); z <= Math.Min(m_depth - 1, centerZ + ring); z++)
            {
                // The first and the last row of a ring are whole; of those between only the ends belong to it.
                var stride = Math.Abs(z - centerZ) == ring ? 1 : 2 * ring;
                for (var x = centerX - ring; x <= centerX + ring; x += Math.Max(1, stride))
                    if (x >= 0 && x < m_width)
                        Compare(z * m_width + x);
            }
        if (found < 0 || best > maxDistance * maxDistance)
            return false;
        nearest = Middle(found);
        return true;

        void Compare(int cell)
        {
            if (!IsIn(cell, region))
                return;
            var way = Middle(cell) - position;
            if (way.X * way.X + way.Z * way.Z is var distance && distance < best)
                (found, best) = (cell, distance);
        }
    }

    /// <summary>Fills a path with the way from one point to another, or as near to it as one can come.</summary>
    internal void FindPath(Vector3 start, Vector3 goal, NavigationPath path)
    {
        path.Clear();
        if (!TryFindNearest(start, float.MaxValue, 0, out var first))
            return;
        var from = CellAt(first);
        var region = m_regions[from];
        TryFindNearest(goal, float.MaxValue, 0, out var last);
        path.status = m_regions[CellAt(last)] == region ? NavigationPathStatus.Complete : NavigationPathStatus.Partial;
        if (path.status == NavigationPathStatus.Partial)
            TryFindNearest(goal, float.MaxValue, region, out last);
        var to = CellAt(last);
        if (IsFree(first, last))
        {
            path.m_corners.Add(last);
            return;
        }
        Straighten(first, last, m_search.Find(from, to), path.m_corners);
    }

    /// <summary>Keeps only the cells where the way has to bend.</summary>
    private void Straighten(Vector3 start, Vector3 goal, List<int> way, List<Vector3> corners)
    {
        var from = start;
        var next = 0;
        while (next < way.Count)
        {
            if (IsFree(from, goal))
                break;
            // The last cell in sight, found by doubling strides and then halving them.
            var seen = next;
            var stride = 1;
            while (seen + stride < way.Count && IsFree(from, Middle(way[seen + stride])))
            {
                seen += stride;
                stride *= 2;
            }
            for (; stride > 0; stride /= 2)
                if (seen + stride < way.Count && IsFree(from, Middle(way[seen + stride])))
                    seen += stride;
            from = Middle(way[seen]);
            corners.Add(from);
            next = seen + 1;
        }
        corners.Add(goal);
    }

    /// <summary>Whether one can walk straight from one point to the other. Tells the last free point on the way.</summary>
    public bool IsFree(Vector3 from, Vector3 to, out Vector3 last)
    {
        last = from;
        var cell = CellAt(from);
        var goal = CellAt(to);
        if (cell < 0 || m_regions[cell] == 0)
            return false;
        var (x, z) = (cell % m_width, cell / m_width);
        var (deltaX, deltaZ) = (to.X - from.X, to.Z - from.Z);
        var (stepX, stepZ) = (MathF.Sign(deltaX), MathF.Sign(deltaZ));
        var strideX = deltaX == 0 ? float.PositiveInfinity : CELL / MathF.Abs(deltaX);
        var strideZ = deltaZ == 0 ? float.PositiveInfinity : CELL / MathF.Abs(deltaZ);
        var nextX = deltaX == 0 ? float.PositiveInfinity : (m_origin.X + (x + (stepX > 0 ? 1 : 0)) * CELL - from.X) / deltaX;
        var nextZ = deltaZ == 0 ? float.PositiveInfinity : (m_origin.Y + (z + (stepZ > 0 ? 1 : 0)) * CELL - from.Z) / deltaZ;
        while (cell != goal)
        {
            var way = MathF.Min(nextX, nextZ);
            if (way >= 1)
                break;
            if (nextX < nextZ)
            {
                x += stepX;
                nextX += strideX;
            }
            else
            {
                z += stepZ;
                nextZ += strideZ;
            }
            if (m_regions[cell = z * m_width + x] == 0)
            {
                last = from + (to - from) * MathF.Max(0, way - 0.001f);
                return false;
            }
        }
        last = to;
        return true;
    }

    private bool IsFree(Vector3 from, Vector3 to) => IsFree(from, to, out _);
}
