namespace Kelvo.StateMachine;

/// <summary>
/// One state of a screen that goes step by step. It runs its start sequence, then asks for a change with the key that its
/// owner has attached to the outcome.
/// </summary>
public abstract class StateBase : Component
{
    private Func<int, string>? m_StateChangeFunction;
    private string m_NextState = StateManager.FINISHED_STATE;
    private bool m_Changed;

    /// <summary>The outcome: a step that fails sets it to false before the state asks for the next key.</summary>
    protected bool m_StateSucceed = true;

    protected virtual async Flow OnStartState() { }

    protected virtual async Flow OnEndState() { }

    public async Flow StartState()
    {
        m_NextState = StateManager.FINISHED_STATE;
        m_Changed = false;
        m_StateSucceed = true;
        await OnStartState();
    }

    public Flow EndState() => OnEndState();

    public void RegisterStateChangeFunction(Func<bool, string> func) => m_StateChangeFunction = outcome => func(outcome != 0);
    public void RegisterStateChangeFunctionWithIntParam(Func<int, string> func) => m_StateChangeFunction = func;

    /// <summary>The key that follows an outcome: what the owner has registered, else what the state proposes, else the end.</summary>
    public string GetNextStateKey(bool flag, Func<bool, string>? noRegister = null) =>
        GetNextStateKeyWithIntParam(flag ? 1 : 0, noRegister == null ? null : outcome => noRegister(outcome != 0));

    public string GetNextStateKeyWithIntParam(int val, Func<int, string>? noRegister = null) =>
        (m_StateChangeFunction ?? noRegister)?.Invoke(val) ?? StateManager.FINISHED_STATE;

    public void ChangeState(string state)
    {
        m_NextState = state;
        m_Changed = true;
    }

    /// <summary>Waits until the state asks for a change; returns the next one, and whether this one succeeded.</summary>
    public async Flow<(string next, bool hasSucceeded)> Changed()
    {
        await Step.Until(() => m_Changed);
        return (m_NextState, m_StateSucceed);
    }
}
