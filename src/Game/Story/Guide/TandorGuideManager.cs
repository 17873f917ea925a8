namespace Kelvo;

using Engine;
using Kelvo.Scene;
using Kelvo.UI;

/// <summary>The scene with the guide to the isle. What it tells stands in the scene; one button leads back to the options.</summary>
public sealed class TandorGuideManager : SingletonMonoBehaviourBase<TandorGuideManager>
{
    [Authored] private UIAnimator m_buttonExit;

    private readonly UIAnimatorManager m_uiAnimatorManager = new((int)UILayer.Length);

    private enum UILayer { Main, Length }

    protected override void OnStart() => Run(Main());

    private IEnumerator<Step?> Main()
    {
        using var hold = Controls.Hold(this);
        yield return Step.Run(Initialize());
        yield return Step.Run(SetupSaveData());
        yield return Step.Run(FadeIn());
    }

    private IEnumerator<Step?> Initialize()
    {
        yield return null;
        m_uiAnimatorManager.Add(m_buttonExit, Exit, UIAnimator.ButtonType.Cancel);
    }

    private static IEnumerator<Step?> SetupSaveData()
    {
        yield return null;
    }

    private IEnumerator<Step?> FadeIn()
    {
        yield return Step.Run(SceneChanger.instance.FadeIn());
        m_uiAnimatorManager.ActivateWithBroadcast((int)UILayer.Main);
    }

    /// <summary>The options know where the player came from, so the way back stays as it is.</summary>
    private static void Exit() => SceneChanger.instance.Next(ScenePath.OPTION_OPTION, Fade.Type.Wipe_S);
}
