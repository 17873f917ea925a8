namespace Kelvo.Intro.Sequence;

using Engine;
using Kelvo.Fade;
using Kelvo.GameSystem;
using Kelvo.Scene;

/// <summary>Uncovers the scene. The wipe of the title takes the title's logo along.</summary>
public sealed class SequenceData_FadeIn : SequenceData
{
    public bool m_isWaitFinish;
    public Fade.Type m_fadeType;

    public override IEnumerator<Step?> Execute()
    {
        SceneChanger.instance.RequestFadeIn();
        if (m_isWaitFinish)
            yield return Step.UntilNextFrame(() => FadeManager.instance.IsFinished(m_fadeType, withTips: false));
        if (m_fadeType == Fade.Type.Wipe_Title)
            yield return Step.Run(GameData.instance.titleLogoController.OutEffectAndDestroy());
    }
}
