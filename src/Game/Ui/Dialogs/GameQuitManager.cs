namespace Kelvo.GameSystem;

/// <summary>Asks whether to quit when the player goes back from a screen that has nothing behind it.</summary>
public sealed class GameQuitManager : SingletonMonoBehaviourBase<GameQuitManager>
{
    public enum State { Idle, Checking }

    private State m_state;
    private bool m_isInitialized;

    private bool m_isActive;

    /// <summary>The screen allows the question, and nobody holds the key.</summary>
    public bool isActive
    {
        get => m_isActive && !Controls.IsHeld(Held.QuitKey);
        set => m_isActive = value;
    }

    /// <summary>The question is open.</summary>
    public bool isChecking => m_state == State.Checking;

    public void Initialize()
    {
        if (m_isInitialized)
            return;
        m_isInitialized = true;
        Scenes.Keep(sceneObject);
        Observable.EveryUpdate().Subscribe(_ => Check()).AddTo(this);
    }

    public bool CanKick() => isActive && m_state == State.Idle && GeneralDialog.windowInCount < 1;

    private void Check()
    {
        if (CanKick() && (EngineInput.GetKeyDown(Key.Escape) || EngineInput.GetKeyDown(Key.Home) || EngineInput.GetKeyDown(Key.Menu)))
            Ask();
    }

    /// <summary>Asks at once, whatever the screen allows: for buttons that say so.</summary>
    public void Ask()
    {
        if (m_state != State.Idle || GeneralDialog.windowInCount > 0 || scenes is { isSceneChangeRunning: true })
            return;
        m_state = State.Checking;
        Run(CheckCoroutine());
    }

    private async Flow CheckCoroutine()
    {
        using var hold = Controls.Hold(this);
        try
        {
            if (!await Dialog.Ask(Words.Option_QuitAsk, leadsToNo: true))
                return;
            GameLoop.Quit();
            await Step.UntilNextFrame(static () => false);
        }
        finally
        {
            m_state = State.Idle;
        }
    }
}
