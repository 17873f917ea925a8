namespace Engine.Platform;

/// <summary>Private files in a folder on the disk that only its owner can open.</summary>
public sealed class FolderFiles : IPrivateFiles
{
    public FolderFiles(string folder)
    {
        this.folder = Path.GetFullPath(folder);
        try
        {
            WholeFile.CreateFolder(this.folder);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // Whoever writes there learns of it at a time when the player can be told.
            Log.Warning($"The folder {this.folder} can't be made: {error.Message}");
        }
    }

    public string folder { get; }

    /// <summary>More than anybody needs where the system does not tell, as on a share of the network.</summary>
    public long freeBytes
    {
        get
        {
            try
            {
                return new DriveInfo(folder).AvailableFreeSpace;
            }
            catch (Exception error) when (error is ArgumentException or IOException or UnauthorizedAccessException)
            {
                return long.MaxValue;
            }
        }
    }

    /// <summary>An error where the system can't tell, as on a share that does not answer: a new file would take the place of the old one.</summary>
    public bool Exists(string name)
    {
        try
        {
            return !File.GetAttributes(PathOf(name)).HasFlag(FileAttributes.Directory);
        }
        catch (Exception error) when (error is FileNotFoundException or DirectoryNotFoundException)
        {
            return false;
        }
    }

    public byte[] Read(string name) => File.ReadAllBytes(PathOf(name));
    public void Copy(string from, string to) => Write(to, Read(from));

    public void Delete(string name)
    {
        if (Exists(name))
            File.Delete(PathOf(name));
    }

    /// <summary>Also one that cannot be read, as after a start by another user.</summary>
    public void SetAside(string name)
    {
        if (!Exists(name))
            return;
        var path = PathOf(name);
        var aside = IPrivateFiles.NameAside(path);
        WholeFile.CreateFolder(Path.GetDirectoryName(aside)!);
        File.Move(path, aside);
    }

    public void Write(string name, ReadOnlySpan<byte> content) => WholeFile.Write(PathOf(name), content);

    private string PathOf(string name)
    {
        var path = Path.GetFullPath(name, folder);
        var start = Path.EndsInDirectorySeparator(folder) ? folder : folder + Path.DirectorySeparatorChar;
        return path.StartsWith(start, StringComparison.Ordinal)
            ? path
            : throw new ArgumentException($"'{name}' lies outside of the private folder {folder}.");
    }
}
