namespace Content.Models;

using System.Numerics;
using static System.MathF;

public sealed class Box : Solid
{
    private readonly Vector3 m_half;
    private readonly float m_rounding;
    private readonly Quaternion m_back;

    public Box(Vector3 centre, Vector3 half, float rounding, Quaternion turn)
    {
        this.centre = centre;
        reach = half.Length();
        m_half = half - new Vector3(rounding);
        m_rounding = rounding;
        m_back = Quaternion.Inverse(turn);
    }

    public override float Distance(Vector3 point)
    {
        var p = Vector3.Abs(Vector3.Transform(point - centre, m_back)) - m_half;
        return Vector3.Max(p, Vector3.Zero).Length() + Min(Max(p.X, Max(p.Y, p.Z)), 0) - m_rounding;
    }
}
