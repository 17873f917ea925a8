namespace Engine;

using System.Runtime.CompilerServices;

/// <summary>
/// What takes more than a frame: a story, a screen, the end of a battle. It is an async method that awaits steps and other flows:
/// <code>
/// private async Flow Leave()
/// {
///     using var hold = Controls.Hold(this);
///     await Step.Seconds(0.5f);
///     if (await Dialog.Ask(Words.Option_QuitAsk))
///         await FadeOut();
/// }
/// </code>
/// Calling the method only makes a flow, for one use. It runs as part of the flow that awaits it, or by itself if it is handed to
/// <see cref="Component.Run"/>. Either way it begins at once and goes on in later frames, always on the game's thread.
/// <para>
/// Its error comes out of the await of whoever waits for it. If it is ended early, as when its component goes, it leaves its own
/// await with a <see cref="FlowEndedException"/>: using and finally blocks run, those of the innermost flow first.
/// </para>
/// </summary>
[AsyncMethodBuilder(typeof(FlowBuilder))]
public class Flow : Step
{
    /// <summary>The method as the compiler has cut it up: each MoveNext runs it to its next await or its end.</summary>
    internal IAsyncStateMachine code = null!;

    /// <summary>What it awaits; null before its first await.</summary>
    internal Step? wait;

    internal bool isDone;
    internal Exception? error;

    internal Flow() { }

    /// <summary>Goes on to the next await or the end. It never throws: the compiler hands errors to the builder, and so to <see cref="error"/>.</summary>
    /// <param name="thrown">Comes out of its await in place of a result.</param>
    internal void Continue(Exception? thrown)
    {
        if (isDone)
            return;
        if (thrown != null)
            wait!.thrown = thrown;
        code.MoveNext();
    }

    /// <summary>Has the code clean up.</summary>
    internal void End()
    {
        if (wait != null)
            Continue(new FlowEndedException());
        if (wait != null && !isDone)
            error = new InvalidOperationException("A flow that is ended can't wait any more. Let a FlowEndedException pass, and await nothing in a finally block.");
        isDone = true;
    }

    internal override bool IsOver() => isDone;
}

/// <summary>A flow with a result: <c>var name = await AskName();</c></summary>
[AsyncMethodBuilder(typeof(FlowBuilder<>))]
public sealed class Flow<T> : Flow
{
    /// <summary>What it has returned, for whoever has it run by itself. Others await it.</summary>
    public T result { get; internal set; } = default!;

    internal Flow() { }

    public new Flow<T> GetAwaiter() => this;

    public new T GetResult()
    {
        base.GetResult();
        return result;
    }
}

/// <summary>Takes a flow that is ended early out of its await. Never catch it: write <c>when (error is not FlowEndedException)</c>.</summary>
public sealed class FlowEndedException() : Exception("A flow has been ended early.");
