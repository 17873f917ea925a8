namespace Kelvo.Battle.AI.BehaviourTree;

/// <summary>Puts trees together in the shape in which they are read.</summary>
internal static class Nodes
{
    public static SelectorNode Selector(params ReadOnlySpan<BehaviourNode> children) => Fill(new SelectorNode(), children);
    public static SequenceNode Sequence(params ReadOnlySpan<BehaviourNode> children) => Fill(new SequenceNode(), children);

    public static ConditionalNode If(ConditionalNode condition, BehaviourNode then)
    {
        condition.SetChild(then);
        return condition;
    }

    public static ConditionalNode If(ConditionalNode first, ConditionalNode second, BehaviourNode then) => If(first, If(second, then));
    public static ConditionalNode If(ConditionalNode.del condition, BehaviourNode then) => new(then, condition);

    private static T Fill<T>(T node, ReadOnlySpan<BehaviourNode> children) where T : CompositeNode
    {
        foreach (var child in children)
            node.AddChild(child);
        return node;
    }
}
