namespace Engine;

using System.Runtime.CompilerServices;

/// <summary>How the triangles of a mesh lie in a bundle: as what somebody has to know who walks over them.</summary>
internal static class MeshFile
{
    /// <summary>What lies across an edge, in two bits. The rest is told by a number: none or how many corners back.</summary>
    private const int NEW = 0, LEFT = 1, RIGHT = 2, TOLD = 3;

    /// <param name="known">Numbers of the corners that earlier meshes of the shape have stored; the new ones join them.</param>
    /// <param name="stored">How many those are; some may be alike.</param>
    public static void Write(BinaryWriter writer, ModelMesh mesh, Dictionary<(UInt128, UInt128), int> known, ref int stored)
    {
        var (walk, guide) = (new TriangleWalk(mesh.vertices.Length, mesh.triangles), new Writer(mesh.indices, mesh.vertices.Length));
        walk.Run(ref guide);
        writer.Write(mesh.reach);
        writer.Write7BitEncodedInt(guide.met.Count);
        writer.Write7BitEncodedInt(mesh.triangles);
        writer.Write7BitEncodedInt(guide.steps.Count);
        for (var i = 0; i < guide.steps.Count; i += 4)
            writer.Write((byte)Enumerable.Range(i, Math.Min(4, guide.steps.Count - i)).Sum(step => guide.steps[step] << (step - i) * 2));
        writer.Write7BitEncodedInt(guide.told.Count);
        Columns.Write(writer, guide.told.ToArray());

        // A coarser level has corners of the finest one and says only which.
        var corners = guide.met.ConvertAll(corner => mesh.vertices[corner]);
        var numbers = corners.ConvertAll(corner => known.GetValueOrDefault(Unsafe.BitCast<ModelVertex, (UInt128, UInt128)>(corner), -1));
        var areKnown = !numbers.Contains(-1);
        writer.Write(areKnown);
        if (areKnown)
        {
            Columns.Write(writer, [.. numbers.Select((number, i) => number - Before(numbers, walk.origins, i))]);
            return;
        }
        CornerFile.Write(writer, [.. corners], walk);
        foreach (var corner in corners)
            known.TryAdd(Unsafe.BitCast<ModelVertex, (UInt128, UInt128)>(corner), stored++);
    }

    /// <param name="known">The corners that earlier meshes of the shape have brought; the new ones join them.</param>
    public static ModelMesh Read(BinaryReader reader, List<ModelVertex[]> known)
    {
        var reach = reader.ReadSingle();
        var walk = new TriangleWalk(reader.Read7BitEncodedInt(), reader.Read7BitEncodedInt());
        var steps = reader.ReadBytes((reader.Read7BitEncodedInt() + 3) / 4);
        var told = new int[reader.Read7BitEncodedInt()];
        Columns.Read(reader, told);
        var guide = new Reader(steps, told);
        walk.Run(ref guide);

        if (!reader.ReadBoolean())
        {
            var corners = CornerFile.Read(reader, walk);
            known.Add(corners);
            return new(reach, corners, walk.indices);
        }
        var numbers = new int[walk.origins.Length];
        Columns.Read(reader, numbers);
        for (var i = 0; i < numbers.Length; i++)
            numbers[i] += Before(numbers, walk.origins, i);
        return new(reach, Array.ConvertAll(numbers, number => Find(known, number)), walk.indices);
    }

    private static ModelVertex Find(List<ModelVertex[]> known, int number)
    {
        var mesh = 0;
        for (; number >= known[mesh].Length; mesh++)
            number -= known[mesh].Length;
        return known[mesh][number];
    }

    /// <summary>The number from which that of a corner is counted.</summary>
    private static int Before(IReadOnlyList<int> numbers, TriangleWalk.Origin[] origins, int corner) => corner == 0 ? 0 : numbers[origins[corner].a];

    private struct Writer : TriangleWalk.IGuide
    {
        public readonly List<int> steps = [], told = [], met = [];
        private readonly ushort[] m_indices;
        private readonly int[] m_numbers;
        private readonly bool[] m_isPassed;

        /// <summary>Places in the indices from which an edge runs.</summary>
        private readonly ILookup<(int from, int to), int> m_edges;
        private int m_next;

        public Writer(ushort[] indices, int corners)
        {
            m_indices = indices;
            m_numbers = new int[corners];
            Array.Fill(m_numbers, TriangleWalk.NEW);
            m_isPassed = new bool[indices.Length / 3];
            m_edges = Enumerable.Range(0, indices.Length).ToLookup(i => ((int)indices[i], (int)indices[i % 3 == 2 ? i - 2 : i + 1]));
        }

        public int Begin()
        {
            while (m_next % 3 == 0 && m_isPassed[m_next / 3])
                m_next += 3;
            m_isPassed[m_next / 3] = true;
            var corner = Find(m_indices[m_next++]);
            told.Add(corner == TriangleWalk.NEW ? 0 : met.Count - corner);
            return corner;
        }

        public readonly int Cross(int from, int to, int left, int right)
        {
            foreach (var i in m_edges[(met[to], met[from])])
            {
                if (m_isPassed[i / 3])
                    continue;
                m_isPassed[i / 3] = true;
                var corner = Find(m_indices[i / 3 * 3 + (i + 2) % 3]);
                steps.Add(corner == TriangleWalk.NEW ? NEW : corner == left ? LEFT : corner == right ? RIGHT : TOLD);
                if (steps[^1] == TOLD)
                    told.Add(met.Count - corner);
                return corner;
            }
            steps.Add(TOLD);
            told.Add(0);
            return TriangleWalk.NONE;
        }

        /// <summary>The number that the walk has given to a corner.</summary>
        private readonly int Find(int corner)
        {
            var number = m_numbers[corner];
            if (number != TriangleWalk.NEW)
                return number;
            m_numbers[corner] = met.Count;
            met.Add(corner);
            return TriangleWalk.NEW;
        }
    }

    private struct Reader(byte[] steps, int[] told) : TriangleWalk.IGuide
    {
        private int m_step, m_told, m_met;

        public int Begin() => told[m_told++] is var back && back == 0 ? Meet() : m_met - back;

        public int Cross(int from, int to, int left, int right)
        {
            var step = steps[m_step >> 2] >> (m_step & 3) * 2 & 3;
            m_step++;
            return step switch
            {
                NEW => Meet(),
                LEFT => left,
                RIGHT => right,
                _ => told[m_told++] is var back && back == 0 ? TriangleWalk.NONE : m_met - back,
            };
        }

        private int Meet()
        {
            m_met++;
            return TriangleWalk.NEW;
        }
    }
}
