/*
 * Ticks its unfinished children in order within one step and weighs their outcomes by the two
 * policies. Once these settle the result, the base class's Tick calls OnTerminate, which aborts
 * the children still running.
 */
namespace Kelvo.AI.BehaviourTree;

/// <summary>Runs all its children side by side. Those that have ended wait for the others.</summary>
public sealed class ParallelNode(ParallelNode.Policy policyForSuccess, ParallelNode.Policy policyForFailure) : CompositeNode
{
    /// <summary>How many children decide.</summary>
    public enum Policy { One, All }

    public override Status Update()
    {
        var successes = 0;
        var failures = 0;
        foreach (var child in children)
        {
            // An ended child isn't run again, but its status still counts in later steps.
            if (!child.IsTerminate())
                child.Tick();

            if (child.stauts == Status.Success)
            {
                // Returns at once, so children further down get no tick in this step.
                if (policyForSuccess == Policy.One)
                    return Status.Success;
                successes++;
            }
            else if (child.stauts == Status.Failure)
            {
                if (policyForFailure == Policy.One)
                    return Status.Failure;
                failures++;
            }
        }

        // Without children 0 equals 0, so All gives Success.
        if (policyForSuccess == Policy.All && successes == children.Count)
            return Status.Success;
        return policyForFailure == Policy.All && failures == children.Count ? Status.Failure : Status.Running;
    }

    public override void OnTerminate(Status status)
    {
        foreach (var child in children)
            if (child.IsRunning())
                child.Abort();
    }
}
