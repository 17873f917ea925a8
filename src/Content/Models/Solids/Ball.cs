/*
 * Gives the distance to an ellipsoid that may be turned. The constructor prepares reciprocals of
 * the radii and the inverse turn, and Distance uses them to bring a point into the ball's own
 * space. Sketch goes the other way, from unit corners back to the world.
 */
namespace Content.Models;

using System.Numerics;
using static System.MathF;

public sealed class Ball : Solid
{
    private readonly Vector3 m_inverse, m_inverseSquared;
    private readonly Quaternion m_back;
    private readonly bool m_isTurned;
    private readonly float m_thinnest;

    public Ball(Vector3 centre, Vector3 radii, Quaternion turn)
    {
        this.centre = centre;
        reach = Max(radii.X, Max(radii.Y, radii.Z));
        m_thinnest = Min(radii.X, Min(radii.Y, radii.Z));
        m_inverse = Vector3.One / radii;
        m_inverseSquared = m_inverse * m_inverse;
        m_isTurned = turn != Quaternion.Identity;
        m_back = Quaternion.Inverse(turn);
    }

    public override Vector3[] Sketch()
    {
        if (reach > .2f)
            return [];
        // Two flat rhombs that cross.
        Vector3 Corner(float x, float y, float z) => centre + Vector3.Transform(new Vector3(x, y, z) / m_inverse, Quaternion.Inverse(m_back));
        Vector3 top = Corner(0, 1, 0), bottom = Corner(0, -1, 0);
        return [bottom, Corner(1, 0, 0), top, bottom, top, Corner(-1, 0, 0), bottom, Corner(0, 0, 1), top, bottom, top, Corner(0, 0, -1)];
    }

    public override float Distance(Vector3 point)
    {
        var p = point - centre;
        if (m_isTurned)
            p = Vector3.Transform(p, m_back);
        float near = (p * m_inverse).Length(), slope = (p * m_inverseSquared).Length();
        // Exact for equal radii: with radius 2 and a point 3 away, near is 1.5 and slope .75, so
        // 1.5 * .5 / .75 = 1. At the centre slope is 0 and the division would give NaN, so the
        // depth to the nearest side is returned.
        return slope < 1e-5f ? -m_thinnest : near * (near - 1) / slope;
    }
}
