/*
 * Simplifies a mesh by collapsing edges in order of cost, so that one run yields several levels of
 * detail. Reduce builds a Work once and lowers it from target to target. Work gives each vertex
 * the summed planes of its triangles and queues its edges through Offer. Its Reduce takes the
 * cheapest entry, skips outdated ones, asks CanPull and lets Pull rewire the triangles and offer
 * the changed edges anew. Result copies what is left and leaves the state alone, so the reduction
 * can go on afterwards.
 */
namespace Content.Models;

using System.Numerics;
using static System.MathF;

/// <summary>Removes vertices by pulling each into a neighbour, cheapest first. The remaining ones keep all their values.</summary>
public static class Simplifier
{
    /// <summary>Squared distances to many planes at once.</summary>
    struct Planes
    {
        /// <summary>
        /// The ten different entries of a symmetric 4 by 4 matrix; the mirrored ones are the
        /// factors of 2 in At.
        /// </summary>
        double m_xx, m_xy, m_xz, m_xw, m_yy, m_yz, m_yw, m_zz, m_zw, m_ww;

        /// <summary>
        /// Expects a unit normal and w = -n·p for a point p of the plane. For the plane y = 2, w is
        /// -2, and At for y = 5 gives 25 - 20 + 4 = 9, the squared distance, times the weight.
        /// </summary>
        public static Planes One(Vector3 n, float w, double weight) => new()
        {
            m_xx = weight * n.X * n.X, m_xy = weight * n.X * n.Y, m_xz = weight * n.X * n.Z, m_xw = weight * n.X * w, m_yy = weight * n.Y * n.Y,
            m_yz = weight * n.Y * n.Z, m_yw = weight * n.Y * w, m_zz = weight * n.Z * n.Z, m_zw = weight * n.Z * w, m_ww = weight * w * w,
        };
        /// <summary>
        /// Adding entries adds the squared distances, so a vertex needs no list of the planes it
        /// has gathered.
        /// </summary>
        public static Planes operator +(in Planes a, in Planes b) => new()
        {
            m_xx = a.m_xx + b.m_xx, m_xy = a.m_xy + b.m_xy, m_xz = a.m_xz + b.m_xz, m_xw = a.m_xw + b.m_xw, m_yy = a.m_yy + b.m_yy,
            m_yz = a.m_yz + b.m_yz, m_yw = a.m_yw + b.m_yw, m_zz = a.m_zz + b.m_zz, m_zw = a.m_zw + b.m_zw, m_ww = a.m_ww + b.m_ww,
        };
        public readonly double At(Vector3 p)
        {
            double x = p.X, y = p.Y, z = p.Z;
            return m_xx * x * x + 2 * m_xy * x * y + 2 * m_xz * x * z + 2 * m_xw * x + m_yy * y * y + 2 * m_yz * y * z + 2 * m_yw * y + m_zz * z * z + 2 * m_zw * z + m_ww;
        }
    }

    /// <summary>The mesh with fewer and fewer triangles, one result for each wanted number; the largest number comes first.</summary>
    /// <param name="keepsRim">The open edge keeps its outline, which is made of lines along x and z, so that the mesh still fits its neighbours.</param>
    /// <param name="dearest">What would harm the shape more than this is left as it is, even if too many triangles remain.</param>
    /// <param name="worth">How much it matters what a place looks like, up to 1.</param>
    public static Mesh[] Reduce(Mesh mesh, int[] triangles, float cell, bool keepsRim = false, double dearest = double.MaxValue, Func<Vector3, float>? worth = null)
    {
        // One Work serves all targets, each going on from the mesh before. A larger number after a
        // smaller one would get the smaller mesh again.
        var work = new Work(mesh, cell, keepsRim, dearest, worth);
        return Array.ConvertAll(triangles, wanted =>
        {
            work.Reduce(wanted);
            return work.Result();
        });
    }

    private sealed class Work
    {
        /// <summary>How much more a border that has moved catches the eye than a bump.</summary>
        private const double BORDERS = .8;

        /// <summary>
        /// Shared with the mesh that came in, so it is read and never written. The corners below
        /// are a copy, which Pull rewrites.
        /// </summary>
        private readonly Vertex[] m_vertices;
        private readonly int[] m_corners;
        private readonly bool[] m_isDead, m_isGone;
        private readonly int[] m_rim;       // 1 on an edge along x, 2 along z, 3 where both meet
        /// <summary>
        /// May still name dead triangles, as Pull cleans just the list of the vertex that stays.
        /// Every reader has to check m_isDead.
        /// </summary>
        private readonly List<int>[] m_trianglesOf;
        private readonly Planes[] m_planes;
        private readonly int[] m_version;           // entries in the queue with an older version no longer count
        private readonly PaintBorders m_borders;
        private readonly PriorityQueue<(int from, int into, int fromVersion, int intoVersion), double> m_queue = new();
        private readonly double m_dearest;
        private readonly float m_tooSmallToSee;
        private readonly Func<Vector3, float>? m_worth;
        private int m_alive;

