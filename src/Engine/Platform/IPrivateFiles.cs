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
}
