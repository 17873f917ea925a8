namespace Kelvo.Intro.Sequence;

/// <summary>Ends all sounds that come from the camera.</summary>
public sealed class SequenceData_CameraSEStop : SequenceData
{
    public override async Flow Execute()
    {
        EventID.Stop_All_SE.Post(meadow.camera.sceneObject);
        await Step.nextFrame;
    }
}
