namespace Kelvo.Logo;

/// <summary>Lies between the logo and the game: here the player hears of new terms and of news. The server inside the game has neither, so nobody sees this scene then.</summary>
public sealed class SinceTOSManager : SingletonMonoBehaviourBase<SinceTOSManager>
{
    /// <summary>Seconds. Who only wants to play on does not wait any longer for a server that says nothing; the next start asks it again.</summary>
    private const double PATIENCE = 8;

    private sealed class State
    {
        public string nextScenePath = "";
        public Color nextSceneFadeStartColor;
        public Color nextSceneFadeEndColor;
        public float nextSceneFadeTime;
        public FadeType fadeType;
    }

    private static State state => Session.Get<State>();

    [Authored] private PreviousGameStateManager m_PreviousManager;
    [Authored] private AnnouncementManager m_AnnouncementManager;
    [Authored] private StateManager m_StateMachine;

    /// <summary>Goes on at once.</summary>
    private static bool m_isSkip => Device.network is null or { server.folder: not null };

    public static void SetNextScene(string i_ScenePath, Color i_FadeStartColor, Color i_FadeEndColor, float i_FadeTime, FadeType i_FadeType)
    {
        state.nextScenePath = i_ScenePath;
        state.nextSceneFadeStartColor = i_FadeStartColor;
        state.nextSceneFadeEndColor = i_FadeEndColor;
        state.nextSceneFadeTime = i_FadeTime;
        state.fadeType = i_FadeType;
    }

    protected override void OnStart() => Run(m_isSkip ? Skip() : Main());

    /// <summary>The screen is still covered from the last change: nobody sees this scene.</summary>
    private static async Flow Skip()
    {
        await Step.Until(static () => !scenes.isSceneChangeRunning);
        scenes.Next(state.nextScenePath, isDontSave: true);
    }

    /// <summary>The same as long as there is nothing to ask: the screen is only uncovered for what the player has to see.</summary>
    private async Flow Main()
    {
        using var hold = Controls.Hold(this, Held.None);
        await Step.Until(static () => !scenes.isSceneChangeRunning);
        m_PreviousManager.RegisterStateToManager(m_StateMachine, m_AnnouncementManager);
        var talk = Run(m_StateMachine.StartStateMachine(PreviousGameStateManager.GetStartStateName()));

        await Step.Until(() => talk.isDone || GeneralDialog.windowInCount > 0 || IsSeen(m_PreviousManager) || IsSeen(m_AnnouncementManager));
        if (!talk.isDone)
        {
            await scenes.FadeIn();
            await Step.Until(() => talk.isDone || server.waited > PATIENCE);
            scenes.RequestFadeOut(state.fadeType, state.nextSceneFadeStartColor, state.nextSceneFadeEndColor, state.nextSceneFadeTime);
            await scenes.WaitFadeCoroutine();
        }
        save.StartSave(isForce: true); // a change of scene would not store these answers during the lessons
        scenes.Next(state.nextScenePath, isDontSave: true);

        static bool IsSeen(Component group) => group.sceneObject.FindInChildren<Image>() != null;
    }
}
