/*
 * Builds a lumpy ball from a slightly shrunken core and small balls strewn over its surface. The
 * constructor places them from the seed, and Distance joins them one by one onto the core's
 * distance with the width `melt`.
 */
namespace Content.Models;

using System.Numerics;
using static System.MathF;

/// <summary>A ball covered with round tufts: wool, foliage, clouds.</summary>
public sealed class Fluff : Solid
{
    private readonly Ball m_core;
    private readonly List<(Vector3 centre, float radius)> m_tufts = [];
    private readonly float m_melt;

    public Fluff(Vector3 centre, Vector3 radii, int count, float size, int seed, float melt, float lowest)
    {
        this.centre = centre;
        reach = Max(radii.X, Max(radii.Y, radii.Z)) + size * 1.2f;
        m_core = new Ball(centre, radii * .93f, Quaternion.Identity);
        m_melt = melt;
        var random = new Random(seed);
        for (int i = 0; i < count; i++)
        {
            var at = Sphere.Point(i, count, seed);
            // Point runs from top to bottom, so a `lowest` of 0 keeps the upper half and -1 keeps
            // all.
            if (at.Y >= lowest)
                m_tufts.Add((centre + radii * at * (.9f + .06f * random.NextSingle()), size * (.8f + .4f * random.NextSingle())));
        }
    }

    public override float Distance(Vector3 point)
    {
        float distance = m_core.Distance(point);
        // Far out the loop over the tufts is skipped; .2 is taken off as room for tufts that stand
        // out of the core.
        if (distance > .5f)
            return distance - .2f;
        foreach (var (tuft, radius) in m_tufts)
            distance = Join(distance, (point - tuft).Length() - radius, m_melt);
        return distance;
    }
}
