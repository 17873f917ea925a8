namespace Engine;

/// <summary>
/// What a sequence waits for before it goes on. A sequence is a plain iterator: its first step runs inside the call that
/// starts it, <c>yield return null</c> waits a frame.
/// </summary>
public abstract class Step
{
    /// <summary>Tested in the very frame in which the sequence yields it, or from the next one on.</summary>
    internal virtual bool isTestedAtOnce => false;

    internal virtual void Begin() { }
    internal abstract bool IsOver();

    /// <summary>Seconds of game time; 0 seconds is one frame.</summary>
    public static Step Seconds(float seconds) => new TimeStep(seconds, isScaled: true);

    /// <summary>Seconds that pass while game time stands still, too.</summary>
    public static Step RealSeconds(float seconds) => new TimeStep(seconds, isScaled: false);

    /// <summary>Until the condition holds; no frame passes if it holds already.</summary>
    public static Step Until(Func<bool> condition) => new ConditionStep(condition, expected: true, isTestedAtOnce: true);

    public static Step While(Func<bool> condition) => new ConditionStep(condition, expected: false, isTestedAtOnce: true);

    /// <summary>Like <see cref="Until"/>, but at least one frame passes.</summary>
    public static Step UntilNextFrame(Func<bool> condition) => new ConditionStep(condition, expected: true, isTestedAtOnce: false);

    /// <summary>Waits for a sequence that somebody else has started.</summary>
    public static Step For(StepSequence sequence) => Until(() => sequence.isDone);

    /// <summary>
    /// Runs another sequence as part of this one and goes on in the frame in which it ends. One that never yields costs no frame.
    /// </summary>
    public static Step Run(IEnumerator<Step?> steps) => new NestedStep(steps, null);

    /// <summary>The same, keeping the last value that the sequence has handed out.</summary>
    public static Step Run(IEnumerator<Step?> steps, out StepOutcome outcome) => new NestedStep(steps, outcome = new());

    /// <summary>Runs another sequence; an error in it ends only that one and is handed over in the outcome.</summary>
    public static Step Try(IEnumerator<Step?> steps, out StepOutcome outcome) => new NestedStep(steps, outcome = new()) { isGuarded = true };

    /// <summary>Runs sequences side by side until all have ended. An error in one ends them all and goes to the caller.</summary>
    public static Step All(params IReadOnlyList<IEnumerator<Step?>> sequences) => new AllStep(sequences);

    /// <summary>Hands a value to whoever runs this sequence. Costs no frame.</summary>
    public static Step Result(object? value) => new ResultStep(value);
}

/// <summary>What a nested sequence has left behind.</summary>
public sealed class StepOutcome
{
    public object? result { get; internal set; }
    public Exception? error { get; internal set; }

    /// <summary>The result of a sequence that always has one.</summary>
    public T Get<T>() where T : notnull =>
        result is T found ? found : throw new InvalidOperationException($"The sequence has handed out {result ?? "nothing"}, not a {typeof(T).Name}.");
}

internal sealed class TimeStep(float seconds, bool isScaled) : Step
{
    private double m_end;

    internal override void Begin() => m_end = Now() + seconds;
    internal override bool IsOver() => Now() >= m_end - 1e-6;
    private double Now() => isScaled ? Time.now : Time.unscaledNow;
}

internal sealed class ConditionStep(Func<bool> condition, bool expected, bool isTestedAtOnce) : Step
{
    internal override bool isTestedAtOnce { get; } = isTestedAtOnce;
    internal override bool IsOver() => condition() == expected;
}

internal sealed class NestedStep(IEnumerator<Step?> steps, StepOutcome? outcome) : Step
{
    public IEnumerator<Step?> steps { get; } = steps;
    public StepOutcome? outcome { get; } = outcome;
    public bool isGuarded { get; init; }
    internal override bool IsOver() => true;
}

internal sealed class ResultStep(object? value) : Step
{
    public object? value { get; } = value;
    internal override bool IsOver() => true;
}

/// <summary>Steps its own sequences, so that they belong to the caller and end with it.</summary>
internal sealed class AllStep(IReadOnlyList<IEnumerator<Step?>> sequences) : Step, IDisposable
{
    private StepSequence[] m_running = [];

    internal override bool isTestedAtOnce => true;
    internal override void Begin() => m_running = [.. sequences.Select(static steps => StepRunner.StartNested(steps))];

    internal override bool IsOver()
    {
        var isOver = true;
        foreach (var sequence in m_running)
        {
            sequence.AdvanceOncePerFrame();
            if (sequence.error != null)
                System.Runtime.ExceptionServices.ExceptionDispatchInfo.Throw(sequence.error);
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
