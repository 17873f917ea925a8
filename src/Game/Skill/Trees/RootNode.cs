namespace Kelvo.AI.BehaviourTree;

/// <summary>The start of a tree. Each tick takes the tree one step further.</summary>
public sealed class RootNode(BehaviourNode child)
{
    public void Tick() => Step();

    public Status Step()
    {
        child.Ready();
        child.Tick();
        return child.stauts;
    }
}
