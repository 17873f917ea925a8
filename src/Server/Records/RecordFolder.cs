namespace Server.Records;

using System.Text.Encodings.Web;
using System.Text.Json;

/// <summary>Records as JSON files. Each is replaced whole, so a kill at any moment leaves the old one or the new one.</summary>
internal sealed class RecordFolder(string folder)
{
    private const long MAX_BYTES = 2 << 20; // more than any record has

    private static readonly JsonSerializerOptions s_options = new()
    {
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping, // otherwise each plus sign of an image takes six letters
        RespectNullableAnnotations = true,
        RespectRequiredConstructorParameters = true,
        WriteIndented = true,
    };

    /// <summary>Null if there is none, or none that can be read.</summary>
    public T? Find<T>(string name) where T : class
    {
        var file = new FileInfo(Path.Combine(folder, name));
        if (!file.Exists || file.Length > MAX_BYTES)
            return null;
        try
        {
            return JsonSerializer.Deserialize<T>(File.ReadAllBytes(file.FullName), s_options);
        }
        catch (JsonException)
        {
            return null;
        }
    }

    /// <exception cref="IOException">It could not be written. The old one is still there.</exception>
    public void Write<T>(string name, T record) where T : class
    {
        var path = Path.Combine(folder, name);
        CreateFolder(Path.GetDirectoryName(path)!);
        // What cannot be read may still help somebody: it makes room, but it stays.
        if (File.Exists(path) && Find<T>(name) == null)
            File.Move(path, path + ".damaged", overwrite: true);

        var aside = path + ".new";
        var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows())
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        using (var file = new FileStream(aside, options))
        {
            JsonSerializer.Serialize(file, record, s_options);
            // Renamed before it lies on the disk, the new file could be empty after a loss of power.
            file.Flush(flushToDisk: true);
        }
        File.Move(aside, path, overwrite: true);
    }

    /// <summary>For what can be asked again: false if it could not be written.</summary>
    public bool TryWrite<T>(string name, T record) where T : class
    {
        try
        {
            Write(name, record);
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    public void Delete(string name) => File.Delete(Path.Combine(folder, name));

    private static void CreateFolder(string path)
    {
        if (OperatingSystem.IsWindows())
            Directory.CreateDirectory(path);
        else
            Directory.CreateDirectory(path, UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute);
    }
}
