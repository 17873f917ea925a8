namespace Kelvo.Battle.AI.BehaviourTree;

/// <summary>
/// An action that goes on in every frame while its tree looks at it only now and then. Once it has succeeded or may not go on,
/// it begins anew the next time.
/// </summary>
public abstract class ActionNode_Lasting(int instanceID) : ActionNode_Base(instanceID)
{
    private State m_state;

    private enum State { Rest, Running, Finished }

    public override Status Update()
    {
        if (!CanContinue())
        {
            m_state = State.Rest;
            return Status.Failure;
        }
        if (m_state == State.Finished)
        {
            m_state = State.Rest;
            return Status.Success;
        }
        if (m_state == State.Rest)
        {
            m_state = State.Running;
            Begin();
            Advance();
            ActionRunner.Of(self.gameObject).Add(this);
        }
        return Status.Running;
    }

    /// <summary>Asked each time the tree looks.</summary>
    protected abstract bool CanContinue();

    protected abstract void Begin();

    /// <summary>One frame, the first included. True when it is done.</summary>
    protected abstract bool Continue();

    /// <summary>False when there is nothing left to do.</summary>
    internal bool Advance()
    {
        if (m_state == State.Running && Continue())
            m_state = State.Finished;
        return m_state == State.Running;
    }
}
