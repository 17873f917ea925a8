namespace Kelvo;

/// <summary>The scene with the guide to the isle. What it tells stands in the scene; one button leads back to the options.</summary>
public sealed class TandorGuideManager : SingletonMonoBehaviourBase<TandorGuideManager>
{
    [Authored] private UIAnimator m_buttonExit;

    private readonly UIAnimatorManager m_uiAnimatorManager = new((int)UILayer.Length);

    private enum UILayer { Main, Length }

    protected override void OnStart() => Run(Main());

    private async Flow Main()
    {
        using var hold = Controls.Hold(this);
        await Initialize();
        await SetupSaveData();
        await FadeIn();
    }

    private async Flow Initialize()
    {
        await Step.nextFrame;
        m_uiAnimatorManager.Add(m_buttonExit, Exit, UIAnimator.ButtonType.Cancel);
        m_uiAnimatorManager.BeginAt((int)UILayer.Main, m_buttonExit);
    }

    private static async Flow SetupSaveData()
    {
        await Step.nextFrame;
    }

    private async Flow FadeIn()
    {
        await scenes.FadeIn();
        m_uiAnimatorManager.ActivateWithBroadcast((int)UILayer.Main);
    }

    /// <summary>The options know where the player came from, so the way back stays as it is.</summary>
    private static void Exit() => scenes.Next(ScenePath.OPTION_OPTION, FadeType.Wipe_S);
}
