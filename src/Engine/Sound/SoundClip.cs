namespace Engine.Sound;

using System.Buffers.Binary;

/// <summary>A recording. Its length is known without decoding it, so that everything runs alike where nobody can hear it.</summary>
/// <param name="file">OGG Vorbis.</param>
/// <param name="loops">Goes on from its start without a seam until it is stopped.</param>
public sealed class SoundClip(byte[] file, float seconds, bool loops) : Asset, IBundled<SoundClip>, ILoadsAnywhere
{
    private const int HEADER = 5;

    public byte[] file { get; } = file;
    public float seconds { get; } = seconds;
    public bool loops { get; } = loops;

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
