namespace Engine;

/// <summary>Takes all flows that have been started one step further each frame, in the order in which they were started.</summary>
public static class StepRunner
{
    private static readonly List<StepSequence> s_running = [];

    /// <summary>The sequences that are under way, for logs and tests.</summary>
    public static IReadOnlyList<StepSequence> running => s_running;

    /// <summary>Counts the steps of all sequences: whatever has the same number happened in the same one.</summary>
    public static long step { get; internal set; }

    /// <summary>A sequence has ended by an error that nobody has caught, in the current step. Its clean-up is over.</summary>
    public static event Action? failed;

    internal static void TellFailure() => failed?.Invoke();

    /// <summary>Starts a flow that belongs to no object and goes on over scene changes.</summary>
    public static StepSequence Start(Flow flow) => Start(flow, null, endsWhenInactive: false);

    internal static StepSequence Start(Flow flow, Component? owner, bool endsWhenInactive)
    {
        var sequence = new StepSequence(flow, owner, endsWhenInactive);
        if (owner is { isDestroyed: true } || endsWhenInactive && owner is { sceneObject.isActiveInHierarchy: false })
        {
            sequence.Dispose();
            return sequence;
        }
        owner?.Adopt(sequence);
        // Listed before its first step, so that those it starts come after it.
        s_running.Add(sequence);
        sequence.AdvanceOncePerFrame();
        return sequence;
    }

    internal static StepSequence StartNested(Flow flow)
    {
        var sequence = new StepSequence(flow, null, endsWhenInactive: false) { isPartOfAnother = true };
        sequence.AdvanceOncePerFrame();
        return sequence;
    }

    internal static void Advance()
    {
        var count = s_running.Count;
        var hasEnded = false;
        for (var i = 0; i < count; i++)
        {
            s_running[i].AdvanceOncePerFrame();
            hasEnded |= s_running[i].isDone;
        }
        if (hasEnded)
            s_running.RemoveAll(static sequence => sequence.isDone);
    }

    internal static void Reset()
    {
        foreach (var sequence in s_running.ToArray())
            sequence.Dispose();
        s_running.Clear();
    }
}
