namespace Engine;

using System.Numerics;

/// <summary>
/// Walks an object over the field. Ways are found at once. It goes on from wherever the object is: somebody who writes the
/// position, on the ground or off it, is never pulled back; only <see cref="Warp"/> looks for walkable ground.
/// </summary>
public sealed class NavigationAgent : Component
{
    private const float ARRIVAL = 0.05f;

    /// <summary>The share of an overlap that is left after a second is next to nothing.</summary>
    private const float PUSH_RATE = 8;

    [Authored] private float m_speed = 3.5f;
    [Authored] private float m_angularSpeed = 120;
    [Authored] private float m_acceleration = 8;
    [Authored] private float m_radius = 0.5f;
    [Authored] private float m_height = 2;
    [Authored] private int m_avoidancePriority = 50;
    [Authored] private bool m_autoBraking = true;
    [Authored] private bool m_isSolid = true;

    private readonly NavigationPath m_path = new();
    private Vector3 m_destination;
    private Vector3 m_lastPosition;
    private int m_nextCorner;

    // Broad walkers can block each other in a narrow place for ever: who gets nowhere squeezes through for a moment.
    private const float PATIENCE = 1.5f, FAR = 4, LEAST_WAY = 1;
    private Vector3 m_waitedAt;
    private float m_waited;
    private double m_squeezesUntil;

    private const float SHARP_TURN = 0.5f;
    private double m_turnsSharplyUntil;

    public float speed { get => m_speed; set => m_speed = value; }

    /// <summary>Degrees a second.</summary>
    public float angularSpeed { get => m_angularSpeed; set => m_angularSpeed = value; }

    public float acceleration { get => m_acceleration; set => m_acceleration = value; }
    public float radius { get => m_radius; set => m_radius = value; }
    public float height { get => m_height; set => m_height = value; }

    /// <summary>0 is the strongest: the others make way.</summary>
    public int avoidancePriority { get => m_avoidancePriority; set => m_avoidancePriority = value; }

    /// <summary>Slows down before the goal.</summary>
    public bool autoBraking { get => m_autoBraking; set => m_autoBraking = value; }

    /// <summary>Takes up room. Others walk around it and are pushed aside where they overlap; without it they pass through each other.</summary>
    public bool isSolid { get => m_isSolid; set => m_isSolid = value; }

    public bool updatePosition { get; set; } = true;
    public bool updateRotation { get; set; } = true;

    /// <summary>Stands still and keeps its way.</summary>
    public bool isStopped { get; set; }

    public Vector3 velocity { get; set; }

    /// <summary>From the call that sets the destination until arrival.</summary>
    public bool hasPath { get; private set; }

    /// <summary>Never true: ways are found inside the call that asks for them.</summary>
    public bool pathPending => false;

    /// <summary>How well the last search for a way went; complete while it is not looking for one.</summary>
    public NavigationPathStatus pathStatus { get; private set; }

    public NavigationPath path => m_path;
    public bool isOnField => Navigation.field.IsWalkable(transform.position);

    public Vector3 destination
    {
        get => hasPath ? m_destination : transform.position;
        set => SetDestination(value);
    }

    /// <summary>The length of the way that is left.</summary>
    public float remainingDistance
    {
        get
        {
            var length = 0f;
            var from = transform.position;
            for (var i = m_nextCorner; hasPath && i < m_path.m_corners.Count; i++)
            {
                length += FlatDistance(from, m_path.m_corners[i]);
                from = m_path.m_corners[i];
            }
            return length;
        }
    }

    protected internal override void OnEnabled() => Navigation.Add(this);

    protected internal override void OnDisabled()
    {
        ResetPath();
        Navigation.Remove(this);
    }

    /// <summary>Sends it on its way; false when there is no ground at all.</summary>
    public bool SetDestination(Vector3 goal)
    {
        if (!isActiveAndEnabled)
            return false;
        m_destination = goal;
        Navigation.FindPath(transform.position, goal, m_path);
        m_nextCorner = 0;
        m_lastPosition = transform.position;
        pathStatus = m_path.status;
        return hasPath = pathStatus != NavigationPathStatus.Invalid;
    }

