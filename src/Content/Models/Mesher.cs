namespace Content.Models;

using System.Numerics;
using static System.MathF;

/// <summary>Turns the solids of a toy into triangles: distances on a grid, one vertex in each cell that the surface crosses.</summary>
public static class Mesher
{
    private const int BLOCK = 8;                    // cells whose corners are worked out together

    /// <summary>Squared distance times area by which a surface may be off: beyond, ears turn into splinters.</summary>
    private const double TOO_ROUGH = 1e-4;

    /// <summary>Triangles of each level against those of the whole skin. The last one only casts shadows.</summary>
    private static readonly float[] m_creatureLevels = [.22f, .08f, .034f, .017f, .007f], m_propLevels = [.30f, .12f, .05f, .02f];

    public static void Build(Toy toy)
    {
        BuildSkin(toy);
        toy.faces = toy.faceParts.Count == 0 ? [] : [FaceMaker.Make(toy, squares: 12), FaceMaker.Make(toy, squares: 5)];
        int[] wanted = [.. (toy.isProp ? m_propLevels : m_creatureLevels).Select(part => Math.Max(60, (int)(toy.skin.triangles * part)))];
        toy.levels = Simplifier.Reduce(toy.skin, wanted, toy.cell, dearest: TOO_ROUGH);
    }

    /// <summary>All that a picture of a thing needs.</summary>
    public static void BuildSkin(Toy toy)
    {
        var (corner, counts, distances) = Sample(toy);
        var (points, indices) = Connect(toy, corner, counts, distances);
        toy.skin = new Mesh(SnapToSurface(toy, points), indices);
        toy.min = points.Aggregate(Vector3.Min);
        toy.max = points.Aggregate(Vector3.Max);
        Painter.Paint(toy);
    }

    /// <summary>Distances at the corners of all cells. Blocks that the surface cannot cross get one value for all their corners.</summary>
    private static (Vector3 corner, (int x, int y, int z) counts, float[] distances) Sample(Toy toy)
    {
        float cell = toy.cell;
        var additions = toy.solids.Where(s => !s.cuts).ToList();
        var low = additions.Select(s => s.centre - new Vector3(s.reach)).Aggregate(Vector3.Min) - new Vector3(cell * 3);
        var high = additions.Select(s => s.centre + new Vector3(s.reach)).Aggregate(Vector3.Max) + new Vector3(cell * 3);
        int Blocks(float length) => (int)(length / cell) / BLOCK + 1;
        int blocksX = Blocks(high.X - low.X), blocksY = Blocks(high.Y - low.Y), blocksZ = Blocks(high.Z - low.Z);
        int nx = blocksX * BLOCK + 1, ny = blocksY * BLOCK + 1, nz = blocksZ * BLOCK + 1;
        var distances = new float[nx * ny * nz];
        Array.Fill(distances, 1);
        float radius = cell * BLOCK * .5f * Sqrt(3);

        Parallel.For(0, blocksX * blocksY * blocksZ, block =>
        {
            int x0 = block % blocksX * BLOCK, y0 = block / blocksX % blocksY * BLOCK, z0 = block / blocksX / blocksY * BLOCK;
            var middle = low + new Vector3(x0 + BLOCK / 2, y0 + BLOCK / 2, z0 + BLOCK / 2) * cell;
            var near = toy.solids.Where(s => (middle - s.centre).Length() - s.reach < radius + s.blend + cell).ToArray();
            if (near.All(s => s.cuts))
                return;
            float Distance(Vector3 point)
            {
                float distance = 1000;
                foreach (var solid in near)
                    distance = solid.AddTo(distance, point);
                return distance;
            }
            float atMiddle = Distance(middle);
            bool isCrossed = Abs(atMiddle) < radius * 2.2f;
            int EndOf(int start, int count) => start + BLOCK == count - 1 ? start + BLOCK : start + BLOCK - 1;      // the last corner belongs to the next block
            for (int z = z0; z <= EndOf(z0, nz); z++)
                for (int y = y0; y <= EndOf(y0, ny); y++)
                    for (int x = x0; x <= EndOf(x0, nx); x++)
                        distances[(z * ny + y) * nx + x] = isCrossed ? Distance(low + new Vector3(x, y, z) * cell) : atMiddle;
        });
        return (low, (nx, ny, nz), distances);
    }

