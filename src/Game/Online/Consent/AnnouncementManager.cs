namespace Kelvo.PreviousGame;

/// <summary>The news of the server as a state for the machine of any screen.</summary>
public sealed class AnnouncementManager : Component
{
    private const string NEWS = "Announcement";

    [Authored] private AnnouncementState m_AnnouncementState;

    /// <summary>The state that follows.</summary>
    public string m_FookFinishedStateName { get; set; } = StateManager.FINISHED_STATE;

    public static string GetStartStateName() => NEWS;

    public void RegisterStateToManager(StateManager manager)
    {
        manager.RegisterState(new(NEWS, m_AnnouncementState));
        m_AnnouncementState.RegisterStateChangeFunction(_ => m_FookFinishedStateName);
    }
}
