/*
 * Keeps a table of states and a loop that compares the current key with the reserved one once per
 * frame. When they differ, StartState ends and hides the old state, then shows and starts the new
 * one, and Follow waits for its request and writes the next key into the reserve. A key with no
 * entry ends the loop like FINISHED_STATE. States must be registered before StartStateMachine is
 * awaited.
 */
namespace Kelvo.StateMachine;

/// <summary>Runs the states of a screen one at a time until one asks for the end, or for a state that nobody has registered.</summary>
public sealed class StateManager : Component
{
    public const string FINISHED_STATE = "FINISHED";

    private readonly Dictionary<string, StateBase> m_StateDictionary = [];
    private string m_CurrentState = FINISHED_STATE;
    private string m_ReserveState = FINISHED_STATE;
    private string m_LastState = FINISHED_STATE;
    private bool m_Changing;
    private StateBase? m_CurrentStateObject;
    private bool m_StateSucceed = true;

    public readonly record struct StateStructure(string keyName, StateBase stateValue);

    public void RegisterState(StateStructure state) => m_StateDictionary.Add(state.keyName, state.stateValue);
    public void ClearState() => m_StateDictionary.Clear();
    public string GetLastState() => m_LastState;

    /// <summary>Changes from outside, at the next pass.</summary>
    public void ChangeState(string state) => m_ReserveState = state;

    /// <summary>Runs the whole machine, and returns whether the last state succeeded.</summary>
    public async Flow<bool> StartStateMachine(string startState)
    {
        // Reset here because the pass that ends a run leaves it true.
        m_Changing = false;
        m_CurrentState = m_LastState = FINISHED_STATE;
        m_StateSucceed = true;
        m_ReserveState = startState;
        await UpdateStateMachine();
        return m_StateSucceed;
    }

    private async Flow UpdateStateMachine()
    {
        var isFinished = m_ReserveState == FINISHED_STATE;
        while (!isFinished)
        {
            if (m_CurrentState != m_ReserveState && !m_Changing)
            {
                // Set before the change runs, since that spans several frames and the loop would
                // otherwise start it again on the next one.
                m_Changing = true;
                Run(StartState(() => isFinished = true));
            }
            await Step.nextFrame;
        }
    }

    private async Flow StartState(Action finishNotify)
    {
        using var hold = Controls.Hold(this, Held.None);
        if (m_CurrentStateObject.IsAlive())
        {
            await m_CurrentStateObject.EndState();
            // Asked again, because the object may have been destroyed while its end sequence was
            // awaited.
            if (m_CurrentStateObject.IsAlive())
                m_CurrentStateObject.sceneObject.SetActive(false);
            m_CurrentStateObject = null;
        }
        m_LastState = m_CurrentState;
        m_CurrentState = m_ReserveState;
        if (m_CurrentState == FINISHED_STATE || !m_StateDictionary.TryGetValue(m_CurrentState, out m_CurrentStateObject))
        {
            finishNotify();
            return;
        }
        m_CurrentStateObject.sceneObject.SetActive(true);
        // This clears the state's previous request, so Follow may only begin afterwards; otherwise
        // a state entered a second time would leave at once.
        await m_CurrentStateObject.StartState();
        Run(Follow(m_CurrentStateObject));
        m_Changing = false;
    }

    private async Flow Follow(StateBase state) => (m_ReserveState, m_StateSucceed) = await state.Changed();
}
