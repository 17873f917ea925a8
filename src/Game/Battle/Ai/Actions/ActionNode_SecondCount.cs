/*
 * Takes Time.delta off the number at each look and stops at 0: 0.05 less 0.1 becomes 0, still
 * Running, and the next look succeeds.
 */
namespace Kelvo.Battle.AI.BehaviourTree;

/// <summary>Counts a number down to 0.</summary>
public sealed class ActionNode_SecondCount(int instanceID, string countKey) : ActionNode_Base(instanceID)
{
    public override Status Update()
    {
        if (self.userData[countKey] <= 0)
            return Status.Success;
        self.userData[countKey] = MathF.Max(self.userData[countKey] - Time.delta, 0);
        return Status.Running;
    }
}
