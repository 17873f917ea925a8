namespace Kelvo.AI.BehaviourTree;

/// <summary>
/// A step that a creature can decide on. A node may stand at several places of a tree; then they share its status.
/// </summary>
public abstract class BehaviourNode
{
    private readonly NodeStatus m_status = new();

    public Status stauts => m_status.status;

    /// <summary>
    /// The one way to run a node. <see cref="OnInitialize"/> comes first unless the node was still running, and
    /// <see cref="OnTerminate"/> last if it no longer is.
    /// </summary>
    public Status Tick()
    {
        if (!IsRunning())
            OnInitialize();
        m_status.status = Update();
        if (!IsRunning())
            OnTerminate(m_status.status);
        return m_status.status;
    }

    public bool IsRunning() => m_status.IsEqual(Status.Running);
    public bool IsTerminate() => m_status.IsEqual(Status.Success) || m_status.IsEqual(Status.Failure);

    /// <summary>Called on the tree's first node before each step.</summary>
    public virtual void Ready()
    {
        if (!IsRunning())
            Reset();
    }

    public abstract Status Update();
    public virtual void OnInitialize() { }
    public virtual void OnTerminate(Status status) { }
    public virtual void Reset() => m_status.Reset();

    public virtual void Abort()
    {
        OnTerminate(Status.Aborted);
        m_status.status = Status.Aborted;
    }
}
