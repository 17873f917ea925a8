/*
 * Writes the value over the number under its key and succeeds at once, so a Sequence goes straight
 * on.
 */
namespace Kelvo.Battle.AI.BehaviourTree;

/// <summary>Keeps a number in mind.</summary>
public sealed class ActionNode_CountReset(int instanceID, string countKey, float value) : ActionNode_Base(instanceID)
{
    public override Status Update()
    {
        self.userData[countKey] = value;
        return Status.Success;
    }
}
