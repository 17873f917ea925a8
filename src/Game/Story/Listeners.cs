namespace Kelvo.Story;

/// <summary>Those who are there while a story is told: they turn to whoever speaks, and between two stories to the player.</summary>
/// <param name="mostAside">So many degrees at most each turns from where it looked when it began to listen.</param>
public sealed class Listeners(IReadOnlyList<SceneObject> creatures, float mostAside = 180)
{
    private const int BRIM = 1, NAMELESS_BRIM = 4;
    private const float TURN_RATE = 3.5f;

    /// <summary>Nobody turns the back on the player for a voice from there.</summary>
    private const float BEHIND = 100;

    private readonly Quaternion[] m_home = [.. creatures.Select(static creature => creature.transform.rotation)];
    private Vector3? m_speaker;

    /// <param name="brim">Where it is heard.</param>
    /// <param name="stranger">Anybody else who speaks, if there is one. The player's voice comes from the camera.</param>
    public void Follow(TextWindow window, Transform brim, Transform? stranger = null)
    {
        window.onPageChange.Subscribe(_ => m_speaker = MessageManager.instance.GetStoryWork().nameFieldID switch
        {
            BRIM or NAMELESS_BRIM => brim.position,
            0 => EngineCamera.main?.transform.position,
            _ => stranger?.position,
        }).AddTo(window);
        Observable.EveryUpdate(Frames.lateUpdate).Subscribe(_ => Turn(window.sceneObject.isActive ? m_speaker : EngineCamera.main?.transform.position)).AddTo(window);
    }

    private void Turn(Vector3? place)
    {
        if (place is not { } speaker)
            return;
        var share = 1 - MathF.Exp(-TURN_RATE * Time.delta);
        foreach (var (i, creature) in creatures.Index())
        {
            // Nobody looks aside on its way.
            if (!creature.IsAlive() || creature.Find<NavigationAgent>() is { hasPath: true } || (speaker - creature.transform.position) with { Y = 0 } is var way && way.LengthSquared() < 1)
                continue;
            var home = Vector3.Transform(Vector3.UnitZ, m_home[i]);
            var front = Rotations.Angle(home, way) > BEHIND ? home : Rotations.RotateToward(home, way, mostAside);
            creature.transform.rotation = Quaternion.Slerp(creature.transform.rotation, Rotations.Look(front), share);
        }
    }
}
