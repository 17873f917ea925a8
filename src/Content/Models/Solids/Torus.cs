/*
 * Measures a ring that lies in the XZ plane before its turn: Distance turns the point back, then
 * works in the cross-section of the ring.
 */
namespace Content.Models;

using System.Numerics;
using static System.MathF;

public sealed class Torus : Solid
{
    private readonly float m_ring, m_thickness;
    private readonly Quaternion m_back;

    public Torus(Vector3 centre, float ring, float thickness, Quaternion turn)
    {
        this.centre = centre;
        reach = ring + thickness;
        (m_ring, m_thickness) = (ring, thickness);
        m_back = Quaternion.Inverse(turn);
    }

    public override float Distance(Vector3 point)
    {
        var p = Vector3.Transform(point - centre, m_back);
        // With ring 1 and thickness .2, a point at (1.5, 0, 0) is .5 outside the middle circle and
        // .3 from the surface.
        float outward = Sqrt(p.X * p.X + p.Z * p.Z) - m_ring;
        return Sqrt(outward * outward + p.Y * p.Y) - m_thickness;
    }
}
