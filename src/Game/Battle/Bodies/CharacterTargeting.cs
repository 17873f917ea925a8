/*
 * Chooses the one opponent a body fights and keeps that choice until it dies, runs out of time or
 * gives way to another. See offers candidates at once, while ReserveTarget puts one in a slot that
 * UpdateTarget retries; both ways end in ApplyTarget, which checks the candidate, writes it to
 * body.status and tells the subscribers. The kept distance, priority and life describe the current
 * choice, so ApplyTarget and ClearTarget set them together with the status.
 */
namespace Kelvo.Battle.Character;

/// <summary>Whom a body fights: the best of what it sees, or whom others point out to it.</summary>
internal sealed class CharacterTargeting(CharacterComponent body, GlimbleVolume volume)
{
    /// <summary>So long a body stands before something that it cannot walk to straight, before it asks for a way around.</summary>
    private const float TargetChallangeSecondForNavMesh = 1.5f;

    private readonly Subject<Target> m_onTargettingSubject = new();
    private readonly NavigationPath m_navMeshPath = new();
    /// <summary>
    /// One slot: a later reservation replaces an earlier one that still waits.
    /// </summary>
    private Target? m_targetingReserve;
    private int m_targetingPriority;
    private float m_targetingLife;
    private float m_targetChallengeCountForNavMesh;

    /// <summary>Squared, when the target was taken. Others have to be nearer.</summary>
    private float m_hitDistance = float.MaxValue;

    // PERF: the eye offers whatever it sees in every physics step. A new record is needed only when another object is taken.
    private Target m_seen = new();
    /// <summary>
    /// Outlasts ClearTarget, so the same object seen again with the same priority gets its old
    /// record back.
    /// </summary>
    private Target? m_taken;

    public Observable<Target> onTargetting => m_onTargettingSubject;
    private Vector3 position => body.transform.position;

    /// <summary>Offers an object that the eye sees.</summary>
    public void See(SceneObject seen)
    {
        if (Blackboard.instance.GetObjectData(seen.id) is not { } entry || !entry.IsAlive())
            return;
        var isTaken = m_taken?.target == seen && m_taken.priority == entry.targetingPriority;
        var target = isTaken ? m_taken! : m_seen;
        target.target = seen;
        target.priority = entry.targetingPriority;
        // No time limit: UpdateTarget counts down only a life above 0.
        target.life = -1;
        if (!ApplyTarget(target) || isTaken)
            return;
        m_taken = target;
        // Subscribers have received the old record; refilling it for the next object would change
        // the target under them.
        m_seen = new();
    }

    /// <summary>
    /// Priority is a threshold, not a score: even a higher one has to be nearer, save for Force.
    /// With a target taken at 5 units m_hitDistance is 25, so an equal at 4 units (16) wins and
    /// another at 5 loses.
    /// </summary>
    public bool ApplyTarget(Target target)
    {
        if (body.isIgnoreTargetting || !target.target.IsAlive() || !body.IsTargetWanted(target) || target.priority < m_targetingPriority || target.target.Find<CharacterComponent>() is { isUnmet: true })
            return false;
        // Force keeps this 0, and no squared distance is below it, so only another Force target
        // can take over before ClearTarget.
        var distance = 0f;
        if (target.priority != (int)TargetingPriority.Force)
        {
            var goal = target.target.transform.position;
            distance = Vector3.DistanceSquared(position, goal);
            // IsReachable comes last because it advances the waiting time, which farther
            // candidates must not do.
            if (distance >= m_hitDistance || !IsReachable(goal))
                return false;
        }
        body.status.actionState = AIStatus.ActionState.Targeting;
        body.status.targetGameObjectID = target.target.id;
        // Stays as it was even if the target walks off. The same object offered from nearer lowers
        // it and is announced again.
        m_hitDistance = distance;
        m_targetingPriority = target.priority;
        m_targetingLife = target.life;
        // Last, so that subscribers find the status and the fields already set.
        m_onTargettingSubject.OnNext(target);
        return true;
    }

