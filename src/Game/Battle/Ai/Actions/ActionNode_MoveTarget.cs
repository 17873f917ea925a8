namespace Kelvo.Battle.AI.BehaviourTree;

/// <summary>Walks up to an object.</summary>
/// <param name="distance">How near it has to come, squared.</param>
public sealed class ActionNode_MoveTarget(int instanceID, SceneObject goal, float distance) : ActionNode_Base(instanceID)
{
    public override Status Update()
    {
        if (isSkillBound || !goal.IsAlive())
            return Status.Failure;
        if (Vector3.DistanceSquared(position, goal.transform.position) <= distance)
            return Status.Success;
        if (!agent.hasPath)
            agent.SetDestination(goal.transform.position);
        return Status.Running;
    }
}
