namespace Engine.Platform;

using System.Security.Cryptography;
using System.Text;

/// <summary>Keeps secret keys for the game. A key is a text of 16 ASCII characters.</summary>
public interface IKeyStore
{
    /// <summary>The same text each time, also after a restart, until the key is removed. Made on first use.</summary>
    string GetKey(string alias);

    /// <summary>The next key is a new one.</summary>
    void RemoveKey(string alias);

    /// <summary>For a key that opens nothing: if a copy of it does, that takes its place.</summary>
    void MendKey(string alias, Func<string, bool> opens) { }

    /// <summary>For a key that has opened what it protects: a copy of it that differs is put right.</summary>
    void ConfirmKey(string alias, string key) { }
}

public sealed class MemoryKeyStore : IKeyStore
{
    private readonly Dictionary<string, string> m_keys = [];

    public string GetKey(string alias) => m_keys.TryGetValue(alias, out var key) ? key : m_keys[alias] = FileKeyStore.CreateKey();
    public void RemoveKey(string alias) => m_keys.Remove(alias);
}

/// <summary>A file and its copy for each key, in a folder apart from what the keys protect, so that copying a save does not copy its key.</summary>
public sealed class FileKeyStore(string folder) : IKeyStore
{
    private const string COPY = ".copy";
    private const int LENGTH = 16;
    private const string LETTERS = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-_";

    private readonly FolderFiles m_files = new(folder);
    private readonly Lock m_lock = new(); // a game that ends asks while its last save still does

    public string GetKey(string alias)
    {
        lock (m_lock)
            return FindOrMake(FileOf(alias));
    }

    public void MendKey(string alias, Func<string, bool> opens)
    {
        var name = FileOf(alias);
        lock (m_lock)
            if (Find(name + COPY) is { } key && opens(key))
                m_files.Copy(name + COPY, name);
    }

    public void ConfirmKey(string alias, string key)
    {
        var name = FileOf(alias);
        lock (m_lock)
            if (Find(name) == key && Find(name + COPY) != key)
                m_files.Copy(name, name + COPY);
    }

    private string FindOrMake(string name)
    {
        var found = Find(name);
        var key = found ?? Find(name + COPY);
        if (key == null)
        {
            KeepDamaged(name);
            m_files.Write(name, Encoding.ASCII.GetBytes(found = key = CreateKey()));
        }
        try
        {
            if (found == null)
                m_files.Copy(name + COPY, name);
            if (Find(name + COPY) == null)
                m_files.Copy(name, name + COPY);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // One of the two is as good, as on a full disk.
        }
        return key;
    }

    private string? Find(string name)
    {
        var stored = m_files.Exists(name) ? Encoding.ASCII.GetString(m_files.Read(name)) : "";
        return stored.Length == LENGTH && stored.All(LETTERS.Contains) ? stored : null;
    }

    /// <summary>Somebody may still be able to mend it, and with it the save that it opens.</summary>
    private void KeepDamaged(string name)
    {
        if (!m_files.Exists(name))
            return;
        m_files.Copy(name, name + ".damaged");
        Log.Error($"The key file {Path.Combine(m_files.folder, name)} is damaged. It is kept as {name}.damaged.");
    }

    /// <summary>The old one is set aside: without it, nobody could ever open what it protects.</summary>
    public void RemoveKey(string alias)
    {
        m_files.SetAside(FileOf(alias) + COPY);
        m_files.SetAside(FileOf(alias));
    }

    internal static string CreateKey() => RandomNumberGenerator.GetString(LETTERS, LENGTH);

    private static string FileOf(string alias) => alias.Length > 0 && alias.All(letter => char.IsAsciiLetterOrDigit(letter) || letter is '-' or '_')
        ? alias + ".key"
        : throw new ArgumentException($"'{alias}' cannot name a key: use letters, digits, - and _.");
}
