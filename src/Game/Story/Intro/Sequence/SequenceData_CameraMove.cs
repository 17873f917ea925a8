/*
 * Moves what the camera follows, not the camera itself. The target is read once at the start, so
 * there must be one, and a later change of target does not redirect the move.
 */
namespace Kelvo.Intro.Sequence;

/// <summary>Leads the camera to a place.</summary>
public sealed class SequenceData_CameraMove : SequenceData
{
    public required Transform m_transform;
    public float m_second;
    public EasingType m_easing = EasingType.linear;
    public bool m_isWaitFinish = true;

    public override async Flow Execute()
    {
        var move = Tweens.Move(meadow.camera.target!.transform, m_transform.position, m_second, m_easing);
        if (m_isWaitFinish)
            await Step.While(() => move.isRunning);
    }
}
