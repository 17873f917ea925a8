namespace Engine.Platform;

/// <summary>
/// Keeps a folder for one program at a time, since two that store into it overwrite each other's work. However the program ends,
/// the system lets go of it.
/// </summary>
public sealed class FolderHold : IDisposable
{
    private static readonly TimeSpan s_patience = TimeSpan.FromSeconds(2);

    private readonly string m_call;
    private FileStream? m_file;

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
        if (m_file != null && !File.Exists(m_file.Name))
            Try(TakeAgain);
        return File.Exists(m_call) && Try(() => File.Delete(m_call));
    }

    /// <summary>The folder has been moved away or deleted. What the program stores from now on lies in a new one, which others could take.</summary>
    private void TakeAgain()
    {
        WholeFile.CreateFolder(Path.GetDirectoryName(m_call)!);
        if (TryLock(m_file!.Name) is not { } file)
            return;
        m_file.Dispose();
        m_file = file;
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
        catch (IOException error) when (File.Exists(path) && !IsWriteProtected(error))
        {
            return null;
        }
    }

    /// <summary>Linux makes a whole disk so after an error. The numbers are EROFS and ERROR_WRITE_PROTECT.</summary>
    public static bool IsWriteProtected(Exception error) => error is IOException { HResult: 30 or unchecked((int)0x80070013) };
}
