namespace Engine;

using System.Collections.Concurrent;

/// <summary>
/// Work on other threads. What it yields arrives at the beginning of a frame, on the game thread. Without a window the host
/// waits for it before it steps, so that a fast run does the same as play.
/// </summary>
public static class Background
{
    private sealed class State
    {
        public readonly ConcurrentQueue<Job> waiting = new();
        public readonly ConcurrentQueue<Job> finished = new();
        public int pending;
        public int framesToArrive = 1;
    }

    private static State state => Session.Get<State>();

    /// <summary>Jobs that have not arrived yet.</summary>
    public static int pending => Volatile.Read(ref state.pending);

    /// <summary>More than one lets work arrive only in every so manieth frame, as from a slow disk. For hosts that try how the game bears that.</summary>
    public static int framesToArrive { get => state.framesToArrive; set => state.framesToArrive = value; }

    /// <summary>Runs on a thread of the pool; the job must not touch scene objects.</summary>
    public static Job<T> Run<T>(Func<T> work)
    {
        var job = new Job<T>(work);
        Interlocked.Increment(ref state.pending);
        state.waiting.Enqueue(job);
        ThreadPool.QueueUserWorkItem(static _ => TryDoNext());
        return job;
    }

    internal static void Arrive()
    {
        var state = Background.state;
        if (Time.frame % state.framesToArrive != 0)
            return;
        while (state.finished.TryDequeue(out var job))
        {
            Interlocked.Decrement(ref state.pending);
            job.isDone = true;
        }
    }

    /// <summary>Blocks until every job is ready to arrive, and lends a hand. Only for hosts without a window.</summary>
    public static void WaitForAll()
    {
        while (TryDoNext()) { }
        SpinWait.SpinUntil(static () => state.finished.Count >= pending);
    }

    private static bool TryDoNext()
    {
        if (!state.waiting.TryDequeue(out var job))
            return false;
        job.DoUnlessBegun();
        return true;
    }

    /// <summary>A piece of work; <see cref="isDone"/> changes only between frames.</summary>
    public abstract class Job
    {
        private bool m_isBegun;

        /// <summary>Set by the thread that has done the work.</summary>
        internal volatile bool hasEnded;

        public bool isDone { get; internal set; }

        /// <summary>Why the work failed; null if it did not.</summary>
        public Exception? error { get; private set; }

        private protected abstract void Do();

        internal void DoUnlessBegun()
        {
            if (Interlocked.Exchange(ref m_isBegun, true))
                return;
            try
            {
                Do();
            }
            catch (Exception caught)
            {
                error = caught;
            }
            hasEnded = true;
            state.finished.Enqueue(this);
        }

        /// <summary>Blocks until the work is over, for who can't wait for the next frame.</summary>
        internal void Wait()
        {
            DoUnlessBegun();
            SpinWait.SpinUntil(() => hasEnded);
        }
    }

    public sealed class Job<T>(Func<T> work) : Job
    {
        public T? result { get; private set; }

        private protected override void Do() => result = work();
    }
}
