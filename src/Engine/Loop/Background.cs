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
        public readonly ConcurrentQueue<Job> finished = new();
        public int pending;
    }

    private static State state => Session.Get<State>();

    /// <summary>Jobs that have not arrived yet.</summary>
    public static int pending => Volatile.Read(ref state.pending);

    /// <summary>Runs on a thread of the pool; the job must not touch scene objects.</summary>
    public static Job<T> Run<T>(Func<T> work)
    {
        var job = new Job<T>();
        Interlocked.Increment(ref state.pending);
        // The session goes along, so that the work speaks of the same game.
        ThreadPool.QueueUserWorkItem(static entry =>
        {
            try
            {
                entry.job.result = entry.work();
            }
            catch (Exception error)
            {
                entry.job.error = error;
            }
            entry.job.hasEnded = true;
            entry.state.finished.Enqueue(entry.job);
        }, (state, job, work), preferLocal: false);
        return job;
    }

    internal static void Arrive()
    {
        var state = Background.state;
        while (state.finished.TryDequeue(out var job))
        {
            Interlocked.Decrement(ref state.pending);
            job.isDone = true;
        }
    }

    /// <summary>Blocks until every job is ready to arrive. Only for hosts without a window.</summary>
    public static void WaitForAll() => SpinWait.SpinUntil(static () => state.finished.Count >= pending);

    /// <summary>A piece of work; <see cref="isDone"/> changes only between frames.</summary>
    public abstract class Job
    {
        /// <summary>Set by the thread that has done the work.</summary>
        internal volatile bool hasEnded;

        public bool isDone { get; internal set; }

        /// <summary>Why the work failed; null if it did not.</summary>
        public Exception? error { get; internal set; }

        /// <summary>Blocks until the work is over, for who can't wait for the next frame.</summary>
        internal void Wait() => SpinWait.SpinUntil(() => hasEnded);
    }

    public sealed class Job<T> : Job
    {
        public T? result { get; internal set; }
    }
}
