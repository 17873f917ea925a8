namespace Kelvo.AI.BehaviourTree;

/// <summary>Runs its children one after another as long as they succeed.</summary>
public sealed class SequenceNode : CompositeNode
{
    public override Status Update()
    {
        for (var index = FindUpdateStartIndex(); index < children.Count; index++)
            if (children[index].Tick() is var status and not Status.Success)
                return status;
        return Status.Success;
    }
}
