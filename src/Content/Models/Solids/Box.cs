/*
 * Gives the distance to a turned box with rounded edges. The constructor shrinks the half sizes by
 * the rounding and Distance adds it back, so the outer size stays as given. Sketch rebuilds the
 * full sizes and returns two triangles for each of five sides.
 */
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

    /// <summary>All sides but the one on the ground.</summary>
    public override Vector3[] Sketch()
    {
        var (corners, half) = (new List<Vector3>(), m_half + new Vector3(m_rounding));
        // `along` × `up` equals `side` in each row, which makes the triangles wind the same way
        // seen from outside. A new row has to keep this.
        foreach (var (side, along, up) in (ReadOnlySpan<(Vector3, Vector3, Vector3)>)[(Vector3.UnitY, Vector3.UnitZ, Vector3.UnitX), (Vector3.UnitX, Vector3.UnitY, Vector3.UnitZ), (-Vector3.UnitX, Vector3.UnitZ, Vector3.UnitY), (Vector3.UnitZ, Vector3.UnitX, Vector3.UnitY), (-Vector3.UnitZ, Vector3.UnitY, Vector3.UnitX)])
        {
            Vector3 Corner(int across, int high) => centre + Vector3.Transform((side + along * across + up * high) * half, Quaternion.Inverse(m_back));
            corners.AddRange([Corner(-1, -1), Corner(1, -1), Corner(1, 1), Corner(-1, -1), Corner(1, 1), Corner(-1, 1)]);
        }
        return [.. corners];
    }

    public override float Distance(Vector3 point)
    {
        var p = Vector3.Abs(Vector3.Transform(point - centre, m_back)) - m_half;
        // The first term counts outside the inner box, the second inside it. With half 1 and
        // rounding .1, the point (1, 0, 0) gives .1 + 0 - .1 = 0.
        return Vector3.Max(p, Vector3.Zero).Length() + Min(Max(p.X, Max(p.Y, p.Z)), 0) - m_rounding;
    }
}
