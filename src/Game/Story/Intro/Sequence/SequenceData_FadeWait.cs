namespace Kelvo.Intro.Sequence;

/// <summary>Waits for a fade that is under way.</summary>
public sealed class SequenceData_FadeWait : SequenceData
{
    public FadeType m_fadeType;

    public override async Flow Execute()
    {
        await Step.nextFrame;
        await Step.Until(() => FadeManager.instance.IsFinished(m_fadeType, withTips: false));
    }
}
