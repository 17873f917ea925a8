namespace Engine;

using System.Numerics;
using R3;

/// <summary>
/// A volume that reports what it touches and that rays hit. Nothing is ever pushed: all volumes are triggers. A volume that is
/// switched off forgets its contacts without reporting an end.
/// </summary>
public abstract class Collider : Component
{
    [Authored] protected Vector3 m_center;

    private Subject<Collider>? m_entered;
    private Subject<Collider>? m_stayed;
    private Subject<Collider>? m_left;

    /// <summary>Where it was at the last physics step.</summary>
    private Vector3 m_lastCenter;

    /// <summary>How far behind its object it is while contacts are looked for on the way.</summary>
    private Vector3 m_lag;

    public Vector3 center { get => m_center; set => m_center = value; }

    /// <summary>Another volume has come into contact; one that was there when this one was switched on counts too.</summary>
    public Observable<Collider> entered => m_entered ??= new();

    /// <summary>Each physics step of a contact, the first included.</summary>
    public Observable<Collider> stayed => m_stayed ??= new();

    public Observable<Collider> left => m_left ??= new();

    /// <summary>It also touches what its object has passed in a slow frame. For what flies; what jumps from place to place would touch too much.</summary>
    public bool isSwept { get; set; }

    public Vector3 worldCenter => transform.TransformPoint(m_center) + m_lag;

    /// <summary>The box along the world's axes that just holds the volume.</summary>
    public abstract (Vector3 min, Vector3 max) bounds { get; }

    /// <summary>The distance along a ray, its direction of length 1, at which it meets the volume.</summary>
    public abstract bool TryHit(Vector3 origin, Vector3 direction, out float distance);

    internal abstract bool Touches(Collider other);

    protected internal override void OnEnabled()
    {
        Sweep(1);
        Physics.Add(this);
    }

    protected internal override void OnDisabled() => Physics.Remove(this);

    /// <summary>Goes a share of the way from where it was at the last step to where its object is now.</summary>
    internal void Sweep(float share)
    {
        m_lag = Vector3.Zero;
        var center = worldCenter;
        if (share < 1)
            m_lag = (1 - share) * (m_lastCenter - center);
        else
            m_lastCenter = center;
    }

    internal void ReportEntered(Collider other) => m_entered?.OnNext(other);
    internal void ReportStayed(Collider other) => m_stayed?.OnNext(other);
    internal void ReportLeft(Collider other) => m_left?.OnNext(other);
}

public sealed class SphereCollider : Collider
{
    [Authored] private float m_radius = 0.5f;

    /// <summary>In the object's own size; the largest of its three scales counts.</summary>
    public float radius { get => m_radius; set => m_radius = value; }

    public float worldRadius
    {
        get
        {
            var scale = Vector3.Abs(transform.lossyScale);
            return m_radius * MathF.Max(scale.X, MathF.Max(scale.Y, scale.Z));
        }
    }

    public override (Vector3 min, Vector3 max) bounds => (worldCenter - new Vector3(worldRadius), worldCenter + new Vector3(worldRadius));

    public override bool TryHit(Vector3 origin, Vector3 direction, out float distance)
    {
        var toCenter = worldCenter - origin;
        var along = Vector3.Dot(toCenter, direction);
        var radius = worldRadius;
        var rest = radius * radius - (toCenter.LengthSquared() - along * along);
        distance = rest < 0 ? 0 : along - MathF.Sqrt(rest);
        if (rest < 0 || along + MathF.Sqrt(rest) < 0)
            return false;
        distance = MathF.Max(0, distance);
        return true;
    }

    internal override bool Touches(Collider other)
    {
        if (other is not SphereCollider sphere)
            return other.Touches(this);
        var reach = worldRadius + sphere.worldRadius;
        return Vector3.DistanceSquared(worldCenter, sphere.worldCenter) <= reach * reach;
    }
}

public sealed class BoxCollider : Collider
{
    [Authored] private Vector3 m_size = Vector3.One;

    /// <summary>Whole lengths of the edges, in the object's own size.</summary>
    public Vector3 size { get => m_size; set => m_size = value; }

    private Vector3 halfSize => Vector3.Abs(m_size * transform.lossyScale) / 2;

    public override (Vector3 min, Vector3 max) bounds
    {
        get
        {
            var half = halfSize;
            var reach = Vector3.Abs(transform.right) * half.X + Vector3.Abs(transform.up) * half.Y + Vector3.Abs(transform.forward) * half.Z;
            return (worldCenter - reach, worldCenter + reach);
        }
    }

    public override bool TryHit(Vector3 origin, Vector3 direction, out float distance)
    {
        var turnBack = Quaternion.Inverse(transform.rotation);
        var start = Vector3.Transform(origin - worldCenter, turnBack);
        var way = Vector3.Transform(direction, turnBack);
        var half = halfSize;
        var (first, last) = (0f, float.MaxValue);
        for (var axis = 0; axis < 3; axis++)
        {
            if (MathF.Abs(way[axis]) < 1e-9f)
            {
                if (MathF.Abs(start[axis]) > half[axis])
                {
                    distance = 0;
                    return false;
                }
                continue;
            }
            var a = (-half[axis] - start[axis]) / way[axis];
            var b = (half[axis] - start[axis]) / way[axis];
            first = MathF.Max(first, MathF.Min(a, b));
            last = MathF.Min(last, MathF.Max(a, b));
        }
        distance = first;
        return first <= last;
    }

    internal override bool Touches(Collider other)
    {
        if (other is SphereCollider sphere)
        {
            var local = Vector3.Transform(sphere.worldCenter - worldCenter, Quaternion.Inverse(transform.rotation));
            var half = halfSize;
            return Vector3.DistanceSquared(local, Vector3.Clamp(local, -half, half)) <= sphere.worldRadius * sphere.worldRadius;
        }
        return Touches((BoxCollider)other);
    }

    /// <summary>Two boxes are apart if the shadows they cast along one of fifteen directions are.</summary>
    private bool Touches(BoxCollider other)
    {
        Span<Vector3> own = [transform.right, transform.up, transform.forward];
        Span<Vector3> others = [other.transform.right, other.transform.up, other.transform.forward];
        var (half, otherHalf) = (halfSize, other.halfSize);
        var between = other.worldCenter - worldCenter;
        for (var i = 0; i < 3; i++)
        {
            if (AreApart(own[i], own, others) || AreApart(others[i], own, others))
                return false;
            for (var j = 0; j < 3; j++)
                if (Vector3.Cross(own[i], others[j]) is var axis && axis.LengthSquared() > 1e-6f && AreApart(axis, own, others))
                    return false;
        }
        return true;

        bool AreApart(Vector3 axis, Span<Vector3> ownAxes, Span<Vector3> otherAxes)
        {
            var reach = 0f;
            for (var i = 0; i < 3; i++)
                reach += MathF.Abs(Vector3.Dot(ownAxes[i], axis)) * half[i] + MathF.Abs(Vector3.Dot(otherAxes[i], axis)) * otherHalf[i];
            return MathF.Abs(Vector3.Dot(between, axis)) > reach;
        }
    }
}
