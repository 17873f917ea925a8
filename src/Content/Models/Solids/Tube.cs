/*
 * Models a tube as a row of cones with round ends between neighbouring points. The constructor
 * smooths the points, measures running lengths, finds an enclosing ball and prepares the cones.
 * Nearest searches the cones for the closest one and reports distance, length along the tube and
 * outward direction, on which Distance, Along and Weigh build. A flat tube is handled by
 * stretching space across it, so the cones and the searched point both have to go through
 * Stretched.
 */
namespace Content.Models;

using System.Numerics;
using static System.MathF;

/// <summary>A curved tube of changing radius. `flatness` below 1 presses it flat along `up`. It may carry a chain of bones.</summary>
public sealed class Tube : Solid
{
    private const float RIM = .009f;                // flat tubes keep a round rim

    /// <summary>
    /// Bone indices from the first point to the last; null leaves the whole tube to `bone`. It
    /// needs at least one entry, as Weigh clamps to chain.Length - 1.
    /// </summary>
    public int[]? chain;
    private readonly Vector3[] m_points;
    private readonly float[] m_radii, m_along;
    private readonly float m_press = 1;
    private readonly Vector3 m_pressed;
    private readonly Cone[] m_cones;

    /// <summary>What the distance to one straight piece needs, worked out once: a toy asks for it millions of times.</summary>
    private readonly record struct Cone(Vector3 start, Vector3 axis, float squared, float length, float thinning)
    {
        /// <summary>
        /// slope is the radius lost per unit of length. Beyond 1 the root is NaN, but Nearest does
        /// not use steepness from .98 on.
        /// </summary>
        public readonly float slope = thinning / length, steepness = Sqrt(1 - thinning / length * (thinning / length));
    }

    /// <summary>
    /// Needs at least two points and a radius for each. Two points stay a straight piece, whatever
    /// `steps` is.
    /// </summary>
    public Tube(Vector3[] points, float[] radii, float flatness, Vector3 up, int steps)
    {
        (m_points, m_radii) = points.Length > 2 && steps > 1 ? Smooth(points, radii, steps) : (points, radii);
        m_along = new float[m_points.Length];
        for (int i = 1; i < m_points.Length; i++)
            m_along[i] = m_along[i - 1] + (m_points[i] - m_points[i - 1]).Length();
        foreach (var point in m_points)
            centre += point / m_points.Length;
        for (int i = 0; i < m_points.Length; i++)
            reach = Max(reach, (m_points[i] - centre).Length() + m_radii[i]);

        if (flatness < 1)
        {
            // m_press and m_pressed have to be set before the cones are made, since Stretched
            // reads them. Flatness .5 gives 2: a place .1 off the axis counts as .2, so a radius
            // of .2 ends at .1.
            m_press = 1 / flatness;
            var axis = Vector3.Normalize(m_points[^1] - m_points[0]);
            var across = up - axis * Vector3.Dot(up, axis);
            m_pressed = Vector3.Normalize(across.Length() < .01f ? Vector3.Cross(axis, Vector3.UnitX) : across);
        }
        m_cones = new Cone[m_points.Length - 1];
        for (int i = 0; i < m_cones.Length; i++)
        {
            var start = Stretched(m_points[i]);
            var axis = Stretched(m_points[i + 1]) - start;
            float squared = Max(1e-8f, axis.LengthSquared());
            m_cones[i] = new(start, axis, squared, Sqrt(squared), m_radii[i] - m_radii[i + 1]);
        }
    }

    public override Vector3[] Sketch()
    {
        const float THIN = .06f;
        if (m_radii.Max() > THIN)
            return [];
        var axis = m_points[^1] - m_points[0];
        var side = Vector3.Normalize(Vector3.Cross(axis, MathF.Abs(axis.Z) < MathF.Abs(axis.X) ? Vector3.UnitZ : Vector3.UnitX)) * m_radii[0];
        return [m_points[0] - side, m_points[0] + side, m_points[^1]];
    }

    public float length => m_along[^1];

    public Vector3 PointAt(float part)
    {
        float along = part * length;
        int i = 0;
        // Stops at the last piece, so a part above 1 runs on beyond the end in a straight line.
        while (i < m_points.Length - 2 && along > m_along[i + 1])
            i++;
        return Vector3.Lerp(m_points[i], m_points[i + 1], (along - m_along[i]) / Max(1e-6f, m_along[i + 1] - m_along[i]));
    }

