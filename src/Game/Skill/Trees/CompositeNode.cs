namespace Kelvo.AI.BehaviourTree;

/// <summary>A node that runs its children in the order in which they were added.</summary>
public abstract class CompositeNode : BehaviourNode
{
    protected List<BehaviourNode> children { get; } = [];

    public void AddChild(BehaviourNode child) => children.Add(child);

    public override void Ready()
    {
        base.Ready();
        foreach (var child in children)
            if (!child.IsRunning())
                child.Reset();
    }

    /// <summary>The child that is still running, so that none before it gets a turn until it has ended; else the first.</summary>
    protected int FindUpdateStartIndex()
    {
        if (!IsRunning())
            return 0;
        return Math.Max(0, children.FindLastIndex(static child => child.IsRunning()));
    }
}
