namespace Content.Models;

using System.Numerics;
using static System.MathF;

/// <summary>One piece of a toy. Pieces melt into each other over the width `blend`; a cutting one takes away from those before it.</summary>
public abstract class Solid
{
    public int colour, bone;
    public float blend = .05f;
    public bool cuts;
    public Vector3 centre;
    public float reach;                     // nothing of the solid is further from its centre

    public abstract float Distance(Vector3 point);

    /// <summary>Which bones carry the surface at this point.</summary>
    public virtual void Weigh(Vector3 point, float weight, Span<float> bones) => bones[bone] += weight;

    /// <summary>Three corners each of the few flat triangles that stand for it from afar; none if it has to be round.</summary>
    public virtual Vector3[] Sketch() => [];

    public float AddTo(float distance, Vector3 point) => cuts ? Cut(distance, Distance(point), blend) : Join(distance, Distance(point), blend);

    public static float Join(float a, float b, float blend)
    {
        if (blend <= 0)
            return Min(a, b);
        float overlap = Max(blend - Abs(a - b), 0) / blend;
        return Min(a, b) - overlap * overlap * blend * .25f;
    }
    public static float Cut(float from, float what, float blend) => -Join(-from, what, blend);
    public static float Common(float a, float b, float blend) => -Join(-a, -b, blend);

    public static Quaternion Turned(Vector3 degrees) =>
        Quaternion.CreateFromYawPitchRoll(degrees.Y * PI / 180, degrees.X * PI / 180, degrees.Z * PI / 180);
    protected static float Clamp01(float value) => Math.Clamp(value, 0, 1);
}
