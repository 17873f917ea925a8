namespace Desktop.Platform;

using Engine;

/// <summary>Keeps the log of this start and of the one before it beside the saves, for players whose game has no console.</summary>
internal sealed class LogFile : IDisposable
{
    public const string NAME = "log.txt";

    /// <summary>In bytes. A fault that comes back in every frame would fill the disk over night.</summary>
    private const long LARGEST = 20 << 20;

    private readonly StreamWriter m_writer;
    private readonly Lock m_lock = new(); // other threads log, too

    private LogFile(StreamWriter writer)
    {
        m_writer = writer;
        Log.written += Write;
    }

    /// <summary>None if the folder cannot be written to; the game itself will say so when it saves.</summary>
    public static LogFile? TryOpen(string folder)
    {
        var file = Path.Combine(folder, NAME);
        try
        {
            Directory.CreateDirectory(folder);
            if (File.Exists(file))
                File.Move(file, Path.Combine(folder, "log-before.txt"), overwrite: true);
            // Without a buffer: on a full disk it would keep a line, and fail once more when the file is closed.
            return new(new(new FileStream(file, FileMode.Create, FileAccess.Write, FileShare.Read, bufferSize: 0)) { AutoFlush = true });
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    public void Dispose()
    {
        Log.written -= Write;
        m_writer.Dispose();
    }

    private void Write(LogLevel level, string line)
    {
        lock (m_lock)
            try
            {
                if (m_writer.BaseStream.Position < LARGEST)
                    m_writer.WriteLine(level == LogLevel.Info ? line : $"{level}: {line}");
            }
            catch (IOException)
            {
                // A full disk: the log is the last thing that the game needs.
            }
    }
}
