namespace Kelvo.Battle;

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

    private readonly Dictionary<CharacterComponent, Body> m_known = [];

    /// <summary>Who fights now.</summary>
    private readonly List<Body> m_bodies = [];

    private sealed class Body(CharacterComponent it)
    {
        public readonly CharacterComponent it = it;

        /// <summary>The middle of its box on the ground, and half of that box across the view and along it.</summary>
        public Vector2 place, half;

        /// <summary>Where all the others want it to go in this frame.</summary>
        public Vector2 way;

        /// <summary>It can't or must not move now.</summary>
        public bool isFixed;

        /// <summary>For how long it has been moved aside on its way.</summary>
        private float m_held;

        public int target => it.status.targetGameObjectID;
        public float radius => it.navMeshAgent.radius * it.transform.localScale.X;
        private Vector2 velocity => new(it.navMeshAgent.velocity.X, it.navMeshAgent.velocity.Z);
        public bool isWalking => velocity.LengthSquared() > 1;
        public Vector2 ahead => Vector2.Normalize(velocity);

        public void Look()
        {
            (place, half) = it.ground;
            way = default;
            isFixed = it.skill.isSkillRunningBind || !it.condition.CanMove();
        }

        public bool Fights(Body other) => target == other.it.sceneObject.id || other.target == it.sceneObject.id;

        public void Move()
        {
            if (way == Vector2.Zero || isFixed)
                return;
            m_held = isWalking ? m_held + Time.delta : 0;
            if (m_held > PATIENCE)
                return;
            var part = way.Length() > 1 ? Vector2.Normalize(way) : way;
            it.navMeshAgent.Push(new Vector3(part.X, 0, part.Y) * (SPEED * Time.delta));
        }
    }

    public BattleManager battle { get; set; }

    protected override void OnLateUpdate()
    {
        if (!battle.isMainRunning || battle.isFinished || Time.delta <= 0 || EngineCamera.main is not { } camera || !FindBodies())
            return;
        // The camera of a battle looks along +z. Seen from it, a body covers the ground behind it: so far for each unit of its height.
        var front = camera.transform.forward;
        var cover = front.Y < -.1f ? new Vector2(front.X, front.Z).Length() / -front.Y : 1;
        for (var i = 0; i < m_bodies.Count; i++)
            for (var j = i + 1; j < m_bodies.Count; j++)
                Part(m_bodies[i], m_bodies[j], cover);
        foreach (var body in m_bodies)
            KeepInReach(body);
        foreach (var body in m_bodies)
            KeepClear(body);
        foreach (var body in m_bodies)
            body.Move();
    }

    /// <summary>The team and the enemies that it fights. Returns whether there is a fight.</summary>
    private bool FindBodies()
    {
        m_bodies.Clear();
        var members = battle.formationManager.members;
        for (var i = 0; i < members.Count; i++)
            Add(members[i].characterComponent);
        if (!m_bodies.Exists(static member => member.it.status.IsInAction()))
            return false;
        var groups = battle.enemySpawnObjectManager.enemySpawnObjects;
        for (var i = 0; i < groups.Count; i++)
            for (var j = 0; j < groups[i].enemys.Count; j++)
                if (groups[i].enemys[j].gameObject.Get<CharacterComponent>() is { isInitialized: true } enemy && (enemy.status.IsInAction() || IsTarget(enemy.sceneObject)))
                    Add(enemy);
        return true;
    }

    private void Add(CharacterComponent creature)
    {
        if (!creature.isInitialized || !creature.isAlive || !creature.isActive)
            return;
        if (!m_known.TryGetValue(creature, out var body))
            m_known[creature] = body = new(creature);
        body.Look();
        m_bodies.Add(body);
    }

    private bool IsTarget(SceneObject enemy)
    {
        foreach (var body in m_bodies)
            if (body.target == enemy.id)
                return true;
        return false;
    }

    /// <summary>Both step aside if one hides the other.</summary>
    private static void Part(Body one, Body other, float cover)
    {
        var (near, far) = one.place.Y - one.half.Y < other.place.Y - other.half.Y ? (one, other) : (other, one);
        var apart = far.place.X - near.place.X;
        var over = near.half.X + far.half.X - MathF.Abs(apart);
        var (low, high) = (far.place.Y - far.half.Y, far.place.Y + far.it.height * cover);
        var hidden = MathF.Min(high, near.place.Y + near.it.height * cover) - low;
        if (over <= 0 || hidden <= 0)
            return;
        var covered = MathF.Min(1, over / (2 * far.half.X)) * MathF.Min(1, hidden / (high - low));
        if (covered < LEAST)
            return;
        var side = MathF.Abs(apart) > .05f ? MathF.Sign(apart) : (near.it.sceneObject.id & 1) * 2 - 1;
        // The smaller one steps further; one alone, if the other can't.
        var share = near.isFixed ? 0 : far.isFixed ? 1 : far.half.X / (near.half.X + far.half.X);
        Step(near, far, -side, covered * share, isFar: false);
        Step(far, near, side, covered * (1 - share), isFar: true);
    }

    private static void Step(Body body, Body other, float side, float strength, bool isFar)
    {
        var way = new Vector2(side, 0);
        if (body.Fights(other))
        {
            // Around the opponent, at the same distance.
            var from = Vector2.Normalize(body.place - other.place + new Vector2(.001f, 0));
            var around = new Vector2(-from.Y, from.X);
            way = MathF.Abs(around.Y) < .02f ? around * (around.X * side < 0 ? -1 : 1) : around * (around.Y > 0 == isFar ? -1 : 1);
        }
        body.way += way * Math.Min(1, GAIN * strength);
    }

    /// <summary>Who stands inside its opponent's outline steps back, as far as its attack reaches; nobody steps out of reach.</summary>
    private void KeepInReach(Body body)
    {
        Body? opponent = null;
        foreach (var other in m_bodies)
            if (other.it.sceneObject.id == body.target)
                opponent = other;
        if (opponent == null)
            return;
        var way = body.it.transform.position - opponent.it.transform.position;
        var away = new Vector2(way.X, way.Z);
        var distance = away.Length();
        if (distance < .01f)
            return;
        away /= distance;
        var most = ReachOf(body);
        // Nor out of the other's, who would follow, and both would end up on the far side of the field.
        if (opponent.target == body.it.sceneObject.id)
            most = MathF.Min(most, ReachOf(opponent));
        most += body.radius + opponent.radius;
        var room = MathF.Min(most, (body.half.X + body.half.Y + opponent.half.X + opponent.half.Y) / 2);
        if (distance < room)
            body.way += away * MathF.Min(1, room - distance);
        if (distance > most - .2f && Vector2.Dot(body.way, away) is > 0 and var outward)
            body.way -= away * outward;

        static float ReachOf(Body body) => REACH * MathF.Max(body.it.skill.GetDistance(0), body.radius);
    }

    /// <summary>
    /// A broad body keeps out of rocks and huts, and those who fight it go along, so that nobody gets out of reach. On its way it
    /// only swerves, so that it arrives.
    /// </summary>
    private void KeepClear(Body body)
    {
        if (body.half.X + body.half.Y < 2 * BROAD || body.isFixed)
            return;
        var away = FindWayOut(body);
        if (away == Vector2.Zero)
            return;
        if (body.isWalking)
            away -= body.ahead * Vector2.Dot(body.ahead, away);
        foreach (var other in m_bodies)
            if (other == body || other.Fights(body) && !other.isWalking)
                other.way += away;
    }

    /// <summary>Away from whatever isn't ground below the body.</summary>
    private static Vector2 FindWayOut(Body body)
    {
        const int AROUND = 12;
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
        return away;
    }
}
