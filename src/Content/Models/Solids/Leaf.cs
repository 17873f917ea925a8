/*
 * Turns a named shape into a table of half widths along a straight axis, then measures distances
 * against that table. Distance first undoes the bend and the cup so that the leaf becomes flat,
 * finds the signed distance to the outline in two dimensions, and intersects it with the
 * thickness. Sketch reads the same table for a few triangles and puts the bend back.
 */
namespace Content.Models;

using System.Numerics;
using static System.MathF;

/// <summary>A flat cushion cut along an outline: leaves, petals, ears, fins, flames, wings.</summary>
public sealed class Leaf : Solid
{
    private const int STEPS = 18;

    private readonly Vector3 m_root, m_axis, m_up, m_side, m_bend;
    private readonly float m_length, m_width, m_thickness, m_cup, m_slope;
    private readonly Vector2[] m_outline = new Vector2[STEPS + 1];        // way along the axis, half width there

    /// <summary>`widest` is where along its length the leaf is widest. `bend` lifts its middle, `cup` its long edges.</summary>
    public Leaf(Vector3 root, Vector3 tip, float width, float thickness, Vector3 up, Vector3 bend, string shape, float widest, float cup)
    {
        (m_root, m_axis, m_length) = (root, Vector3.Normalize(tip - root), (tip - root).Length());
        (m_width, m_thickness, m_cup, m_bend) = (width, thickness, cup, bend);
        var across = up - m_axis * Vector3.Dot(up, m_axis);
        // When `up` runs nearly along the axis, too little of it is left to give a direction, so
        // another perpendicular one is chosen.
        m_up = Vector3.Normalize(across.Length() < .05f ? Vector3.Cross(m_axis, Abs(m_axis.Y) < .9f ? Vector3.UnitY : Vector3.UnitX) : across);
        m_side = Vector3.Cross(m_up, m_axis);
        // The bend follows 4 * t * (1 - t), which is steepest at the two ends, where it changes by
        // 4 bends per length.
        m_slope = bend.Length() * 4 / m_length;
        for (int i = 0; i <= STEPS; i++)
        {
            float t = i / (float)STEPS;
            t = t * t * (3 - 2 * t) * .5f + t * .5f;                                            // closer steps at both ends
            m_outline[i] = new(t * m_length, Width(shape, t, widest) * width);
        }
        m_outline[STEPS].Y = Min(m_outline[STEPS].Y, .002f);
        centre = root + m_axis * m_length * .5f + bend * .6f;
        reach = m_length * .5f + width + bend.Length() * .6f + thickness;
    }

    private static float Width(string shape, float t, float widest)
    {
        bool isGrowing = t < widest;
        // e climbs from 0 at the foot to 1 at `widest` and falls back to 0 at the tip: with widest
        // .4, t = .7 gives .3 / .6 = .5. `widest` has to be below 1, since at 1 the tip would
        // divide 0 by 0.
        float e = isGrowing ? t / widest : (1 - t) / (1 - widest), rise = Sin(e * PI / 2), round = Sqrt(Max(0, 1 - (1 - e) * (1 - e)));
        return shape switch
        {
            "leaf" => isGrowing ? .42f + .58f * rise : rise * (.45f + .55f * e),                // pointed
            "ear" => isGrowing ? .62f + .38f * rise : round,                                    // round tip, broad foot
            "petal" => isGrowing ? .22f + .78f * rise : round,                                  // round tip, narrow foot
            "flame" => isGrowing ? Sqrt(e * (2 - e)) : e * (.55f + .45f * e * (2 - e)),         // drop with a thin tip
            "wing" => (isGrowing ? .45f + .55f * rise : Sqrt(e)) * (1 - .16f * Max(0, Sin(t * PI * 5))),
            _ => throw new ArgumentException($"Shape '{shape}' is unknown. Use leaf, ear, petal, flame or wing."),
        };
    }

    public override Vector3[] Sketch()
    {
        var widest = m_outline.MaxBy(edge => edge.Y);
        Vector3 Place(Vector2 edge, float side) => m_root + m_axis * edge.X + m_side * (edge.Y * side) + m_bend * (4 * edge.X / m_length * (1 - edge.X / m_length));
        Vector3 left = Place(widest, -1), right = Place(widest, 1), from = Place(m_outline[0], -1), to = Place(m_outline[0], 1);
        // Two triangles reach from the foot to the widest place and one goes on to the tip, where
        // the bend is 0.
        return [from, to, right, from, right, left, left, right, m_root + m_axis * m_length];
    }

    public override float Distance(Vector3 point)
    {
        var p = point - m_root;
        float part = Clamp01(Vector3.Dot(p, m_axis) / m_length);
        p -= m_bend * (4 * part * (1 - part));
        float along = Vector3.Dot(p, m_axis), side = Abs(Vector3.Dot(p, m_side)), height = Vector3.Dot(p, m_up) - m_cup * side * side / m_width;

        var flat = new Vector2(along, side);
        // `side` is 0 or more, so a half width of -1 makes points beyond either end count as
        // outside.
        float nearest = 1e9f, halfWidth = along < 0 || along > m_length ? -1 : 0;
        for (int i = 0; i < STEPS; i++)
        {
            Vector2 from = m_outline[i], edge = m_outline[i + 1] - from, q = flat - from;
            nearest = Min(nearest, (q - edge * Clamp01(Vector2.Dot(q, edge) / (edge.LengthSquared() + 1e-9f))).LengthSquared());
            if (along >= from.X && along < m_outline[i + 1].X)
                halfWidth = from.Y + edge.Y * (along - from.X) / edge.X;
        }
        // The table has no edge across the foot, so the distance to that edge is taken in here.
        if (side < m_outline[0].Y)
            nearest = Min(nearest, along * along);
        float outline = side < halfWidth ? -Sqrt(nearest) : Sqrt(nearest);
        // Undoing the bend shears space and makes distances too large, hence the division. The
        // .012 then moves the whole surface outwards.
        return Common(outline, Abs(height) - m_thickness, m_thickness * 1.6f) / Sqrt(1 + m_slope * m_slope * .5f) - .012f;
    }
}
