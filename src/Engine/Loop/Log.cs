/*
 * Sends each line with its level to the handlers subscribed in the caller's session, so games
 * running side by side keep separate logs.
 */
namespace Engine;

/// <summary>The log of a game. The host decides where lines go; without one they go nowhere.</summary>
public static class Log
{
    private sealed class State
    {
        public Action<LogLevel, string>? written;
    }

    public static event Action<LogLevel, string>? written
    {
        add => Session.Get<State>().written += value;
        remove => Session.Get<State>().written -= value;
    }

    public static void Info(string line) => Write(LogLevel.Info, line);
    public static void Warning(string line) => Write(LogLevel.Warning, line);
    public static void Error(string line) => Write(LogLevel.Error, line);
    public static void Error(Exception error, string where) => Write(LogLevel.Error, $"{where}: {error}");

    /// <summary>
    /// Handlers run at once on the calling thread, so what they throw reaches the caller; with no
    /// session running, Get throws instead of dropping the line.
    /// </summary>
    private static void Write(LogLevel level, string line) => Session.Get<State>().written?.Invoke(level, line);
}

public enum LogLevel { Info, Warning, Error }
