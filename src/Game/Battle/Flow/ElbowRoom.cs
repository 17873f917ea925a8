namespace Kelvo.Battle;

using System.Runtime.InteropServices;

/// <summary>
/// Lets the player see every fighter: whoever stands before another one on the screen steps aside, around its opponent, so that
/// nobody gets out of reach. Bodies that hold a skill keep their place.
/// </summary>
public sealed class ElbowRoom : Component
{
    /// <summary>Units a second.</summary>
    private const float SPEED = 14;

    /// <summary>The more of a body is hidden, the faster it moves.</summary>
    private const float GAIN = 3;

    /// <summary>So many seconds somebody who walks may be moved aside. Then it is left alone until it stands: it might never arrive.</summary>
    private const float PATIENCE = 2;

    /// <summary>So much of a body may be hidden before somebody moves.</summary>
    private const float LEAST = .12f;

    /// <summary>The share of an attack's reach that is used to stand apart.</summary>
    private const float REACH = .85f;

    /// <summary>From this half size on, a body needs room among rocks; and the share of its box that it fills.</summary>
    private const float BROAD = 4, BODY = .85f;

    private readonly List<Body> m_bodies = [];

    /// <summary>For how long each one has been moved aside on its way, by its id.</summary>
    private readonly Dictionary<int, float> m_held = [];

    /// <param name="place">The middle of its box on the ground.</param>
    /// <param name="half">Half of its box across the view and along it.</param>
    /// <param name="isFixed">It can't or must not move now.</param>
    private record struct Body(CharacterComponent it, Vector2 place, Vector2 half, float height, int target, bool isFixed, Vector2 way);

    public BattleManager battle { get; set; }

    protected override void OnLateUpdate()
    {
        if (!battle.isMainRunning || battle.isFinished || Time.delta <= 0 || EngineCamera.main is not { } camera)
            return;
        m_bodies.Clear();
        var members = battle.formationManager.members;
        for (var i = 0; i < members.Count; i++)
            Add(members[i].characterComponent);
        if (!m_bodies.Exists(static member => member.it.status.IsInAction()))
            return;
        var groups = battle.enemySpawnObjectManager.enemySpawnObjects;
        for (var i = 0; i < groups.Count; i++)
            for (var j = 0; j < groups[i].enemys.Count; j++)
                if (groups[i].enemys[j].gameObject.Get<CharacterComponent>() is { isInitialized: true } enemy && (enemy.status.IsInAction() || IsTarget(enemy.sceneObject)))
                    Add(enemy);

        var cover = camera.transform.forward is var front && front.Y < -.1f ? new Vector2(front.X, front.Z).Length() / -front.Y : 1;
        for (var i = 0; i < m_bodies.Count; i++)
            for (var j = i + 1; j < m_bodies.Count; j++)
                Part(i, j, cover);
        for (var i = 0; i < m_bodies.Count; i++)
            KeepInReach(i);
        for (var i = 0; i < m_bodies.Count; i++)
            KeepClear(i);
        foreach (var body in m_bodies)
            if (body.way != Vector2.Zero && !body.isFixed)
            {
                var (way, agent) = (body.way.Length() > 1 ? Vector2.Normalize(body.way) : body.way, body.it.navMeshAgent);
                if (agent.velocity.LengthSquared() > 1)
                {
                    ref var held = ref CollectionsMarshal.GetValueRefOrAddDefault(m_held, body.it.sceneObject.id, out _);
                    held += Time.delta;
                    if (held > PATIENCE)
                        continue;
                }
                else
                    m_held.Remove(body.it.sceneObject.id);
                agent.Push(new Vector3(way.X, 0, way.Y) * (SPEED * Time.delta));
            }
    }

    private void Add(CharacterComponent body)
    {
        if (!body.isInitialized || !body.isAlive || !body.isActive)
            return;
        var (middle, half) = body.ground;
        m_bodies.Add(new(body, middle, half, body.height, body.status.targetGameObjectID, body.skill.isSkillRunningBind || !body.condition.CanMove(), default));
    }

    private bool IsTarget(SceneObject enemy)
    {
        foreach (var body in m_bodies)
            if (body.target == enemy.id)
                return true;
        return false;
    }

