namespace Kelvo.AI.BehaviourTree;

/// <summary>A node that decides about one other.</summary>
public abstract class DecoratorNode : BehaviourNode
{
    /// <summary>Has to be set before the node runs.</summary>
    protected BehaviourNode? child { get; private set; }

    public void SetChild(BehaviourNode child) => this.child = child;

    public override void Ready()
    {
        base.Ready();
        if (child is { } node && !node.IsRunning())
            node.Reset();
    }
}
