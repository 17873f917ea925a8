namespace Engine;

using System.Runtime.CompilerServices;

/// <summary>
/// What the compiler calls for an <c>async Flow</c> method; names and signatures are its own. Calling the method comes to
/// Create, Start and Task, each await to AwaitOnCompleted, its end to SetResult or SetException.
/// </summary>
public readonly struct FlowBuilder
{
    private FlowBuilder(Flow flow) => Task = flow;

    public Flow Task { get; }

    public static FlowBuilder Create() => new(new());

    /// <summary>Keeps the code, but runs none of it: that begins with whoever awaits or starts the flow.</summary>
    public void Start<TCode>(ref TCode code) where TCode : IAsyncStateMachine => Task.code = code;

    /// <summary>As only steps are let in here, awaiting anything else, such as a task, doesn't compile.</summary>
    public void AwaitOnCompleted<TStep, TCode>(ref TStep step, ref TCode code) where TStep : Step where TCode : IAsyncStateMachine => Task.wait = step;

    public void SetResult() => Task.isDone = true;
    public void SetException(Exception error) => (Task.isDone, Task.error) = (true, error);

    // Asked for by the compiler, never called.
    public void AwaitUnsafeOnCompleted<TStep, TCode>(ref TStep step, ref TCode code) where TStep : Step where TCode : IAsyncStateMachine { }
    public void SetStateMachine(IAsyncStateMachine code) { }
}

/// <summary>The same for <c>async Flow&lt;T&gt;</c>.</summary>
public readonly struct FlowBuilder<T>
{
    private FlowBuilder(Flow<T> flow) => Task = flow;

    public Flow<T> Task { get; }

    public static FlowBuilder<T> Create() => new(new());
    public void Start<TCode>(ref TCode code) where TCode : IAsyncStateMachine => Task.code = code;
    public void AwaitOnCompleted<TStep, TCode>(ref TStep step, ref TCode code) where TStep : Step where TCode : IAsyncStateMachine => Task.wait = step;
    public void SetResult(T result) => (Task.isDone, Task.result) = (true, result);
    public void SetException(Exception error) => (Task.isDone, Task.error) = (true, error);
    public void AwaitUnsafeOnCompleted<TStep, TCode>(ref TStep step, ref TCode code) where TStep : Step where TCode : IAsyncStateMachine { }
    public void SetStateMachine(IAsyncStateMachine code) { }
}
