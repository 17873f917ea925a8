/*
 * Starts the drone's animation with its sounds, then holds the sequence for a set time.
 */
namespace Kelvo.Intro.Sequence;

/// <summary>Brim drops out of the sky, or takes off again.</summary>
public sealed class SequenceData_DroneFly : SequenceData
{
    public float m_second;
    public Type m_type;

    public enum Type { Start, Rising }

    public override async Flow Execute()
    {
        // The sounds are posted on the camera's object, the same one on which
        // SequenceData_CameraSEStop ends them.
        var camera = meadow.camera.sceneObject;
        if (m_type == Type.Start)
        {
            EventID.Play_SE_STORY_OP_BREAKDOWN.Post(camera);
            EventID.Play_SE_STORY_OP_FALL.Post(camera);
            EventID.Play_SE_STORY_OP_MOVE.Post(camera);
            meadow.droneAnimator.Play(Drone.STATE_HASH_DRONE_START);
        }
        else
        {
            meadow.droneAnimator.Play(Drone.STATE_HASH_DRONE_FLY);
            EventID.Play_SE_STORY_RISING.Post(camera);
        }
        // Only the time counts here, not the end of the animation.
        await Step.Seconds(m_second);
    }
}
