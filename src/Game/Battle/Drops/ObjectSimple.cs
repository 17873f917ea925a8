/*
 * Moves one drop across the screen: Initialize places it and starts the coroutine, which lifts it,
 * sends it to the target, raises the bag's count and marks it finished. DropManager polls that
 * mark and then calls Terminate, which makes the object ready for its next use.
 */
namespace Kelvo.Battle.Drop;

/// <summary>Jumps up from where its owner fell, and flies into the bag.</summary>
public sealed class ObjectSimple : ObjectBase
{
    private const float RISE_SECOND = 0.7f;
    private const float FLY_SECOND = 0.2f;

    /// <summary>It counts a moment before it is there.</summary>
    private const float COUNT_SECOND = 0.18f;

    private static readonly Vector3 s_rise = new(0, 5, 0);

    private bool m_isFinished;
    private Tween? m_move;

    public override void Initialize(Group group, int hash, Vector3 position, Quaternion rotation, SceneObject dropTarget, BattleBag bag)
    {
        base.Initialize(group, hash, position, rotation, dropTarget, bag);
        var camera = EngineCamera.GetMain();
        transform.position = camera.WorldToScreen(position) with { Z = 0 };
        transform.rotation = rotation;
        // The rise is measured in the world and then projected, so its height in pixels depends on
        // the camera.
        Run(UpdateCoroutine(camera.WorldToScreen(position + s_rise), bag));
    }

    public override void Terminate()
    {
        // A mark left standing would end the next use in its first update.
        m_isFinished = false;
        m_move?.Cancel();
    }

    public override bool IsFinished() => m_isFinished;

    private async Flow UpdateCoroutine(Vector3 movePosition, BattleBag bag)
    {
        m_move = Tweens.Value(sceneObject, transform.position.Y, movePosition.Y, RISE_SECOND, transform.SetPosY, EasingType.easeOutElastic);
        await Step.Seconds(delayTimeCount + RISE_SECOND);
        // The rise must no longer write Y once the flight moves the whole position.
        m_move.Cancel();
        m_move = Tweens.Move(transform, dropTarget.transform.position, FLY_SECOND, EasingType.easeInCubic);
        await Step.Seconds(COUNT_SECOND);
        if (group == Group.Stone)
            bag.AddCountStone();
        else
            bag.AddCountItem();
        m_isFinished = true;
    }
}
