namespace Server.Records;

using System.Text.Encodings.Web;
using System.Text.Json;
using Engine.Platform;

/// <summary>Records as JSON files.</summary>
/// <param name="earlier">Where they lay before. What is only there is taken over when it is first needed.</param>
/// <param name="patience">For a folder on a network that may be gone: whatever takes longer ends in a <see cref="TimeoutException"/>.</param>
internal sealed class RecordFolder(string folder, CallerLimits limits, RecordFolder? earlier = null, Patience? patience = null)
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
    public T? Find<T>(string name) where T : class, IRecord
    {
        if (Reach(() => Read<T>(Path.Combine(folder, name))) is { } record)
            return record;
        if (earlier?.Find<T>(name) is not { } old)
            return null;
        TryWrite(name, old);
        return old;
    }

    private static T? Read<T>(string path) where T : class, IRecord
    {
        var file = new FileInfo(path);
        if (!file.Exists || file.Length > MAX_BYTES)
            return null;
        try
        {
            return JsonSerializer.Deserialize<T>(File.ReadAllBytes(file.FullName), s_options) is { } record && record.IsSound() ? record : null;
        }
        catch (JsonException)
        {
            return null;
        }
    }

    /// <exception cref="IOException">It could not be written. The old one is still there.</exception>
    public void Write<T>(string name, T record) where T : class, IRecord => Reach(() =>
    {
        var path = Path.Combine(folder, name);
        limits.CheckFile(folder, isNew: !File.Exists(path));
        // What cannot be read may still help somebody: it makes room, but it stays.
        if (File.Exists(path) && Read<T>(path) == null)
            File.Move(path, path + ".damaged", overwrite: true);
        WholeFile.Write(path, JsonSerializer.SerializeToUtf8Bytes(record, s_options));
        return true;
    });

    /// <summary>For what does no harm when it is forgotten.</summary>
    public void TryWrite<T>(string name, T record) where T : class, IRecord
    {
        try
        {
            Write(name, record);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or TimeoutException)
        {
        }
    }

    public void Delete(string name) => Reach(() =>
    {
        File.Delete(Path.Combine(folder, name));
        return true;
    });

    private T Reach<T>(Func<T> work) => patience == null ? work() : patience.Wait(work);
}
