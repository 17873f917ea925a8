namespace Kelvo.Battle.AI.BehaviourTree;

/// <summary>Sets out for a place away from the target, or for any place without one. It has done its part when it runs.</summary>
public sealed class ActionNode_RunAway(int instanceID, float distance) : ActionNode_Base(instanceID)
{
    public override Status Update()
    {
        if (isSkillBound)
            return Status.Failure;
        var direction = target is { } found
            ? Turn(Toward(found.gameObject.transform.position, position), Rng.Range(-90f, 90f))
            : Turn(Vector3.UnitZ, Rng.Range(0f, 360f));
        // It does not slow down before a place that means nothing to it.
        agent.autoBraking = false;
        agent.SetDestination(position + distance * direction);
        return Status.Success;
    }
}
