namespace Content.Sound;

using Engine.Sound;
using OggVorbisEncoder;

/// <summary>
/// Writes OGG Vorbis, always with two channels in one quality: the encoder keeps its tables between files and spoils them when
/// another setting comes along, and a single channel never comes out whole.
/// </summary>
internal static class VorbisFile
{
    private const int BLOCK = 1024;

    /// <summary>From 0 to 1; about 90 kbit/s. With less, coding noise comes near to being heard in half of all frequency bands.</summary>
    private const float QUALITY = .2f;

    /// <param name="loops">The end goes on into the beginning.</param>
    public static byte[] Write(Recording recording, bool loops)
    {
        float[][] channels = [recording.left, recording.right];
        var file = new MemoryStream();
        var pages = new OggStream(1);
        var info = VorbisInfo.InitVariableBitRate(channels.Length, Recording.RATE, QUALITY);
        pages.PacketIn(HeaderPacketBuilder.BuildInfoPacket(info));
        pages.PacketIn(HeaderPacketBuilder.BuildCommentsPacket(new()));
        pages.PacketIn(HeaderPacketBuilder.BuildBooksPacket(info));
        Flush(isLast: true);

        var state = ProcessingState.Create(info);
        // It swallows its first block, so it gets one more: what sounds before the start of a loop is its end.
        Encode(Array.ConvertAll(channels, ear => loops ? ear[^BLOCK..] : new float[BLOCK]));
        Encode(channels);
        if (!loops && recording.seconds > SoundClip.LONGEST_DECODED)
            Encode([new float[Recording.Samples(SoundClip.RUN_OUT)], new float[Recording.Samples(SoundClip.RUN_OUT)]]);
        state.WriteEndOfStream();
        Drain();
        Flush(isLast: true);
        return file.ToArray();

        void Encode(float[][] channels)
        {
            for (var i = 0; i < channels[0].Length; i += BLOCK)
            {
                state.WriteData(channels, Math.Min(BLOCK, channels[0].Length - i), i);
                Drain();
            }
        }

        void Drain()
        {
            while (!pages.Finished && state.PacketOut(out var packet))
            {
                pages.PacketIn(packet);
                Flush(isLast: false);
            }
        }

        void Flush(bool isLast)
        {
            while (pages.PageOut(out var page, isLast))
            {
                file.Write(page.Header);
                file.Write(page.Body);
            }
        }
    }
}
