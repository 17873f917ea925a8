namespace Kelvo.Intro.Sequence;

/// <summary>Tells a part of the story.</summary>
public sealed class SequenceData_Message : SequenceData
{
    public DataPath m_msgDataPath;

    public override async Flow Execute()
    {
        await controlData.textWindow.ShowStoryCoroutine(m_msgDataPath, withBackBlack: false);
    }
}