    private static (Vector3[] points, ushort[] indices) Connect(Toy toy, Vector3 corner, (int x, int y, int z) counts, float[] distances)
    {
        int stepY = counts.x, stepZ = counts.x * counts.y;
        var firstPoint = new int[distances.Length];
        var insides = new byte[distances.Length]; // the corners of each cell that lie inside: they tell its sheets
        var points = new List<Vector3>();
        Span<float> at = stackalloc float[8];
        for (int z = 0; z < counts.z - 1; z++)
            for (int y = 0; y < counts.y - 1; y++)
                for (int x = 0; x < counts.x - 1; x++)
                {
                    int cell = z * stepZ + y * stepY + x, inside = 0;
                    for (int i = 0; i < 8; i++)
                    {
                        at[i] = distances[cell + (i & 1) + (i >> 1 & 1) * stepY + (i >> 2) * stepZ];
                        inside |= at[i] < 0 ? 1 << i : 0;
                    }
                    if (inside is 0 or 255)
                        continue;
                    insides[cell] = (byte)inside;
                    firstPoint[cell] = points.Count;
                    var sheets = CellSheets.all[inside];
                    for (int sheet = 0; sheet < sheets.count; sheet++)
                        points.Add(corner + (new Vector3(x, y, z) + sheets.MiddleOfCrossings(sheet, at)) * toy.cell);
                }
        if (points.Count > 65000)
            throw new InvalidDataException($"{toy.id} has {points.Count} vertices, indices allow 65,535. Make it coarser with 'cell'.");

        var indices = new List<ushort>();
        // The surface crosses an edge that begins at a corner and belongs to four cells: one each step back along the two other axes.
        void Quad(int start, int axis, int back1, int bit1, int back2, int bit2, bool isFacingOut)
        {
            int PointOf(int cell, int beginning) => firstPoint[cell] + CellSheets.all[insides[cell]].SheetAt(beginning, axis);
            int a = PointOf(start, 0), b = PointOf(start - back1, bit1), c = PointOf(start - back1 - back2, bit1 | bit2), d = PointOf(start - back2, bit2);
            if (!isFacingOut)
                (b, d) = (d, b);
            bool isShorterFromA = (points[a] - points[c]).LengthSquared() < (points[b] - points[d]).LengthSquared();
            foreach (int i in isShorterFromA ? [a, b, c, a, c, d] : (int[])[b, c, d, b, d, a])
                indices.Add((ushort)i);
        }
        for (int z = 1; z < counts.z - 1; z++)
            for (int y = 1; y < counts.y - 1; y++)
                for (int x = 1; x < counts.x - 1; x++)
                {
                    int cell = z * stepZ + y * stepY + x;
                    bool isInside = distances[cell] < 0;
                    if (isInside != distances[cell + 1] < 0)
                        Quad(cell, 0, stepY, 2, stepZ, 4, isInside);
                    if (isInside != distances[cell + stepY] < 0)
                        Quad(cell, 1, stepZ, 4, 1, 1, isInside);
                    if (isInside != distances[cell + stepZ] < 0)
                        Quad(cell, 2, 1, 1, stepY, 2, isInside);
                }
        CloseHoles(indices);
        return ([.. points], [.. indices]);
    }

    /// <summary>Where two solids touch in a crease, neighbouring cells may see it differently, and a few triangles are missing. Fewer triangles make such a hole larger.</summary>
    private static void CloseHoles(List<ushort> indices)
    {
        var edges = new HashSet<(ushort from, ushort to)>();
        for (int i = 0; i < indices.Count; i++)
        {
            var (from, to) = (indices[i], indices[i % 3 == 2 ? i - 2 : i + 1]);
            if (!edges.Remove((to, from)))
                edges.Add((from, to));
        }
        // What is missing has each open edge the other way round.
        var rim = edges.ToLookup(static edge => edge.to, static edge => edge.from);
        while (edges.Count > 0)
        {
            var first = edges.First().to;
            var ring = new List<ushort> { first };
            while (rim[ring[^1]].FirstOrDefault(next => edges.Remove((next, ring[^1])), first) is var next && next != first)
                ring.Add(next);
            for (int i = 2; i < ring.Count; i++)
                indices.AddRange([first, ring[i - 1], ring[i]]);
        }
    }

    private static Vertex[] SnapToSurface(Toy toy, Vector3[] points)
    {
        var vertices = new Vertex[points.Length];
        Parallel.For(0, points.Length, i =>
        {
            var point = points[i];
            for (int step = 0; step < 2; step++)
            {
                var gradient = toy.Gradient(point, toy.cell * .25f);
                if (gradient.LengthSquared() > .05f)
                    point -= gradient * (toy.Distance(point) / gradient.LengthSquared());
            }
            if ((point - points[i]).Length() > toy.cell)
                point = points[i];
            vertices[i] = new Vertex { position = point, normal = Vector3.Normalize(toy.Gradient(point, toy.cell * .6f)) };
        });
        return vertices;
    }
}
