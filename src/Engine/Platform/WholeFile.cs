namespace Engine.Platform;

/// <summary>Replaces files whole: a kill at any moment leaves the old one or the new one. Only their owner can read them. The server is built with it, too.</summary>
internal static class WholeFile
{
    /// <exception cref="IOException">It could not be written. The old one is still there.</exception>
    public static void Write(string path, ReadOnlySpan<byte> content)
    {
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
        // The new name has to lie there, too. On Windows, where a virus scanner may hold the file by now, it comes with the next one that is flushed.
        if (OperatingSystem.IsWindows())
            return;
        using var renamed = File.OpenHandle(path, access: FileAccess.Write);
        RandomAccess.FlushToDisk(renamed);
    }

    public static void CreateFolder(string path)
    {
        if (OperatingSystem.IsWindows())
            Directory.CreateDirectory(path);
        else
            Directory.CreateDirectory(path, UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute);
    }
}
