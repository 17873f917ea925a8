namespace Kelvo.Intro.Sequence;

using Engine;
using Kelvo.Fade;

/// <summary>Waits for a fade that is under way.</summary>
public sealed class SequenceData_FadeWait : SequenceData
{
    public Fade.Type m_fadeType;

    public override IEnumerator<Step?> Execute()
    {
        yield return null;
        yield return Step.Until(() => FadeManager.instance.IsFinished(m_fadeType, withTips: false));
    }
}
