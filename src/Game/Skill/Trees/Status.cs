namespace Kelvo.AI.BehaviourTree;

/// <summary>What became of a node when it last ran. Invalid: it has not run since it was reset.</summary>
public enum Status { Invalid, Success, Failure, Running, Aborted }

/// <summary>Holds a node's status.</summary>
public sealed class NodeStatus
{
    public Status status { get; set; }

    public void Reset() => status = Status.Invalid;
    public bool IsEqual(Status other) => status == other;
}
