namespace Kelvo.AI.BehaviourTree;

/// <summary>Tries its children until one does not fail.</summary>
public sealed class SelectorNode : CompositeNode
{
    public override Status Update()
    {
        for (var index = FindUpdateStartIndex(); index < children.Count; index++)
            if (children[index].Tick() is var status and not Status.Failure)
                return status;
        return Status.Failure;
    }
}
