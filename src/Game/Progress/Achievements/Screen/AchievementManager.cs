namespace Kelvo.Achievement;

using Engine;
using Kelvo.GameSystem;
using Kelvo.Scene;
using Kelvo.Tutorial;
using R3;

/// <summary>The scene of the awards, from its opening until the player goes back.</summary>
public sealed class AchievementManager : Component
{
    private const float GUIDE_WAIT = 0.2f;

    private AchievementUIPresenter m_presenter;

    private static GameData hub => GameData.instance;

    protected override void OnStart() => Run(Main());

    private IEnumerator<Step?> Main()
    {
        yield return Step.Run(Initialize());
        var isExit = false;
        using (m_presenter.onExit.Subscribe(_ => isExit = true))
            yield return Step.Until(() => isExit);
        yield return Step.Run(Terminate());
    }

    private IEnumerator<Step?> Initialize()
    {
        using var hold = Controls.Hold(this);
        hub.achievementDataSet.ClearCache();
        hub.achievementDataSet.Sort(hub.savedata.flagWork);
        var template = new Asset<Template>("prefabs_achievement/Canvas_Achievement").Load();
        m_presenter = SceneObject.Copy(template).Get<AchievementUIPresenter>();
        yield return Step.Run(m_presenter.Initialize());

        yield return Step.Run(SceneChanger.instance.FadeIn());
        yield return Step.Run(hub.howToManager.StartHowTo(HowToType.Achievement, this, GUIDE_WAIT));
        yield return Step.Run(hub.savedata.SaveCoroutine(isForce: false));
        m_presenter.Ready();
    }

    private static IEnumerator<Step?> Terminate()
    {
        hub.achievementDataSet.ClearCache();
        yield return null;
        SceneChanger.instance.Back(Fade.Type.Wipe_Achievement_End);
    }
}
