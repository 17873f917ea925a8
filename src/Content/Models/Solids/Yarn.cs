/*
 * Adds thread ridges to a ball. The constructor spreads one axis per band over the ball, and a
 * band is the belt halfway between the two ends of its axis. Distance starts from the core and,
 * close to its surface, raises it by the ridge of one band.
 */
namespace Content.Models;

using System.Numerics;
using static System.MathF;

/// <summary>A ball of wool: bands of thread wound over each other, the later ones on top.</summary>
public sealed class Yarn : Solid
{
    private readonly Ball m_core;
    private readonly Vector3 m_radii;
    private readonly Vector3[] m_axes;
    private readonly float m_width, m_threads, m_depth;

    /// <param name="threads">In each band.</param>
    public Yarn(Vector3 centre, Vector3 radii, int bands, int threads, float depth, int seed)
    {
        this.centre = centre;
        reach = Max(radii.X, Max(radii.Y, radii.Z)) + depth;
        (m_core, m_radii, m_depth) = (new Ball(centre, radii - new Vector3(depth * .5f), Quaternion.Identity), radii, depth);
        m_axes = [.. Enumerable.Range(0, bands).Select(i => Sphere.Point(i, bands, seed))];
        m_width = .5f;
        m_threads = threads;
    }

    public override float Distance(Vector3 point)
    {
        var distance = m_core.Distance(point);
        if (Abs(distance) > .12f)
            return distance;
        var direction = Vector3.Normalize((point - centre) / m_radii);
        var lift = 0f;
        // Searching from the last band lets later ones cover earlier ones. Band 0 takes whatever
        // is left, even outside its own belt, so no direction stays bare.
        for (var i = m_axes.Length - 1; i >= 0; i--)
        {
            var across = Vector3.Dot(direction, m_axes[i]) / m_width;
            if (Abs(across) > 1 && i > 0)
                continue;
            // The lift is 1 on the crests and .35 between them; with 4 threads the crests lie at
            // across 0, ±.5 and ±1.
            lift = .35f + .65f * Abs(Cos(across * m_threads * PI / 2));
            break;
        }
        return (distance - m_depth * lift) * .8f;
    }
}
