namespace Engine;

/// <summary>A flow that has been started, with all that it awaits. Disposing it ends it where it stands; its using and finally blocks run, innermost first.</summary>
public sealed class StepSequence : IDisposable
{
    /// <summary>More steps in one frame than this mean a loop that never waits.</summary>
    private const int MOST_STEPS_A_FRAME = 100_000;

    /// <summary>Each awaits the next; the last one's code is at work.</summary>
    private readonly List<Flow> m_stack = [];
    private readonly Component? m_owner;
    private readonly Flow m_flow;
    private int m_lastFrame = -1;
    private bool m_isInStep;
    private bool m_isCancelled;

    internal StepSequence(Flow flow, Component? owner, bool endsWhenInactive)
    {
        m_stack.Add(flow);
        m_flow = flow;
        m_owner = owner;
        this.endsWhenInactive = endsWhenInactive;
    }

    /// <summary>The class and method that wrote the sequence.</summary>
    public string name => NameOf(m_flow);

    /// <summary>Ended by itself, by an error or because it was cancelled.</summary>
    public bool isDone { get; private set; }

    /// <summary>Ran to its end.</summary>
    public bool isCompleted { get; private set; }

    public Exception? error { get; private set; }

    internal bool endsWhenInactive { get; }

    /// <summary>Its errors go to the sequence that runs it.</summary>
    internal bool isPartOfAnother { get; init; }

    /// <summary>Where it comes from, and where it is now.</summary>
    public override string ToString() => string.Join(", in ", m_stack.Skip(1).Select(NameOf).Prepend(m_owner == null ? name : $"{name} of '{m_owner.sceneObject.path}'"));

    public void Dispose()
    {
        if (isDone)
            return;
        if (m_isInStep)
        {
            m_isCancelled = true;
            return;
        }
        isDone = true;
        Unwind();
    }

    internal void AdvanceOncePerFrame(int frame)
    {
        if (isDone || m_isInStep || m_lastFrame == frame)
            return;
        m_lastFrame = frame;
        m_isInStep = true;
        try
        {
            Advance();
        }
        finally
        {
            m_isInStep = false;
        }
        if (m_isCancelled)
            Dispose();
    }

    /// <summary>The compiler calls the type behind a method "&lt;Method&gt;d__1" or "&lt;&lt;Outer&gt;g__Method|1_0&gt;d".</summary>
    private static string NameOf(Flow flow)
    {
        var type = flow.code.GetType();
        var method = type.Name;
        if (method.IndexOf("g__", StringComparison.Ordinal) is >= 0 and var local)
            method = method[(local + 3)..].Split('|')[0];
        else if (method.StartsWith('<'))
            method = method[1..].Split('>')[0];
        var writer = type.DeclaringType;
        while (writer?.Name.StartsWith('<') == true)
            writer = writer.DeclaringType;
        return $"{writer?.Name}.{method}";
    }

    private void Advance()
    {
        Exception? thrown = null;
        for (var count = 0; thrown != null || !m_isCancelled; count++)
        {
            if (count == MOST_STEPS_A_FRAME)
            {
                Fail(new InvalidOperationException($"The sequence never waits: {MOST_STEPS_A_FRAME} steps in one frame. Await Step.nextFrame or a longer wait inside its loop."));
                return;
            }
            var flow = m_stack[^1];
            try
            {
                if (flow.wait is { } wait && !wait.IsOver())
                    return;
            }
            catch (Exception caught)
            {
                (flow.wait as IDisposable)?.Dispose();
                thrown = caught;
            }

            // An error passes through all who wait within the step in which it has come up.
            if (thrown == null)
                StepRunner.CountStep();
            flow.Continue(thrown);
            thrown = flow.error;
            if (flow.isDone)
            {
                m_stack.RemoveAt(m_stack.Count - 1);
                if (m_stack.Count > 0)
                    continue;
                isDone = true;
                isCompleted = thrown == null;
                if (thrown != null)
                    Fail(thrown);
                return;
            }
            if (flow.wait is Flow inner)
            {
                m_stack.Add(inner);
                continue;
            }
            if (!flow.wait!.Begin())
                return;
        }
    }

    private void Fail(Exception caught)
    {
        error = caught;
        isDone = true;
        if (!isPartOfAnother)
            Log.Error(caught, ToString());
        Unwind();
        if (!isPartOfAnother)
            StepRunner.TellFailure();
    }

    private void Unwind()
    {
        if (m_stack.Count > 0)
            (m_stack[^1].wait as IDisposable)?.Dispose();
        while (m_stack.Count > 0)
        {
            var flow = m_stack[^1];
            m_stack.RemoveAt(m_stack.Count - 1);
            flow.End();
            if (flow.error is not (null or FlowEndedException))
                Log.Error(flow.error, $"Clean-up of {this}");
        }
    }
}
