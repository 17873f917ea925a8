namespace Kelvo.Battle.AI.BehaviourTree;

/// <summary>Walks until a skill reaches the target.</summary>
public sealed class ActionNode_MoveTo(int instanceID, SkillIndex skillIndex) : ActionNode_Base(instanceID)
{
    public override Status Update()
    {
        if (self.targetGameObjectID == AIStatus.TARGET_ID_NONE || isSkillBound)
            return Status.Failure;
        if (body.IsNearSkillDistance(out var reachPoint, self.targetGameObjectID, (int)skillIndex, isAddSelfPos: true))
            return Status.Success;
        // The point lies on this side of the target. Behind a cliff that would be the wrong side: the way goes around, up to the target.
        var isBehind = target != null && agent.IsBlocked(reachPoint, out _);
        agent.SetDestination(isBehind ? target!.gameObject.transform.position : reachPoint);
        return Status.Running;
    }
}
