/*
 * Sets the rotation toward the target in one look, with no state of its own, and fails without a
 * target.
 */
namespace Kelvo.Battle.AI.BehaviourTree;

/// <summary>Faces the target at once.</summary>
public sealed class ActionNode_TurnTo(int instanceID) : ActionNode_Base(instanceID)
{
    public override Status Update()
    {
        if (target is not { } found)
            return Status.Failure;
        body.transform.rotation = Rotations.Look(found.gameObject.transform.position - position);
        return Status.Success;
    }
}
