namespace Engine;

/// <summary>The engine's log. The host decides where lines go; without one they go nowhere.</summary>
public static class Log
{
    public static event Action<LogLevel, string>? written;

    public static void Info(string line) => written?.Invoke(LogLevel.Info, line);
    public static void Warning(string line) => written?.Invoke(LogLevel.Warning, line);
    public static void Error(string line) => written?.Invoke(LogLevel.Error, line);
    public static void Error(Exception error, string where) => written?.Invoke(LogLevel.Error, $"{where}: {error}");
}

public enum LogLevel { Info, Warning, Error }
