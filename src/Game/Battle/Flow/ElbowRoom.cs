namespace Kelvo.Battle;

using System.Numerics;
using System.Runtime.InteropServices;
using Engine;
using Kelvo.Battle.Character;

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
        if (!battle.isMainRunning || battle.isFinished || Time.delta <= 0 || Engine.Camera.main is not { } camera)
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
