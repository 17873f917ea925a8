namespace Engine;

using System.Numerics;

/// <summary>Turns in degrees, with y up and z to the front: +90° about y turns the front to +x.</summary>
public static class Rotations
{
    private const float RADIANS = MathF.PI / 180;

    /// <summary>About z, then x, then y, in degrees.</summary>
    public static Quaternion Euler(float x, float y, float z) => Quaternion.CreateFromYawPitchRoll(y * RADIANS, x * RADIANS, z * RADIANS);

    public static Quaternion Euler(Vector3 degrees) => Euler(degrees.X, degrees.Y, degrees.Z);

    public static Quaternion About(Vector3 axis, float degrees) => Quaternion.CreateFromAxisAngle(Vector3.Normalize(axis), degrees * RADIANS);

    /// <summary>The angles that <see cref="Euler(Vector3)"/> takes, each from 0 to 360.</summary>
    public static Vector3 ToEuler(this Quaternion q)
    {
        var sinX = 2 * (q.W * q.X - q.Y * q.Z);
        float x, y, z;
        if (MathF.Abs(sinX) > 0.99999f)
        {
            x = MathF.CopySign(MathF.PI / 2, sinX);
            y = 2 * MathF.Atan2(q.Y, q.W);
            z = 0;
        }
        else
        {
            x = MathF.Asin(sinX);
            y = MathF.Atan2(2 * (q.W * q.Y + q.X * q.Z), 1 - 2 * (q.X * q.X + q.Y * q.Y));
            z = MathF.Atan2(2 * (q.W * q.Z + q.X * q.Y), 1 - 2 * (q.X * q.X + q.Z * q.Z));
        }
        return new(Positive(x), Positive(y), Positive(z));

        static float Positive(float radians)
        {
            var degrees = radians / RADIANS;
            return degrees < -0.0001f ? degrees + 360 : MathF.Max(degrees, 0);
        }
    }

    /// <summary>Turns the front along a direction; identity for a direction without length.</summary>
    public static Quaternion Look(Vector3 direction, Vector3 up)
    {
        if (direction.LengthSquared() < 1e-12f)
            return Quaternion.Identity;
        var z = Vector3.Normalize(direction);
        var x = Vector3.Cross(up, z);
        if (x.LengthSquared() < 1e-12f)
            x = Vector3.Cross(MathF.Abs(z.Y) > 0.9f ? -Vector3.UnitZ * MathF.Sign(z.Y) : Vector3.UnitY, z);
        x = Vector3.Normalize(x);
        var y = Vector3.Cross(z, x);
        return Quaternion.CreateFromRotationMatrix(new(x.X, x.Y, x.Z, 0, y.X, y.Y, y.Z, 0, z.X, z.Y, z.Z, 0, 0, 0, 0, 1));
    }

    public static Quaternion Look(Vector3 direction) => Look(direction, Vector3.UnitY);

    /// <summary>Between two turns, the short way, with t held between 0 and 1.</summary>
    public static Quaternion Slerp(Quaternion from, Quaternion to, float t) => Quaternion.Slerp(from, to, Math.Clamp(t, 0, 1));

    /// <summary>Degrees between two directions.</summary>
    public static float Angle(Vector3 from, Vector3 to)
    {
        var length = MathF.Sqrt(from.LengthSquared() * to.LengthSquared());
        return length < 1e-15f ? 0 : MathF.Acos(Math.Clamp(Vector3.Dot(from, to) / length, -1, 1)) / RADIANS;
    }

    /// <summary>Turns a vector toward another by at most so many degrees; its length stays.</summary>
    public static Vector3 RotateToward(Vector3 from, Vector3 to, float maxDegrees)
    {
        var angle = Angle(from, to);
        if (angle < 1e-4f || from.LengthSquared() < 1e-12f)
            return from;
        var axis = Vector3.Cross(from, to);
        if (axis.LengthSquared() < 1e-12f)
            axis = MathF.Abs(from.Y) < 0.9f * from.Length() ? Vector3.UnitY : Vector3.UnitX;
        return Vector3.Transform(from, About(axis, MathF.Min(angle, maxDegrees)));
    }
}
