/*
 * Cuts a convex body out of planes, each stored as a unit normal and its height above the centre.
 * Rock and Gem choose the planes with the help of a seed and hand them to the private constructor.
 * Distance takes the greatest distance of the point over the planes, rounded by the bevel where
 * two are nearly equal. Far points skip that loop and get the distance to the enclosing ball.
 */
namespace Content.Models;

using System.Numerics;
using static System.MathF;

/// <summary>A convex solid of many planes with soft edges: boulders, pebbles, crystals.</summary>
public sealed class Facets : Solid
{
    private readonly Vector3[] m_normals;
    private readonly float[] m_heights;
    private readonly float m_bevel;

    Facets(Vector3 centre, float reach, Vector3[] normals, float[] heights, float bevel)
    {
        this.centre = centre;
        this.reach = reach;
        (m_normals, m_heights, m_bevel) = (normals, heights, bevel);
    }

    public static Facets Rock(Vector3 centre, Vector3 radii, int seed, int planes, float bevel, float roughness)
    {
        var random = new Random(seed);
        float Random() => random.NextSingle() - .5f;
        var normals = new Vector3[planes];
        var heights = new float[planes];
        for (int i = 0; i < planes; i++)
        {
            // The draws run in a fixed order, three for the normal and one for the height, so an
            // extra draw would reshape the later planes of a seed.
            normals[i] = Vector3.Normalize(Sphere.Point(i, planes, seed) + new Vector3(Random(), Random(), Random()) * .55f);
            // (radii * normal).Length() is the height at which a plane touches the ellipsoid;
            // roughness moves it inwards by up to that fraction.
            heights[i] = (radii * normals[i]).Length() * (1 - roughness * random.NextSingle());
        }
        return new Facets(centre, Max(radii.X, Max(radii.Y, radii.Z)) * 1.35f, normals, heights, bevel);
    }

    public static Facets Gem(Vector3 foot, Vector3 tip, float radius, int sides, float bevel, int seed)
    {
        var axis = tip - foot;
        float length = axis.Length();
        axis /= length;
        // A helper almost parallel to the axis would give a cross product near zero, so upright
        // gems use X.
        var x = Vector3.Normalize(Vector3.Cross(axis, Abs(axis.Y) < .9f ? Vector3.UnitY : Vector3.UnitX));
        var y = Vector3.Cross(axis, x);
        var centre = (foot + tip) / 2;
        var random = new Random(seed);
        var normals = new List<Vector3>();
        var heights = new List<float>();
        void Plane(Vector3 normal, Vector3 through)
        {
            normals.Add(Vector3.Normalize(normal));
            heights.Add(Vector3.Dot(through - centre, normals[^1]));
        }
        for (int i = 0; i < sides; i++)
        {
            float angle = i * 2 * PI / sides + seed;
            var outward = x * Cos(angle) + y * Sin(angle);
            Plane(outward - axis * .10f, foot + axis * length * .6f + outward * radius);              // the sides widen a little up to the shoulder
            // The cap narrows from the full radius to nothing over .38 to .48 of the length. The
            // shoulder lies .4 below the tip, so cap and lower side meet at a slightly varying
            // height.
            Plane(outward + axis * (radius / (length * (.38f + .1f * random.NextSingle()))), tip);
        }
        Plane(-axis, foot);
        return new Facets(centre, length / 2 + radius * 1.2f, [.. normals], [.. heights], bevel);
    }

    public override float Distance(Vector3 point)
    {
        var p = point - centre;
        float atLeast = p.Length() - reach;
        if (atLeast > .3f)
            return atLeast;
        float distance = -1e9f;
        for (int i = 0; i < m_normals.Length; i++)
            distance = Common(distance, Vector3.Dot(p, m_normals[i]) - m_heights[i], m_bevel);
        return distance;
    }
}