    /// <summary>How far along the tube the nearest place of its middle line is.</summary>
    public float Along(Vector3 point)
    {
        Nearest(point, out float along, out _);
        return along;
    }

    public override float Distance(Vector3 point)
    {
        float distance = Nearest(point, out _, out var outwards);
        if (m_press <= 1)
            return distance;
        float across = Vector3.Dot(outwards, m_pressed);
        // Stretching makes distances too large by a factor that depends on direction: with m_press
        // 2 it is Sqrt(1 + 3) = 2 along m_pressed and 1 at right angles to it.
        return distance / Sqrt(1 + (m_press * m_press - 1) * across * across) - RIM;
    }

    /// <summary>Bone i of the chain owns the i-th part of the tube, with a soft change to the next.</summary>
    public override void Weigh(Vector3 point, float weight, Span<float> bones)
    {
        if (chain == null)
        {
            base.Weigh(point, weight, bones);
            return;
        }
        // Taking off half a bone lets each bone rule alone in the middle of its part. With three
        // bones, half the length gives 1, so bone 1 alone; a third gives .5, shared equally by
        // bones 0 and 1.
        float at = Math.Clamp(Along(point) / length * chain.Length - .5f, 0, chain.Length - 1);
        int bone = (int)at, next = Math.Min(bone + 1, chain.Length - 1);
        float part = at - bone;
        part = part * part * (3 - 2 * part);
        bones[chain[bone]] += weight * (1 - part);
        bones[chain[next]] += weight * part;
    }

    float Nearest(Vector3 point, out float along, out Vector3 outwards)
    {
        float best = 1e9f;
        along = 0;
        outwards = Vector3.UnitY;
        point = Stretched(point);
        for (int i = 0; i < m_cones.Length; i++)
        {
            ref readonly var cone = ref m_cones[i];
            var p = point - cone.start;
            // foot may lie outside 0 to 1. If the radius changes almost as fast as the piece is
            // long, the ball at the thick end covers nearly all of it, so `at` becomes 0 for a
            // thinning piece and 1 for a growing one.
            float foot = Vector3.Dot(p, cone.axis) / cone.squared;
            // On a cone the nearest place lies a little towards the thick end.
            float at = Abs(cone.slope) < .98f ? Clamp01(foot - (p - cone.axis * foot).Length() * cone.slope / cone.steepness / cone.length) : cone.thinning > 0 ? 0 : 1;
            var away = p - cone.axis * at;
            float far = away.Length(), distance = far - (m_radii[i] - cone.thinning * at);
            if (distance >= best)
                continue;
            best = distance;
            along = m_along[i] + (m_along[i + 1] - m_along[i]) * at;
            outwards = far > 1e-6f ? away / far : Vector3.UnitY;
        }
        return best;
    }
    Vector3 Stretched(Vector3 point) => m_press > 1 ? point + m_pressed * (Vector3.Dot(point - m_points[0], m_pressed) * (m_press - 1)) : point;

    private static (Vector3[], float[]) Smooth(Vector3[] points, float[] radii, int steps)
    {
        var smooth = new List<Vector3>();
        var thick = new List<float>();
        for (int i = 0; i < points.Length - 1; i++)
        {
            int before = Math.Max(i - 1, 0), after = Math.Min(i + 2, points.Length - 1);
            for (int step = 0; step < steps; step++)
            {
                float t = step / (float)steps;
                smooth.Add(CatmullRom(points[before], points[i], points[i + 1], points[after], t));
                // The curve can swing below 0 between thick and thin points, so radii are held at
                // .002 or more.
                thick.Add(Max(.002f, CatmullRom(new(radii[before]), new(radii[i]), new(radii[i + 1]), new(radii[after]), t).X));
            }
        }
        // Each piece leaves out its end, with which the next one starts, so the last point is
        // added here: 3 points in 4 steps give 9.
        return ([.. smooth, points[^1]], [.. thick, radii[^1]]);
    }
    private static Vector3 CatmullRom(Vector3 a, Vector3 b, Vector3 c, Vector3 d, float t) =>
        .5f * (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * t * t + (3 * b - a - 3 * c + d) * t * t * t);
}
