namespace Kelvo.Intro.Sequence;

/// <summary>Uncovers the scene. The wipe of the title takes the title's logo along.</summary>
public sealed class SequenceData_FadeIn : SequenceData
{
    public bool m_isWaitFinish;
    public FadeType m_fadeType;

    public override async Flow Execute()
    {
        scenes.RequestFadeIn();
        if (m_isWaitFinish)
            await Step.UntilNextFrame(() => FadeManager.instance.IsFinished(m_fadeType, withTips: false));
        if (m_fadeType == FadeType.Wipe_Title)
            await hub.titleLogoController.OutEffectAndDestroy();
    }
}
