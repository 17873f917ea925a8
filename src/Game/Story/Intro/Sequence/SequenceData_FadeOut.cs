/*
 * Requests a fade between two colours and, if m_isWaitFinish is set, holds the sequence until it
 * is done. Otherwise SequenceData_FadeWait can wait for it later.
 */
namespace Kelvo.Intro.Sequence;

/// <summary>Covers the scene.</summary>
public sealed class SequenceData_FadeOut : SequenceData
{
    public bool m_isWaitFinish;
    public float m_second;
    public FadeType m_fadeType;
    public Color m_startColor;
    public Color m_endColor;

    public override async Flow Execute()
    {
        scenes.RequestFadeOut(m_fadeType, m_startColor, m_endColor, m_second);
        if (m_isWaitFinish)
            await Step.UntilNextFrame(() => FadeManager.instance.IsFinished(m_fadeType, withTips: false));
    }
}
