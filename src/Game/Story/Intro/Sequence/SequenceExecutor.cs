namespace Kelvo.Intro.Sequence;

/// <summary>Runs the steps of its list one after another.</summary>
public sealed class SequenceExecutor : Component
{
    [Authored] private SequenceData[] m_datas = [];

    public void Initialize(ControlData controlData)
    {
        foreach (var data in m_datas)
            data.Initialize(controlData);
    }

    public async Flow Execute()
    {
        await Step.nextFrame;
        foreach (var data in m_datas)
            await data.Execute();
    }
}