    public void SetPath(NavigationPath path)
    {
        if (path != m_path)
        {
            m_path.Clear();
            m_path.m_corners.AddRange(path.corners);
            m_path.status = path.status;
        }
        m_nextCorner = 0;
        m_lastPosition = transform.position;
        pathStatus = m_path.status;
        hasPath = isActiveAndEnabled && m_path.m_corners.Count > 0;
        if (hasPath)
            m_destination = m_path.m_corners[^1];
    }

    /// <summary>Finds a way without taking it.</summary>
    public bool CalculatePath(Vector3 goal, NavigationPath path) => Navigation.FindPath(transform.position, goal, path);

    public void ResetPath()
    {
        m_path.Clear();
        pathStatus = NavigationPathStatus.Complete;
        hasPath = false;
        velocity = Vector3.Zero;
    }

    /// <summary>To the nearest walkable point, whatever the distance; its way is forgotten.</summary>
    public bool Warp(Vector3 position)
    {
        ResetPath();
        if (!Navigation.TrySample(position, float.MaxValue, out var nearest))
            return false;
        transform.position = nearest;
        return true;
    }

    /// <summary>Whether something unwalkable lies between here and there.</summary>
    public bool IsBlocked(Vector3 target, out Vector3 lastFree) => Navigation.IsBlocked(transform.position, target, out lastFree);

    internal void Advance()
    {
        if (!hasPath || isStopped || Time.delta <= 0)
        {
            if (isStopped)
                velocity = Vector3.Zero;
            return;
        }
        var position = transform.position;
        if (Vector3.DistanceSquared(position, m_lastPosition) > 1)
        {
            // Somebody has carried it off: the old corners lead nowhere.
            SetDestination(m_destination);
            if (!hasPath)
                return;
        }
        while (m_nextCorner < m_path.m_corners.Count - 1 && m_path.m_corners[m_nextCorner] is var corner && FlatDistance(position, corner) < MathF.Max(ARRIVAL, m_speed * Time.delta))
        {
            m_nextCorner++;
            if (Navigation.IsBlocked(position, m_path.m_corners[m_nextCorner], out _))
                position = corner; // in a long frame it is still before the edge
        }
        var left = remainingDistance;
        if (left <= ARRIVAL)
        {
            Arrive();
            return;
        }
        LosePatience(position, left);
        Steer(position, left);
        if (updateRotation && velocity.LengthSquared() > 1e-4f)
            transform.rotation = Turn(transform.rotation, velocity, m_angularSpeed * Time.delta);
        if (!updatePosition)
            return;
        var way = velocity * Time.delta;
        if (way.Length() >= left)
        {
            Place(m_path.m_corners[^1]);
            Arrive();
            return;
        }
        if (Navigation.IsWalkable(position) && !Navigation.IsWalkable(position + way))
            LeaveEdge(position);
        Place(Slide(position, position + way));
    }

    /// <summary>Who has swung against an edge turns without a swing for a moment. If the next corner lies behind that edge, it takes another way.</summary>
    private void LeaveEdge(Vector3 position)
    {
        m_turnsSharplyUntil = Time.now + SHARP_TURN;
        if (Navigation.IsBlocked(position, m_path.m_corners[m_nextCorner], out _))
            SetDestination(m_destination);
    }

    /// <summary>Whoever gets nowhere for a while squeezes through.</summary>
    private void LosePatience(Vector3 position, float left)
    {
        if (m_waited == 0)
            m_waitedAt = position;
        m_waited += Time.delta;
        if (m_waited <= PATIENCE)
            return;
        if (left > FAR && FlatDistance(position, m_waitedAt) < LEAST_WAY)
            m_squeezesUntil = Time.now + PATIENCE;
        m_waited = 0;
    }

