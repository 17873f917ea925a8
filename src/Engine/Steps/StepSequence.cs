namespace Engine;

/// <summary>A sequence that has been started. Disposing it ends it where it stands; its using and finally blocks run, innermost first.</summary>
public sealed class StepSequence : IDisposable
{
    /// <summary>More steps in one frame than this mean a loop that never waits.</summary>
    private const int MOST_STEPS_A_FRAME = 100_000;

    private readonly List<(IEnumerator<Step?> steps, NestedStep? call)> m_stack = [];
    private readonly Component? m_owner;
    private readonly Type m_type;
    private string? m_name;
    private Step? m_wait;
    private int m_lastFrame = -1;
    private bool m_isInStep;
    private bool m_isCancelled;

    internal StepSequence(IEnumerator<Step?> steps, Component? owner, bool endsWhenInactive)
    {
        m_stack.Add((steps, null));
        m_type = steps.GetType();
        m_owner = owner;
        this.endsWhenInactive = endsWhenInactive;
    }

    /// <summary>The class and method that wrote the sequence.</summary>
    public string name => m_name ??= NameOf(m_type);

    /// <summary>Ended by itself, by an error or because it was cancelled.</summary>
    public bool isDone { get; private set; }

    /// <summary>Ran to its end.</summary>
    public bool isCompleted { get; private set; }

    public Exception? error { get; private set; }

    /// <summary>The last value it has handed out.</summary>
    public object? result { get; private set; }

    internal bool endsWhenInactive { get; }

    /// <summary>Its errors go to the sequence that runs it.</summary>
    internal bool isPartOfAnother { get; init; }

    /// <summary>Where it comes from, and where it is now.</summary>
    public override string ToString() => string.Join(", in ", m_stack.Skip(1).Select(static entry => NameOf(entry.steps.GetType())).Prepend(m_owner == null ? name : $"{name} of '{m_owner.sceneObject.path}'"));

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
        Unwind(0);
    }

    internal void AdvanceOncePerFrame()
    {
        if (isDone || m_isInStep || m_lastFrame == Time.frame)
            return;
        m_lastFrame = Time.frame;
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
    private static string NameOf(Type type)
    {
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
        for (var count = 0; !m_isCancelled; count++)
        {
            if (count == MOST_STEPS_A_FRAME)
            {
                Fail(new InvalidOperationException($"The sequence never waits: {MOST_STEPS_A_FRAME} steps in one frame. Yield null or a wait inside its loop."));
                return;
            }
            try
            {
                if (m_wait != null)
                {
                    if (!m_wait.IsOver())
                        return;
                    m_wait = null;
                }
                var (steps, call) = m_stack[^1];
                StepRunner.step++;
                if (!steps.MoveNext())
                {
                    m_stack.RemoveAt(m_stack.Count - 1);
                    steps.Dispose();
                    if (m_stack.Count > 0)
                        continue;
                    isCompleted = isDone = true;
                    return;
                }
                switch (steps.Current)
                {
                    case null:
                        return;
                    case NestedStep nested:
                        m_stack.Add((nested.steps, nested));
                        break;
                    case ResultStep handed:
                        if (call == null)
                            result = handed.value;
                        else if (call.outcome != null)
                            call.outcome.result = handed.value;
                        break;
                    case var wait:
                        m_wait = wait;
                        wait.Begin();
                        if (!wait.isTestedAtOnce)
                            return;
                        break;
                }
            }
            catch (Exception caught)
            {
                if (!Recover(caught))
                    return;
            }
        }
    }

    /// <summary>Ends the sequences up to the one that was guarded, and lets its caller go on.</summary>
    private bool Recover(Exception caught)
    {
        var guarded = m_stack.FindLastIndex(static entry => entry.call is { isGuarded: true });
        if (guarded < 0)
        {
            Fail(caught);
            return false;
        }
        m_stack[guarded].call!.outcome!.error = caught;
        Unwind(guarded);
        return true;
    }

    private void Fail(Exception caught)
    {
        error = caught;
        isDone = true;
        if (!isPartOfAnother)
            Log.Error(caught, ToString());
        Unwind(0);
        if (!isPartOfAnother)
            StepRunner.TellFailure();
    }

    private void Unwind(int depth)
    {
        (m_wait as IDisposable)?.Dispose();
        m_wait = null;
        while (m_stack.Count > depth)
        {
            var (steps, _) = m_stack[^1];
            m_stack.RemoveAt(m_stack.Count - 1);
            try
            {
                steps.Dispose();
            }
            catch (Exception caught)
            {
                Log.Error(caught, $"Clean-up of {this}");
            }
        }
    }
}
