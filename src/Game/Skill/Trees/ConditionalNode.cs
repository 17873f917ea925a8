namespace Kelvo.AI.BehaviourTree;

/// <summary>Starts its child only if something holds; a child that has started may finish whatever holds by then.</summary>
public sealed class ConditionalNode : DecoratorNode
{
    private readonly del m_predicate;

    /// <summary>For a node whose child is set later.</summary>
    public ConditionalNode(del predicate) => m_predicate = predicate;

    public ConditionalNode(BehaviourNode child, del predicate) : this(predicate) => SetChild(child);

    public delegate bool @del();

    public override Status Update()
    {
        if (!IsRunning() && !m_predicate())
            return Status.Failure;
        return child?.Tick() ?? throw new InvalidOperationException("A conditional node runs without a child. Call SetChild first.");
    }
}
