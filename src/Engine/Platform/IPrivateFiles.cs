namespace Engine.Platform;

/// <summary>
/// The game's own files, which no other program is meant to touch. A name may contain folders; one that leads out of
/// <see cref="folder"/> is an error. What goes wrong with the storage arrives as an <see cref="IOException"/>.
/// </summary>
public interface IPrivateFiles
{
    /// <summary>Full path of the folder. It exists.</summary>
    string folder { get; }

    /// <summary>Room left on the storage.</summary>
    long freeBytes { get; }

    bool Exists(string name);
    byte[] Read(string name);

    /// <summary>Whenever the game is killed, the file holds either all of its old content or all of the new.</summary>
    void Write(string name, ReadOnlySpan<byte> content);

    /// <summary>Replaces the file <paramref name="to"/> as safely as <see cref="Write"/> does.</summary>
    void Copy(string from, string to);

    /// <summary>Does nothing when there is no such file.</summary>
    void Delete(string name);

    /// <summary>
    /// Makes room for a new file and keeps the old one, which somebody may still be able to mend, in a folder beside it: "damaged" with
    /// the date. Does nothing when there is no such file.
    /// </summary>
    void SetAside(string name)
    {
        if (!Exists(name))
            return;
        Copy(name, NameAside(name));
        Delete(name);
    }

    static string NameAside(string name) => Path.Combine(Path.GetDirectoryName(name) ?? "", $"damaged-{Time.clock:yyyy-MM-dd-HHmmss}", Path.GetFileName(name));
}