        public Work(Mesh mesh, float cell, bool keepsRim, double dearest, Func<Vector3, float>? worth)
        {
            m_worth = worth;
            m_dearest = dearest;
            // Compared with the length of Normal, which is twice the area: a cell of .1 gives .06,
            // a triangle of area .03.
            m_tooSmallToSee = cell * cell * 6;
            m_vertices = mesh.vertices;
            m_corners = Array.ConvertAll(mesh.indices, i => (int)i);
            m_alive = mesh.triangles;
            m_isDead = new bool[m_alive];
            int count = m_vertices.Length;
            m_isGone = new bool[count];
            m_version = new int[count];
            m_planes = new Planes[count];
            m_trianglesOf = new List<int>[count];
            for (int i = 0; i < count; i++)
                m_trianglesOf[i] = new(8);

            m_borders = new PaintBorders(m_vertices, cell * 5);
            for (int triangle = 0; triangle < m_alive; triangle++)
            {
                var normal = Normal(m_corners[triangle * 3], m_corners[triangle * 3 + 1], m_corners[triangle * 3 + 2]);
                float area = normal.Length();
                // A triangle without area has no direction, and dividing by its length would spoil
                // the sums of its corners. The others weigh by size, so big faces hold their place
                // more firmly.
                var plane = area < 1e-12f ? default : Planes.One(normal / area, -Vector3.Dot(normal / area, m_vertices[m_corners[triangle * 3]].position), area);
                foreach (int corner in Corners(triangle))
                {
                    m_trianglesOf[corner].Add(triangle);
                    m_planes[corner] += plane;
                }
                m_borders.Add(m_corners[triangle * 3], m_corners[triangle * 3 + 1], m_corners[triangle * 3 + 2]);
            }
            m_rim = new int[count];
            // Needs the borders filled above, and must run before the first Offer, which reads
            // m_rim.
            if (keepsRim)
                FindRim();
            // Takes each edge in the direction of its triangle; the triangle on the other side
            // brings the opposite one. The third corner pairs with the first: i = 5 goes with 3.
            for (int i = 0; i < m_corners.Length; i++)
                Offer(m_corners[i], m_corners[i % 3 == 2 ? i - 2 : i + 1]);
        }

        /// <summary>
        /// An edge with only one triangle lies on the rim. Where a painted border crosses it, it stays as it is: the neighbour goes on
        /// with that border from the very same point.
        /// </summary>
        private void FindRim()
        {
            // Neighbouring triangles run along their common edge in opposite directions, so the
            // second cancels the first. What remains has one triangle.
            var edges = new HashSet<(int, int)>();
            for (int i = 0; i < m_corners.Length; i++)
            {
                int a = m_corners[i], b = m_corners[i % 3 == 2 ? i - 2 : i + 1];
                if (!edges.Remove((b, a)))
                    edges.Add((a, b));
            }
            foreach (var (a, b) in edges)
            {
                // Combined as bits: a vertex between an edge along x and one along z gets 1 | 2 =
                // 3 and never moves, just as both ends of a crossed edge.
                int along = m_borders.Cross(a, b) ? 3 : Abs(m_vertices[a].position.Z - m_vertices[b].position.Z) < 1e-4f ? 1 : 2;
                m_rim[a] |= along;
                m_rim[b] |= along;
            }
        }

        ReadOnlySpan<int> Corners(int triangle) => m_corners.AsSpan(triangle * 3, 3);
        Vector3 Normal(int a, int b, int c) => Vector3.Cross(m_vertices[b].position - m_vertices[a].position, m_vertices[c].position - m_vertices[a].position);

        void Offer(int from, int into)
        {
            ref readonly Vertex a = ref m_vertices[from], b = ref m_vertices[into];
            // A rim vertex may go to one on the same line, corners included. An inner vertex has 0
            // and may be pulled anywhere, even onto the rim.
            if (m_rim[from] == 3 || m_rim[from] != 0 && ((m_rim[from] & m_rim[into]) == 0 || Abs(m_rim[from] == 1 ? a.position.Z - b.position.Z : a.position.X - b.position.X) > 1e-4f))
                return;                     // along the rim, never off it
            float length = (a.position - b.position).LengthSquared();
            double bend = 1 - Vector3.Dot(a.normal, b.normal);
            // Pulling across a change of bones, or of 24 or more in the first weight byte, costs
            // more because the skin would bend differently there.
            double joint = a.bones == b.bones && Math.Abs((int)(a.weights & 255) - (int)(b.weights & 255)) < 24 ? 1 : 2.5;
            // Measured at the target, as that vertex doesn't move. The length is squared already,
            // so the second term is the fourth power of the distance, like area times squared
            // distance. It keeps pulls on flat ground from being free and prefers short edges.
            double shape = (m_planes[from] + m_planes[into]).At(b.position) + length * length * (.02 + bend * .5);
            m_queue.Enqueue((from, into, m_version[from], m_version[into]), (shape * joint + m_borders.Cost(from, into) * BORDERS) * (m_worth?.Invoke(a.position) ?? 1));
        }

