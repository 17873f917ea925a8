namespace Engine;

/// <summary>Takes all flows that have been started one step further each frame, in the order in which they were started.</summary>
public static class StepRunner
{
    private sealed class State
    {
        public readonly List<StepSequence> running = [];
        public long step;
        public Action? failed;
    }

    private static State state => Session.Get<State>();

    /// <summary>The sequences that are under way, for logs and tests.</summary>
    public static IReadOnlyList<StepSequence> running => state.running;

    /// <summary>Counts the steps of all sequences: whatever has the same number happened in the same one.</summary>
    public static long step => state.step;

    internal static void CountStep() => state.step++;

    /// <summary>A sequence has ended by an error that nobody has caught, in the current step. Its clean-up is over.</summary>
    public static event Action? failed { add => state.failed += value; remove => state.failed -= value; }

    internal static void TellFailure() => state.failed?.Invoke();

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
        state.running.Add(sequence);
        sequence.AdvanceOncePerFrame(Time.frame);
        return sequence;
    }

    internal static StepSequence StartNested(Flow flow)
    {
        var sequence = new StepSequence(flow, null, endsWhenInactive: false) { isPartOfAnother = true };
        sequence.AdvanceOncePerFrame(Time.frame);
        return sequence;
    }

    internal static void Advance()
    {
        var running = state.running;
        var frame = Time.frame;
        var count = running.Count;
        var hasEnded = false;
        for (var i = 0; i < count; i++)
        {
            var sequence = running[i];
            sequence.AdvanceOncePerFrame(frame);
            hasEnded |= sequence.isDone;
        }
        if (hasEnded)
            running.RemoveAll(static sequence => sequence.isDone);
    }

    internal static void EndAll()
    {
        foreach (var sequence in state.running.ToArray())
            sequence.Dispose();
    }
}