    public void ReserveTarget(Target target)
    {
        if (!body.isAlive)
            return;
        if (target.withEffect)
        {
            var top = new Vector3(0, volume.navMeshAgentHeight * body.transform.localScale.Y, 0);
            effects.Create(Types.E_SC_bikkuri, position + top, body.transform.rotation, body.transform);
        }
        m_targetingReserve = target;
    }

    /// <summary>Each frame. A skill that holds the body holds its target, too.</summary>
    public void UpdateTarget()
    {
        if (body.skill.isSkillRunningBind)
            return;
        // A refused reservation stays for the next frame, until it is taken or its object is gone.
        // This runs before the check below, so that a body without a target can get one.
        if (m_targetingReserve is { } reserve && (!IsAlive(reserve.target?.id) || ApplyTarget(reserve)))
            m_targetingReserve = null;

        if (body.status.targetGameObjectID == AIStatus.TARGET_ID_NONE)
            return;
        var isOver = m_targetingLife > 0 && (m_targetingLife -= Time.delta) <= 0;
        if (isOver || !IsAlive(body.status.targetGameObjectID))
            ClearTarget();
    }

    public void ClearTarget()
    {
        body.status.actionState = AIStatus.ActionState.Idle;
        body.status.targetGameObjectID = AIStatus.TARGET_ID_NONE;
        // With the old distance or priority left in place, the lost target would go on shutting
        // out new ones.
        m_hitDistance = float.MaxValue;
        m_targetingPriority = (int)TargetingPriority.Min;
        m_targetingLife = 0;
        body.navMeshAgent.updateRotation = true;
    }

    /// <summary>
    /// Compares edges, flattened to Y = 0. With the body at x = 10, radius 1, and the target at x =
    /// 0, radius 2, they lie at 9 and 2, so a reach of 7 is enough. targetPosition is then 2, or 3
    /// with isAddSelfPos, where the body's centre stands when both touch. Without a living target
    /// it is the body's own position.
    /// </summary>
    public bool IsNearSkillDistance(out Vector3 targetPosition, int targetInstanceID, int skillIndex, bool isAddSelfPos)
    {
        targetPosition = position;
        if (Blackboard.instance.GetObjectData(targetInstanceID) is not { } target || !target.IsAlive())
            return false;
        var goal = target.gameObject.transform.position;
        var ownRadius = body.entry.radius;
        var toward = (position - goal) with { Y = 0 };
        // Normalizing a zero vector would give NaN; on the same spot both edges fall back to the
        // centres.
        var direction = toward == Vector3.Zero ? Vector3.Zero : Vector3.Normalize(toward);
        var targetEdge = goal with { Y = 0 } + direction * target.radius;
        var ownEdge = position with { Y = 0 } - direction * ownRadius;
        targetPosition = isAddSelfPos ? targetEdge + direction * ownRadius : targetEdge;

        var reach = MathF.Max(body.skill.GetDistance(skillIndex), ownRadius);
        return Vector3.DistanceSquared(ownEdge, targetEdge) <= reach * reach
            // Already within it.
            || Vector3.DistanceSquared(ownEdge, goal) <= target.radius * target.radius;
    }

    private static bool IsAlive(int? id) => id is { } known && Blackboard.instance.IsAliveObject(known);

    /// <summary>Straight ahead, or by a way around once the body has stood long enough.</summary>
    private bool IsReachable(Vector3 goal)
    {
        if (!body.navMeshAgent.IsBlocked(goal, out _))
            return true;
        if (body.navMeshAgent.velocity.LengthSquared() > 1e-6f)
        {
            m_targetChallengeCountForNavMesh = 0;
            return false;
        }
        if (m_targetChallengeCountForNavMesh < TargetChallangeSecondForNavMesh)
        {
            m_targetChallengeCountForNavMesh += Time.delta;
            return false;
        }
        // Reset before the search, so that a failed one waits another 1.5 seconds instead of
        // running again at the next offer.
        m_targetChallengeCountForNavMesh = 0;
        if (!body.navMeshAgent.CalculatePath(goal, m_navMeshPath))
        {
            Log.Error("ApplyTarget. Not found NavNeshPath");
            return false;
        }
        if (m_navMeshPath.status != NavigationPathStatus.Complete)
        {
            Log.Error("ApplyTarget. Invalid NavNeshPath Status");
            return false;
        }
        return true;
    }
}