    /// <summary>Brings the velocity nearer to that which leads to the next corner, around others.</summary>
    private void Steer(Vector3 position, float left)
    {
        var corner = m_path.m_corners[m_nextCorner];
        var direction = Flat(corner - position);
        direction = direction == Vector3.Zero ? direction : Vector3.Normalize(direction);
        var wantedSpeed = m_autoBraking ? MathF.Min(m_speed, MathF.Sqrt(2 * m_acceleration * left) + ARRIVAL) : m_speed;
        var wanted = Avoid(position, direction) * wantedSpeed;
        var change = wanted - velocity;
        var mostChange = m_acceleration * Time.delta;
        velocity = change.LengthSquared() <= mostChange * mostChange || Time.now < m_turnsSharplyUntil ? wanted : velocity + Vector3.Normalize(change) * mostChange;
        // One that swings past a corner nearer than it can turn would circle it for ever.
        if (Vector3.Dot(velocity, direction) < 0.5f * velocity.Length() && FlatDistance(position, corner) < MathF.Max(1, velocity.LengthSquared() / m_acceleration))
            velocity = direction * velocity.Length();
    }

    /// <summary>Makes way for another one that stands in the same place, each by its half.</summary>
    internal void PushApart(NavigationAgent other)
    {
        var away = Flat(transform.position - other.transform.position);
        var overlap = worldRadius + other.worldRadius - away.Length();
        if (overlap <= 0 || !takesRoom || !other.takesRoom)
            return;
        away = away.LengthSquared() < 1e-6f ? Vector3.UnitX : Vector3.Normalize(away);
        var way = away * (overlap / 2 * MathF.Min(1, PUSH_RATE * Time.delta));
        Push(way);
        other.Push(-way);
    }

    /// <summary>A step aside that is no part of its way; borders hold it.</summary>
    public void Push(Vector3 way)
    {
        var position = transform.position;
        if (updatePosition && Navigation.field.IsWalkable(position))
            Place(Slide(position, position + way));
    }

    private bool takesRoom => m_isSolid && Time.now >= m_squeezesUntil;
    private float worldRadius => m_radius * MathF.Abs(transform.lossyScale.X);

    private void Arrive()
    {
        hasPath = false;
        velocity = Vector3.Zero;
        m_lastPosition = transform.position;
    }

    private void Place(Vector3 position)
    {
        if (Navigation.field.IsWalkable(position))
            position.Y = Navigation.field.HeightAt(position);
        transform.position = m_lastPosition = position;
    }

    /// <summary>Goes along a border instead of through it.</summary>
    private static Vector3 Slide(Vector3 from, Vector3 to)
    {
        var field = Navigation.field;
        if (!field.IsWalkable(from) || field.IsWalkable(to))
            return to;
        var alongX = to with { Z = from.Z };
        if (field.IsWalkable(alongX))
            return alongX;
        var alongZ = to with { X = from.X };
        return field.IsWalkable(alongZ) ? alongZ : from;
    }

    /// <summary>Bends the direction around others that stand in the way and are at least as strong.</summary>
    private Vector3 Avoid(Vector3 position, Vector3 direction)
    {
        if (!takesRoom)
            return direction;
        var push = Vector3.Zero;
        foreach (var other in Navigation.agents)
        {
            if (other == null || other == this || !other.m_isSolid || other.m_avoidancePriority > m_avoidancePriority)
                continue;
            var away = Flat(position - other.transform.position);
            var room = worldRadius + other.worldRadius;
            var distance = away.Length();
            if (distance >= room * 1.5f || Vector3.Dot(away, direction) > 0)
                continue;
            // Everybody passes on the same side, so that two who meet do not mirror each other.
            var side = new Vector3(direction.Z, 0, -direction.X);
            var weight = 1 - distance / (room * 1.5f);
            push += side * weight + (distance > 1e-3f ? away / distance * weight * 0.5f : Vector3.Zero);
        }
        if (push == Vector3.Zero)
            return direction;
        var bent = direction + push;
        return bent.LengthSquared() < 1e-4f ? direction : Vector3.Normalize(bent);
    }

    private static Quaternion Turn(Quaternion from, Vector3 direction, float maxDegrees)
    {
        var forward = Flat(Vector3.Transform(Vector3.UnitZ, from));
        var goal = Rotations.Look(Flat(direction));
        var angle = Rotations.Angle(forward, direction);
        return angle <= maxDegrees || angle < 0.01f ? goal : Rotations.Slerp(Rotations.Look(forward), goal, maxDegrees / angle);
    }

    private static Vector3 Flat(Vector3 vector) => vector with { Y = 0 };
    private static float FlatDistance(Vector3 a, Vector3 b) => Flat(a - b).Length();
}
