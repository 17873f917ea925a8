namespace Engine.Sound;

/// <summary>A recording. Its length is known without decoding it, so that everything runs alike where nobody can hear it.</summary>
/// <param name="file">OGG Vorbis.</param>
/// <param name="loops">Goes on from its start without a seam until it is stopped.</param>
public sealed class SoundClip(string name, byte[] file, float seconds, bool loops)
{
    public string name { get; } = name;
    public byte[] file { get; } = file;
    public float seconds { get; } = seconds;
    public bool loops { get; } = loops;
}