    /// <summary>The camera of a battle looks along +z. Seen from it, a body covers the ground behind it as far as it is high.</summary>
    private void Part(int i, int j, float cover)
    {
        var (near, far) = m_bodies[i].place.Y - m_bodies[i].half.Y < m_bodies[j].place.Y - m_bodies[j].half.Y ? (i, j) : (j, i);
        var (a, b) = (m_bodies[near], m_bodies[far]);
        var apart = b.place - a.place;
        var over = a.half.X + b.half.X - MathF.Abs(apart.X);
        var (low, high) = (b.place.Y - b.half.Y, b.place.Y + b.height * cover);
        var hidden = MathF.Min(high, a.place.Y + a.height * cover) - low;
        if (over <= 0 || hidden <= 0)
            return;
        var covered = MathF.Min(1, over / (2 * b.half.X)) * MathF.Min(1, hidden / (high - low));
        if (covered < LEAST)
            return;
        var side = MathF.Abs(apart.X) > .05f ? MathF.Sign(apart.X) : (a.it.sceneObject.id & 1) * 2 - 1;
        // The smaller one steps further; one alone, if the other can't.
        var share = a.isFixed ? 0 : b.isFixed ? 1 : b.half.X / (a.half.X + b.half.X);
        Step(near, b, -side, covered * share, isFar: false);
        Step(far, a, side, covered * (1 - share), isFar: true);
    }

    /// <summary>
    /// A broad body keeps out of rocks and huts, and those who fight it go along, so that nobody gets out of reach. On its way it
    /// only swerves, so that it arrives.
    /// </summary>
    private void KeepClear(int number)
    {
        const int AROUND = 12;
        var body = m_bodies[number];
        if (body.half.X + body.half.Y < 2 * BROAD || body.isFixed)
            return;
        var away = Vector2.Zero;
        for (var i = 0; i < AROUND; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / AROUND);
            var side = new Vector2(cos, sin);
            for (var far = BODY; far > .3f; far -= BODY / 3)
            {
                var point = body.place + far * side * body.half;
                if (!Navigation.IsWalkable(new(point.X, 0, point.Y)))
                    away -= side / 4;
            }
        }
        if (away == Vector2.Zero)
            return;
        if (IsWalking(body, out var ahead))
            away -= ahead * Vector2.Dot(ahead, away);
        foreach (ref var other in CollectionsMarshal.AsSpan(m_bodies))
            if (other.it == body.it || (other.target == body.it.sceneObject.id || body.target == other.it.sceneObject.id) && !IsWalking(other, out _))
                other.way += away;
    }

    private static bool IsWalking(in Body body, out Vector2 ahead)
    {
        var velocity = body.it.navMeshAgent.velocity;
        ahead = new(velocity.X, velocity.Z);
        var isWalking = ahead.LengthSquared() > 1;
        if (isWalking)
            ahead = Vector2.Normalize(ahead);
        return isWalking;
    }

    /// <summary>Who stands inside its opponent's outline steps back, as far as its attack reaches; nobody steps out of reach.</summary>
    private void KeepInReach(int number)
    {
        var body = m_bodies[number];
        foreach (var other in m_bodies)
        {
            if (other.it.sceneObject.id != body.target)
                continue;
            var away = new Vector2(body.it.transform.position.X - other.it.transform.position.X, body.it.transform.position.Z - other.it.transform.position.Z);
            var distance = away.Length();
            if (distance < .01f)
                return;
            away /= distance;
            var (own, its) = (body.it.navMeshAgent.radius * body.it.transform.localScale.X, other.it.navMeshAgent.radius * other.it.transform.localScale.X);
            var most = own + its + REACH * MathF.Max(body.it.skill.GetDistance(0), own);
            // Nor out of the other's, who would follow, and both would end up on the far side of the field.
            if (other.target == body.it.sceneObject.id)
                most = MathF.Min(most, own + its + REACH * MathF.Max(other.it.skill.GetDistance(0), its));
            var room = MathF.Min(most, (body.half.X + body.half.Y + other.half.X + other.half.Y) / 2);
            if (distance < room)
                body.way += away * MathF.Min(1, room - distance);
            if (distance > most - .2f && Vector2.Dot(body.way, away) is > 0 and var outward)
                body.way -= away * outward;
        }
        m_bodies[number] = body;
    }

    private void Step(int number, in Body other, float side, float strength, bool isFar)
    {
        var body = m_bodies[number];
        var way = new Vector2(side, 0);
        if (body.target == other.it.sceneObject.id || other.target == body.it.sceneObject.id)
        {
            // Around the opponent, at the same distance.
            var from = Vector2.Normalize(body.place - other.place + new Vector2(.001f, 0));
            var around = new Vector2(-from.Y, from.X);
            way = MathF.Abs(around.Y) < .02f ? around * (around.X * side < 0 ? -1 : 1) : around * (around.Y > 0 == isFar ? -1 : 1);
        }
        body.way += way * Math.Min(1, GAIN * strength);
        m_bodies[number] = body;
    }
}
