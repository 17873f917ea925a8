namespace Engine.Platform;

/// <summary>
/// Keeps a folder for one program at a time, since two that store into it overwrite each other's work. However the program ends,
/// the system lets go of it.
/// </summary>
public sealed class FolderHold : IDisposable
{
    private static readonly TimeSpan s_patience = TimeSpan.FromSeconds(2);

    private readonly FileStream? m_file;
    private readonly string m_call;

    private FolderHold(FileStream? file, string call) => (m_file, m_call) = (file, call);

    /// <summary>
    /// Null if another program has the folder: it has been called then. One that is just about to end is waited for.
    /// </summary>
    public static FolderHold? TryTake(string folder)
    {
        var path = new FolderFiles(folder).folder;
        var (held, call) = (Path.Combine(path, "lock"), Path.Combine(path, "call"));
        FileStream? file;
        try
        {
            file = TryLock(held);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return new(null, call); // where nothing can be written, nobody's work is overwritten
        }
        if (file == null)
        {
            Try(() => File.WriteAllBytes(call, []));
            SpinWait.SpinUntil(() => (file = TryLock(held)) != null || !File.Exists(call), s_patience);
        }
        if (file == null)
            return null;
        Try(() => File.Delete(call));
        return new(file, call);
    }

    /// <summary>Once for each call: somebody has tried to take the folder.</summary>
    public bool AnswerCall()
    {
        return File.Exists(m_call) && Try(() => File.Delete(m_call));
    }

    /// <summary>A call is no reason to end a game: the disk may be full, or a virus scanner hold the file for a moment.</summary>
    private static bool Try(Action work)
    {
        try
        {
            work();
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    public void Dispose() => m_file?.Dispose();

    private static FileStream? TryLock(string path)
    {
        try
        {
            return new(path, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
        }
        catch (IOException) when (File.Exists(path))
        {
            return null;
        }
    }
}
