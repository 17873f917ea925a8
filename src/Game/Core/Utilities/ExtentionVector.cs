public static class ExtentionVector
{
    /// <summary>True only for vectors that differ by nothing that a float can hold.</summary>
    public static bool IsAlmostZeroMagnitude(this Vector3 a, Vector3 b) => (a - b).LengthSquared() <= float.Epsilon;

    public static bool IsSame(this Vector3 a, Vector3 b) => a.IsAlmostZeroMagnitude(b);

    public static bool IsNaNAnyElements(this Vector3 v) => float.IsNaN(v.X) || float.IsNaN(v.Y) || float.IsNaN(v.Z);
}
