namespace Engine;

using System.Numerics;

/// <summary>
/// A thing that moves by itself: it keeps its velocity, is slowed by drag, may fall, and comes to rest on the volumes of the
/// layers that carry it. Enough for things that are thrown or pushed; bodies do not push each other.
/// </summary>
public sealed class Body : Component
{
    private const float GRAVITY = 9.81f;

    [Authored] private float m_drag;
    [Authored] private bool m_useGravity;
    [Authored] private float m_radius;
    [Authored] private float m_bounce = 0.3f;
    [Authored] private int m_groundMask;

    public Vector3 velocity { get; set; }

    /// <summary>The share of the velocity that is lost in a second.</summary>
    public float drag { get => m_drag; set => m_drag = value; }

    public bool useGravity { get => m_useGravity; set => m_useGravity = value; }

    /// <summary>How far the middle stays above the ground.</summary>
    public float radius { get => m_radius; set => m_radius = value; }

    /// <summary>The layers it can't fall through.</summary>
    public int groundMask { get => m_groundMask; set => m_groundMask = value; }

    /// <summary>Thrown away from a point, the nearer the stronger, as if the blast came from a little below.</summary>
    public void AddExplosion(float force, Vector3 point, float range, float upward)
    {
        var away = transform.position - (point - Vector3.UnitY * upward);
        var distance = away.Length();
        if (distance >= range)
            return;
        var direction = distance < 1e-4f ? Vector3.UnitY : away / distance;
        velocity += direction * (force * (1 - distance / range) * Time.FIXED_DELTA);
    }

    protected internal override void OnEnabled() => Physics.Add(this);
    protected internal override void OnDisabled() => Physics.Remove(this);

    internal void Move()
    {
        if (m_useGravity)
            velocity -= Vector3.UnitY * (GRAVITY * Time.FIXED_DELTA);
        velocity *= MathF.Max(0, 1 - m_drag * Time.FIXED_DELTA);
        if (velocity == Vector3.Zero)
            return;
        var from = transform.position;
        var to = from + velocity * Time.FIXED_DELTA;
        if (m_groundMask != 0 && velocity.Y < 0 && Physics.Raycast(from, -Vector3.UnitY, from.Y - to.Y + m_radius, m_groundMask, out var ground))
        {
            to.Y = ground.point.Y + m_radius;
            var rebound = -velocity.Y * m_bounce;
            // What touches the ground rubs against it, too.
            velocity = new(velocity.X * 0.8f, rebound < 0.5f ? 0 : rebound, velocity.Z * 0.8f);
        }
        transform.position = to;
    }
}
