namespace Engine.Platform;

/// <summary>Private files in a folder on the disk that only its owner can open.</summary>
public sealed class FolderFiles : IPrivateFiles
{
    public FolderFiles(string folder)
    {
        this.folder = Path.GetFullPath(folder);
        CreateFolder(this.folder);
    }

    public string folder { get; }
    public long freeBytes => new DriveInfo(folder).AvailableFreeSpace;

    public bool Exists(string name) => File.Exists(PathOf(name));
    public byte[] Read(string name) => File.ReadAllBytes(PathOf(name));
    public void Copy(string from, string to) => Write(to, Read(from));

    public void Delete(string name)
    {
        var path = PathOf(name);
        if (File.Exists(path))
            File.Delete(path);
    }

    public void Write(string name, ReadOnlySpan<byte> content)
    {
        var path = PathOf(name);
        CreateFolder(Path.GetDirectoryName(path)!);
        var aside = path + ".new";
        var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows())
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        using (var file = new FileStream(aside, options))
        {
            file.Write(content);
            // Renamed before it lies on the disk, the new file could be empty after a loss of power.
            file.Flush(flushToDisk: true);
        }
        File.Move(aside, path, overwrite: true);
    }

    private string PathOf(string name)
    {
        var path = Path.GetFullPath(name, folder);
        return path.StartsWith(folder + Path.DirectorySeparatorChar, StringComparison.Ordinal)
            ? path
            : throw new ArgumentException($"'{name}' lies outside of the private folder {folder}.");
    }

    private static void CreateFolder(string path)
    {
        if (OperatingSystem.IsWindows())
            Directory.CreateDirectory(path);
        else
            Directory.CreateDirectory(path, UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute);
    }
}
