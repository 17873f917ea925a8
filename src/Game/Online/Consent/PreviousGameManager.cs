/*
 * Runs a chain of states to its end, then starts the intro. With a network the chain is terms,
 * age, news and notice; without one it is the notice alone. Each group holds the name of the state
 * that follows it, and these links are set before the machine starts.
 */
namespace Kelvo.PreviousGame;

/// <summary>The scene between the choice of a language and the opening: terms, age and news of the server, then a notice.</summary>
public sealed class PreviousGameManager : Component
{
    private const string NOTICE = "ATTENTION";

    [Authored] private PreviousGameStateManager m_PreviousManager;
    [Authored] private AnnouncementManager m_AnnouncementManager;
    [Authored] private PreviousStateAttention m_AttentionState;
    [Authored] private StateManager m_StateMachine;

    protected override void OnStart() => Run(Main());

    private async Flow Main()
    {
        using var hold = Controls.Hold(this, Held.None);
        await scenes.FadeIn();

        m_StateMachine.RegisterState(new(NOTICE, m_AttentionState));
        var first = NOTICE;
        if (Device.network != null)
        {
            m_PreviousManager.RegisterStateToManager(m_StateMachine, m_AnnouncementManager);
            m_AnnouncementManager.m_FookFinishedStateName = NOTICE;
            first = PreviousGameStateManager.GetStartStateName();
        }
        await m_StateMachine.StartStateMachine(first);

        // Reached even when the terms or the age ended the chain early. The flag is set before the
        // save so that it is stored with it.
        save.flagWork.SetWork(Work.GameStart, 1);
        save.StartSave(isForce: true);
        scenes.Next(ScenePath.INTRO_INTRO, FadeType.Alpha, AlphaFade.OUT_START_WHITE, AlphaFade.OUT_END_WHITE, 1, soundEventID: EventID.Play_SE_SYS_SCENE_CHANGE_SHORT);
    }
}