        public void Reduce(int triangles)
        {
            while (m_alive > triangles && m_queue.TryDequeue(out var pull, out var cost))
            {
                // The queue gives the cheapest entry, so all others cost at least as much.
                // Emptying it makes later, lower targets stop at once too.
                if (cost > m_dearest)
                {
                    m_queue.Clear();
                    return;
                }
                var (from, into, fromVersion, intoVersion) = pull;
                // An entry that CanPull refuses is lost, until a pull nearby offers that edge
                // again.
                if (!m_isGone[from] && !m_isGone[into] && m_version[from] == fromVersion && m_version[into] == intoVersion && CanPull(from, into))
                    Pull(from, into);
            }
        }

        /// <summary>Not if the skin would fold over or grow together.</summary>
        bool CanPull(int from, int into)
        {
            var around = new HashSet<int>();
            foreach (int triangle in m_trianglesOf[from])
                if (!m_isDead[triangle])
                    foreach (int corner in Corners(triangle))
                        around.Add(corner);
            var shared = new HashSet<int>();
            foreach (int triangle in m_trianglesOf[into])
                if (!m_isDead[triangle])
                    foreach (int corner in Corners(triangle))
                        if (corner != from && corner != into && around.Contains(corner))
                            shared.Add(corner);
            // On a closed skin, the two ends of an edge share two neighbours, the tips of its two
            // triangles. A third means a ring around a narrow place, which the pull would pinch
            // shut.
            if (shared.Count > 2)
                return false;

            foreach (int triangle in m_trianglesOf[from])
            {
                var corners = Corners(triangle);
                if (m_isDead[triangle] || corners.Contains(into))
                    continue;
                int Moved(int corner) => corner == from ? into : corner;
                int a = Moved(corners[0]), b = Moved(corners[1]), c = Moved(corners[2]);
                Vector3 before = Normal(corners[0], corners[1], corners[2]), after = Normal(a, b, c);
                float area = after.Length();
                // Three unit normals along the new face would give 3 * area, so the limit of .6
                // below asks for an average cosine of .2.
                float outwards = Vector3.Dot(after, m_vertices[a].normal + m_vertices[b].normal + m_vertices[c].normal);
                if (area < m_tooSmallToSee)
                {
                    // Seen from its back it is a hole, which shows sooner than a bump.
                    if (outwards < 0 && area > m_tooSmallToSee * .4f)
                        return false;
                    continue;
                }
                // The face may turn by up to about 70 degrees. One that had no area before passes
                // the first test, as both sides are 0.
                if (Vector3.Dot(before, after) < .35f * before.Length() * area || outwards < .6f * area)
                    return false;
            }
            return true;
        }

        void Pull(int from, int into)
        {
            m_isGone[from] = true;
            // The staying vertex inherits the planes, so later costs measure the drift from the
            // first surface, not from the last step.
            m_planes[into] += m_planes[from];
            m_borders.Merge(from, into);
            foreach (int triangle in m_trianglesOf[from])
            {
                if (m_isDead[triangle])
                    continue;
                // Triangles on the pulled edge shrink to a line and die; the others get the new
                // corner in the same position, which keeps their winding.
                if (Corners(triangle).Contains(into))
                {
                    m_isDead[triangle] = true;
                    m_alive--;
                    continue;
                }
                m_corners.AsSpan(triangle * 3, 3).Replace(from, into);
                m_trianglesOf[into].Add(triangle);
            }
            m_trianglesOf[into].RemoveAll(triangle => m_isDead[triangle]);
            // Makes all queued entries with this vertex outdated, since its planes have changed.
            // Those of the vertex that went are stopped by m_isGone.
            m_version[into]++;
            // Starts with the vertex itself, so that it isn't offered to itself; Add lets each
            // neighbour through once, though it may sit in two triangles.
            var neighbours = new HashSet<int> { into };
            foreach (int triangle in m_trianglesOf[into])
                foreach (int corner in Corners(triangle))
                    if (neighbours.Add(corner))
                    {
                        Offer(into, corner);
                        Offer(corner, into);
                    }
        }

        public Mesh Result()
        {
            var newIndex = new Dictionary<int, ushort>();
            var vertices = new List<Vertex>();
            var indices = new List<ushort>();
            for (int triangle = 0; triangle < m_isDead.Length; triangle++)
            {
                if (m_isDead[triangle])
                    continue;
                foreach (int corner in Corners(triangle))
                {
                    if (!newIndex.TryGetValue(corner, out ushort index))
                    {
                        // Vertices are numbered as they are first used, so the ones pulled away
                        // drop out. Pulls add none, so the numbers fit wherever the first mesh had
                        // at most 65536 vertices.
                        newIndex[corner] = index = (ushort)vertices.Count;
                        vertices.Add(m_vertices[corner]);
                    }
                    indices.Add(index);
                }
            }
            return new Mesh([.. vertices], [.. indices]);
        }
    }
}
