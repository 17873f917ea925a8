namespace Kelvo;

public static class CoroutineUtility
{
    /// <summary>Turns an object toward a point about its upright axis, quickly at first and then ever more slowly.</summary>
    public static async Flow RotationSmooth(Transform target, Vector3 look, float second)
    {
        var goal = Rotations.Look((look - target.position) with { Y = 0 });
        for (var elapsed = 0f; elapsed < second;)
        {
            elapsed += Time.delta;
            target.rotation = Rotations.Slerp(target.rotation, goal, elapsed / second);
            await Step.nextFrame;
        }
    }

    /// <summary>Turns several objects toward one point; ends when all face it.</summary>
    public static async Flow CreateRotationSmoothObservable(IEnumerable<SceneObject> targets, Vector3 look, float second)
    {
        await Step.All([.. targets.Select(target => RotationSmooth(target.transform, look, second))]);
    }
}
