namespace Kelvo.Intro.Sequence;

/// <summary>Lets some time pass.</summary>
public sealed class SequenceData_Wait : SequenceData
{
    public float m_second;

    public override async Flow Execute()
    {
        await Step.Seconds(m_second);
    }
}
