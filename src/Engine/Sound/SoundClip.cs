namespace Engine.Sound;

using System.Buffers.Binary;

/// <summary>A recording. Its length is known without decoding it, so that everything runs alike where nobody can hear it.</summary>
/// <param name="file">OGG Vorbis.</param>
/// <param name="loops">Goes on from its start without a seam until it is stopped.</param>
public sealed class SoundClip(byte[] file, float seconds, bool loops) : Asset, IBundled<SoundClip>, ILoadsAnywhere
{
    private const int HEADER = 5;

    /// <summary>Seconds. To decode more than that at once would be seen: a second of sound takes about as long as a frame.</summary>
    public const float LONGEST_DECODED = .7f;

    /// <summary>
    /// Seconds of silence at the end of the file of one that is read as it plays, but no loop: the reader lets go as soon as it has
    /// read the end, which is then still to be heard.
    /// </summary>
    public const float RUN_OUT = .2f;

    public byte[] file { get; } = file;
    public float seconds { get; } = seconds;
    public bool loops { get; } = loops;

    /// <summary>It is read as it plays; others are decoded at once and kept.</summary>
    public bool isStreamed => loops || seconds > LONGEST_DECODED;

    public static SoundClip Load(AssetData data) =>
        new(data.bytes[HEADER..], BinaryPrimitives.ReadSingleLittleEndian(data.bytes), data.bytes[HEADER - 1] != 0);

    /// <summary>What <see cref="Load"/> reads.</summary>
    public static byte[] Write(byte[] file, float seconds, bool loops)
    {
        var bytes = new byte[HEADER + file.Length];
        BinaryPrimitives.WriteSingleLittleEndian(bytes, seconds);
        bytes[HEADER - 1] = loops ? (byte)1 : (byte)0;
        file.CopyTo(bytes, HEADER);
        return bytes;
    }
}
