/*
 * Starts a change of the camera's distance that takes m_second seconds. Without m_isWaitFinish the
 * next step begins while the camera is still on its way.
 */
namespace Kelvo.Intro.Sequence;

/// <summary>Brings the camera nearer, or takes it farther off.</summary>
public sealed class SequenceData_CameraDistance : SequenceData
{
    public float m_distance;
    public float m_second;
    public EasingType m_easing = EasingType.linear;
    public bool m_isWaitFinish = true;

    public override async Flow Execute()
    {
        meadow.camera.ChangeDistance(m_distance, m_second, m_easing);
        if (m_isWaitFinish)
            await Step.While(() => meadow.camera.isChangeDistanceRunning);
    }
}
