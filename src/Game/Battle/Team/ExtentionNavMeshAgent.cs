namespace Kelvo.Battle.Formation;

public static class ExtentionNavMeshAgent
{
    public static bool IsFinishedRouteSearch(this NavigationAgent agent) => !agent.pathPending && agent.hasPath;

    /// <summary>There is no way, or none that leads all the way.</summary>
    public static bool IsInvalidPath(this NavigationAgent agent) => agent.pathStatus != NavigationPathStatus.Complete;

    /// <summary>To the point, or to the nearest ground on the way back from there.</summary>
    public static bool SampleAndWarp(this NavigationAgent agent, Vector3 targetPosition)
    {
        var stride = 2 * agent.height;
        var back = (agent.transform.position - targetPosition) with { Y = 0 };
        var left = back.Length();
        while (!SampleAndWarpCore(agent, targetPosition, stride))
        {
            if (left < stride || stride <= 0)
                return false;
            targetPosition += stride * Vector3.Normalize(back);
            left -= stride;
        }
        return true;
    }

    private static bool SampleAndWarpCore(NavigationAgent agent, Vector3 targetPosition, float maxDistance) =>
        Navigation.TrySample(targetPosition, maxDistance, out var nearest) && agent.Warp(nearest);
}
