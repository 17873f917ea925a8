namespace Kelvo.Achievement;

/// <summary>The scene of the awards, from its opening until the player goes back.</summary>
public sealed class AchievementManager : Component
{
    private const float GUIDE_WAIT = 0.2f;

    private AchievementUIPresenter m_presenter;

    protected override void OnStart() => Run(Main());

    private async Flow Main()
    {
        await Initialize();
        await Step.Next(m_presenter.onExit);
        await Terminate();
    }

    private async Flow Initialize()
    {
        using var hold = Controls.Hold(this);
        hub.achievementDataSet.ClearCache();
        hub.achievementDataSet.Sort(save.flagWork);
        var template = new Asset<Template>("prefabs_achievement/Canvas_Achievement").Load();
        m_presenter = SceneObject.Copy(template).Get<AchievementUIPresenter>();
        await m_presenter.Initialize();

        await scenes.FadeIn();
        await hub.howToManager.StartHowTo(HowToType.Achievement, this, GUIDE_WAIT);
        await save.SaveCoroutine(isForce: false);
        m_presenter.Ready();
    }

    private static async Flow Terminate()
    {
        hub.achievementDataSet.ClearCache();
        await Step.nextFrame;
        scenes.Back(FadeType.Wipe_Achievement_End);
    }
}
