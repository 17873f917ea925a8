namespace Engine.Platform;

using System.Text.Json;

/// <summary>Small texts by key that outlast the game but are no part of the save. Changes reach the storage with <see cref="Store"/>.</summary>
public sealed class Preferences
{
    private const string FILE = "preferences.json";

    private readonly IPrivateFiles m_files;
    private readonly Dictionary<string, string> m_texts;

    public Preferences(IPrivateFiles files)
    {
        m_files = files;
        m_texts = Load(files);
    }

    public bool Has(string key) => m_texts.ContainsKey(key);
    public string? Find(string key) => m_texts.GetValueOrDefault(key);
    public void Set(string key, string text) => m_texts[key] = text;
    public void Delete(string key) => m_texts.Remove(key);
    public void DeleteAll() => m_texts.Clear();
    public void Store() => m_files.Write(FILE, JsonSerializer.SerializeToUtf8Bytes(m_texts));

    private static Dictionary<string, string> Load(IPrivateFiles files)
    {
        try
        {
            if (!files.Exists(FILE))
                return [];
            var file = files.Read(FILE);
            try
            {
                return JsonSerializer.Deserialize<Dictionary<string, string>>(file) ?? [];
            }
            catch (JsonException error)
            {
                Log.Warning($"The preferences in {files.folder} are damaged ({error.Message}). They are kept as {FILE}.damaged; the game starts with none.");
                files.Copy(FILE, FILE + ".damaged");
            }
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The preferences in {files.folder} can't be reached ({error.Message}). The game starts with none.");
        }
        return [];
    }
}
