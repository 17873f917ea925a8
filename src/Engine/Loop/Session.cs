namespace Engine;

using System.Runtime.CompilerServices;
using R3;

/// <summary>
/// One running game: its objects, its time, its flows and whatever else a service of the engine or the game keeps. Static members
/// such as <c>Time.delta</c> speak of the session of whoever asks. It goes along into tasks and threads that are started within
/// it, so any number of games run side by side and know nothing of each other. A new one is a clean start.
/// </summary>
public sealed class Session : IDisposable
{
    private static readonly AsyncLocal<Session?> s_flowing = new(static change => s_current = change.CurrentValue);

    // PERF: the same for this thread, since asking the one above takes ten times as long.
    [ThreadStatic] private static Session? s_current;

    // PERF: in play there is never a second one, and nobody has to ask which is his. So threads of the system know it, too.
    private static Session? s_only;
    private static int s_count;

    private static int s_lastSlot = -1;

    private readonly Lock m_lock = new();
    private readonly Session? m_outer = s_flowing.Value;
    private object?[] m_parts = new object?[128];

    private Session() { }

    /// <summary>Starts a new game. From now on the caller, and all that is started from there, speaks of this one.</summary>
    public static Session Begin()
    {
        // The library keeps these for the whole process; they find the session by themselves.
        ObservableSystem.DefaultFrameProvider = Frames.update;
        ObservableSystem.DefaultTimeProvider = GameTimers.scaled;
        ObservableSystem.RegisterUnhandledExceptionHandler(static error => Log.Error(error, "An event stream"));
        var session = new Session();
        lock (s_flowing)
            s_only = s_count++ == 0 ? session : null;
        session.Enter();
        return session;
    }

    /// <summary>
    /// The part of the running game that a service keeps in a class of its own, most often a private one called State. It is made
    /// when it is first asked for.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static T Get<T>() where T : class, new()
    {
        var parts = (s_only ?? s_current)?.m_parts;
        var slot = Slot<T>.index;
        return parts != null && slot < parts.Length && parts[slot] is { } part ? Unsafe.As<T>(part) : Make<T>();
    }

    /// <summary>This process has never had another game.</summary>
    internal static bool isOnlyOne => s_only != null;

    /// <summary>From now on this is the game that the caller speaks of.</summary>
    public void Enter() => s_flowing.Value = this;

    /// <summary>Ends all that is under way and closes the bundles. Who spoke of this game speaks of the one before it again.</summary>
    public void Dispose()
    {
        var current = s_flowing.Value;
        Enter();
        GameLoop.End();
        s_flowing.Value = current == this ? m_outer : current;
        s_only = null;
    }

    private static T Make<T>() where T : class, new()
    {
        var session = s_only ?? s_current ?? throw new InvalidOperationException(
            $"No game runs here, so there is no {typeof(T).FullName}. Begin one with Session.Begin(), or Enter the one that is meant.");
        lock (session.m_lock)
        {
            var slot = Slot<T>.index;
            if (slot < session.m_parts.Length && session.m_parts[slot] is { } found)
                return (T)found;
            var made = new T(); // may ask for other parts
            if (slot >= session.m_parts.Length)
                Array.Resize(ref session.m_parts, Math.Max(slot + 1, session.m_parts.Length * 2));
            session.m_parts[slot] = made;
            return made;
        }
    }

    private static class Slot<T>
    {
        public static readonly int index = Interlocked.Increment(ref s_lastSlot);
    }
}
