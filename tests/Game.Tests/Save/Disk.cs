namespace Kelvo.Save;

/// <summary>Files that nothing can be added to while the disk is full or belongs to somebody else, and that may be out of reach for a moment.</summary>
internal sealed class Disk : IPrivateFiles
{
    public const string NO_ROOM = "There is no room on the disk.";

    private readonly MemoryFiles m_files = new();
    private Action m_undoLast = static () => { };

    public bool isFull { get; set; }
    public bool isForbidden { get; set; }

    /// <summary>Linux makes a disk so after an error.</summary>
    public bool isWriteProtected { get; set; }

    /// <summary>The name of a file that another program has open.</summary>
    public string held { get; set; } = "";

    /// <summary>So many more times a file seems to be missing.</summary>
    public int absences { get; set; }

    public string folder => m_files.folder;
    public long freeBytes => m_files.freeBytes;

    public bool Exists(string name) => absences-- <= 0 && m_files.Exists(name);
    public byte[] Read(string name) => Path.GetFileName(name) == held ? throw new IOException("Another program has the file.") : m_files.Read(name);
    public void Copy(string from, string to) => Write(to, Read(from));
    public void Delete(string name) => m_files.Delete(name);

    public void Write(string name, ReadOnlySpan<byte> content)
    {
        if (isFull)
            throw new IOException(NO_ROOM);
        if (isForbidden)
            throw new UnauthorizedAccessException("The folder belongs to somebody else.");
        if (isWriteProtected)
            throw new IOException("Read-only file system", 30);
        var before = m_files.Exists(name) ? m_files.Read(name) : null;
        m_undoLast = () =>
        {
            if (before != null)
                m_files.Write(name, before);
            else
                m_files.Delete(name);
        };
        m_files.Write(name, content);
    }

    /// <summary>The last file does not lie under its name yet: on some systems that arrives only with the next one, or seconds later.</summary>
    public void LosePower() => m_undoLast();
}
