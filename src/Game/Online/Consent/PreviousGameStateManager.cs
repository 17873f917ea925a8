namespace Kelvo.PreviousGame;

/// <summary>What a player has to agree to and to tell before the game may speak with a server: two states for the machine of any screen.</summary>
public sealed class PreviousGameStateManager : Component
{
    private const string TERMS = "TOS", AGE = "COPPA";

    [Authored] private PreviousStateTOS m_TOSState;
    [Authored] private PreviousStateCOPPA m_COPPAState;

    /// <summary>The state that follows. May be set until the last one of this group ends.</summary>
    public string m_FookFinishedStateName { get; set; } = StateManager.FINISHED_STATE;

    public static string GetStartStateName() => TERMS;

    public void RegisterStateToManager(StateManager manager)
    {
        manager.RegisterState(new(TERMS, m_TOSState));
        manager.RegisterState(new(AGE, m_COPPAState));
        m_TOSState.RegisterStateChangeFunctionWithIntParam(outcome => outcome switch
        {
            PreviousStateTOS.NextState_COPPA => AGE,
            PreviousStateTOS.NextState_SkipCOPPA => m_FookFinishedStateName,
            _ => StateManager.FINISHED_STATE,
        });
        m_COPPAState.RegisterStateChangeFunction(_ => m_FookFinishedStateName);
    }

    /// <summary>The same, with the news of the server after it.</summary>
    public void RegisterStateToManager(StateManager manager, AnnouncementManager news)
    {
        RegisterStateToManager(manager);
        news.RegisterStateToManager(manager);
        m_FookFinishedStateName = AnnouncementManager.GetStartStateName();
    }
}
