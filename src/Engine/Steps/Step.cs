namespace Engine;

using System.Runtime.CompilerServices;
using System.Runtime.ExceptionServices;
using R3;

/// <summary>What a flow awaits before it goes on: <c>await Step.Seconds(1)</c>.</summary>
public abstract class Step : INotifyCompletion
{
    /// <summary>What comes out of the await in place of a result, for whoever goes on next.</summary>
    internal Exception? thrown;

    /// <summary>Whether it is tested in the very frame in which it is awaited; otherwise from the next one on.</summary>
    internal virtual bool Begin() => false;

    internal abstract bool IsOver();

    public static Step nextFrame => Session.Get<FrameStep>();

    /// <summary>Seconds of game time; 0 seconds is one frame.</summary>
    public static Step Seconds(float seconds) => new TimeStep(seconds, isScaled: true);

    /// <summary>Seconds that pass while game time stands still, too.</summary>
    public static Step RealSeconds(float seconds) => new TimeStep(seconds, isScaled: false);

    /// <summary>Until the condition holds; no frame passes if it holds already.</summary>
    public static Step Until(Func<bool> condition) => new ConditionStep(condition, expected: true, isTestedAtOnce: true);

    public static Step While(Func<bool> condition) => new ConditionStep(condition, expected: false, isTestedAtOnce: true);

    /// <summary>Like <see cref="Until"/>, but at least one frame passes.</summary>
    public static Step UntilNextFrame(Func<bool> condition) => new ConditionStep(condition, expected: true, isTestedAtOnce: false);

    /// <summary>Starts something that calls back when it is over, and waits for that: <c>await Step.Callback(field.ResetCamera)</c>.</summary>
    public static Step Callback(Action<Action> start)
    {
        var isOver = false;
        start(() => isOver = true);
        return Until(() => isOver);
    }

    /// <summary>Waits for the next event of a stream, and returns it.</summary>
    public static async Flow<T> Next<T>(Observable<T> stream)
    {
        (bool hasCome, T value) next = default;
        using (stream.Subscribe(value => next = (true, value)))
            await Until(() => next.hasCome);
        return next.value;
    }

    /// <summary>Waits for a flow that somebody else has started.</summary>
    public static Step For(StepSequence sequence) => Until(() => sequence.isDone);

    /// <summary>Runs flows side by side until all have ended. An error in one ends them all and goes to the caller.</summary>
    public static Step All(params IReadOnlyList<Flow> flows) => new AllStep(flows);

    /// <summary>Runs a flow and returns the error that has ended it, if one has.</summary>
    public static async Flow<Exception?> Try(Flow flow)
    {
        try
        {
            await flow;
            return null;
        }
        catch (Exception error) when (error is not FlowEndedException)
        {
            return error;
        }
    }

    // For the compiler, which asks these four at each await. A step answers for itself, so that waiting makes no garbage.
    public Step GetAwaiter() => this;
    public bool IsCompleted => false;
    public void OnCompleted(Action continuation) { }
    public void GetResult()
    {
        if (thrown is not { } error)
            return;
        thrown = null;
        ExceptionDispatchInfo.Throw(error);
    }
}

internal sealed class FrameStep : Step
{
    internal override bool IsOver() => true;
}

internal sealed class TimeStep(float seconds, bool isScaled) : Step
{
    private double m_end;

    internal override bool Begin()
    {
        m_end = Now() + seconds;
        return false;
    }

    internal override bool IsOver() => Now() >= m_end - 1e-6;
    private double Now() => isScaled ? Time.now : Time.unscaledNow;
}

internal sealed class ConditionStep(Func<bool> condition, bool expected, bool isTestedAtOnce) : Step
{
    internal override bool Begin() => isTestedAtOnce;
    internal override bool IsOver() => condition() == expected;
}

/// <summary>Advances its own sequences, so that they belong to the caller and end with it.</summary>
internal sealed class AllStep(IReadOnlyList<Flow> flows) : Step, IDisposable
{
    private StepSequence[] m_running = [];

    internal override bool Begin()
    {
        m_running = [.. flows.Select(static flow => StepRunner.StartNested(flow))];
        return true;
    }

    internal override bool IsOver()
    {
        var isOver = true;
        foreach (var sequence in m_running)
        {
            sequence.AdvanceOncePerFrame(Time.frame);
            if (sequence.error != null)
                ExceptionDispatchInfo.Throw(sequence.error);
            isOver &= sequence.isDone;
        }
        return isOver;
    }

    public void Dispose()
    {
        foreach (var sequence in m_running)
            sequence.Dispose();
    }
}
