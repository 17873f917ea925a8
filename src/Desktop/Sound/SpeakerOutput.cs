namespace Desktop.Sound;

using System.Runtime.InteropServices;
using Engine;
using Engine.Sound;
using Raylib_cs;

/// <summary>
/// Plays clips on the sound device. Short ones are decoded once and kept. Loops and long ones are read as they play, which is
/// also what brings loops back to their start without a gap; a thread of its own does it, so that music outlasts the longest frame.
/// </summary>
internal sealed unsafe class SpeakerOutput : ISoundOutput, IDisposable
{
    /// <summary>
    /// A stream is read this many samples ahead, 0.09 s, twice. The device waits while the library reads: a longer piece at a
    /// time would be heard as a crackle. Both together have to fit into <see cref="SoundClip.RUN_OUT"/>.
    /// </summary>
    private const int SAMPLES_AHEAD = 4096;

    /// <summary>The library takes away 3.3 dB from what sounds in the middle; with this, music comes out at about -24 LUFS.</summary>
    public const float LOUDER = 1.6f;

    private static readonly TimeSpan s_readingPause = TimeSpan.FromMilliseconds(15);

    /// <summary>
    /// A device that has taken nothing in so many rounds of the reader, 3 s, has been pulled out or switched off. Rounds, not time: on a
    /// busy machine nobody gets to do anything for a while.
    /// </summary>
    private const int PATIENCE = 200;

    private readonly Dictionary<SoundClip, Raylib_cs.Sound> m_decoded = [];
    private readonly Channel[] m_channels = [.. Enumerable.Range(0, Sounds.VOICES).Select(static _ => new Channel())];

    /// <summary>Silence that always plays: while the device takes it, it lives. The library does not tell.</summary>
    private readonly AudioStream m_pulse = Raylib.LoadAudioStream(44100, 16, 1);
    private volatile int m_roundsWithoutPulse;

    private readonly Thread m_reader;
    private readonly ManualResetEventSlim m_isClosing = new();

    private SpeakerOutput()
    {
        Raylib.PlayAudioStream(m_pulse);
        m_reader = new(Read) { Name = "Music", IsBackground = true, Priority = ThreadPriority.AboveNormal };
        m_reader.Start();
    }

    /// <summary>Nothing will be heard on it any more.</summary>
    public bool isLost => m_roundsWithoutPulse > PATIENCE;

    /// <summary>Null when there is no device.</summary>
    public static SpeakerOutput? TryOpen()
    {
        AlsaMessages.Silence();
        Raylib.SetTraceLogLevel(TraceLogLevel.None); // the library would complain in several lines
        Raylib.InitAudioDevice();
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
        if (!Raylib.IsAudioDeviceReady())
            return null;
        Raylib.SetAudioStreamBufferSizeDefault(SAMPLES_AHEAD);
        return new();
    }

    private void Read()
    {
        var silence = stackalloc short[SAMPLES_AHEAD];
        while (!m_isClosing.Wait(s_readingPause))
        {
            m_roundsWithoutPulse++;
            if (Raylib.IsAudioStreamProcessed(m_pulse))
            {
                Raylib.UpdateAudioStream(m_pulse, silence, SAMPLES_AHEAD);
                m_roundsWithoutPulse = 0;
            }
            foreach (var channel in m_channels)
                lock (channel)
                    if (channel.isStream)
                        Raylib.UpdateMusicStream(channel.stream);
        }
    }

    public void Start(int voice, SoundClip clip, in SoundMix mix, float from)
    {
        var channel = m_channels[voice];
        if (clip.isStreamed)
        {
            channel.file = GCHandle.Alloc(clip.file, GCHandleType.Pinned); // read from while it plays
            lock (channel)
            {
                fixed (byte* type = ".ogg\0"u8)
                    channel.stream = Raylib.LoadMusicStreamFromMemory((sbyte*)type, (byte*)channel.file.AddrOfPinnedObject(), clip.file.Length);
                channel.stream.Looping = clip.loops;
                channel.isStream = true;
                if (from > 0)
                    Raylib.SeekMusicStream(channel.stream, from);
                Change(voice, mix);
                Raylib.PlayMusicStream(channel.stream);
                Raylib.UpdateMusicStream(channel.stream);
            }
            return;
        }
        channel.sound = Raylib.LoadSoundAlias(Decode(clip));
        channel.isSound = true;
        Change(voice, mix);
        Raylib.PlaySound(channel.sound);
    }

    public void Change(int voice, in SoundMix mix)
    {
        var channel = m_channels[voice];
        var pan = .5f - mix.pan / 2; // the library counts from right to left
        if (channel.isStream)
        {
            Raylib.SetMusicVolume(channel.stream, mix.volume * LOUDER);
            Raylib.SetMusicPan(channel.stream, pan);
            Raylib.SetMusicPitch(channel.stream, mix.pitch);
        }
        else if (channel.isSound)
        {
            Raylib.SetSoundVolume(channel.sound, mix.volume * LOUDER);
            Raylib.SetSoundPan(channel.sound, pan);
            Raylib.SetSoundPitch(channel.sound, mix.pitch);
        }
    }

    public void SetPaused(int voice, bool isPaused)
    {
        var channel = m_channels[voice];
        if (channel.isStream && isPaused)
            Raylib.PauseMusicStream(channel.stream);
        else if (channel.isStream)
            Raylib.ResumeMusicStream(channel.stream);
        else if (isPaused)
            Raylib.PauseSound(channel.sound);
        else
            Raylib.ResumeSound(channel.sound);
    }

    public void Stop(int voice)
    {
        var channel = m_channels[voice];
        lock (channel)
        {
            if (channel.isStream)
            {
                Raylib.StopMusicStream(channel.stream);
                Raylib.UnloadMusicStream(channel.stream);
                channel.file.Free();
            }
            if (channel.isSound)
                Raylib.UnloadSoundAlias(channel.sound);
            channel.isStream = channel.isSound = false;
        }
    }

    public void Dispose()
    {
        m_isClosing.Set();
        m_reader.Join();
        for (var voice = 0; voice < m_channels.Length; voice++)
            Stop(voice);
        foreach (var sound in m_decoded.Values)
            Raylib.UnloadSound(sound);
        Raylib.UnloadAudioStream(m_pulse);
        Raylib.CloseAudioDevice();
    }

    private Raylib_cs.Sound Decode(SoundClip clip)
    {
        if (m_decoded.TryGetValue(clip, out var sound))
            return sound;
        var wave = Raylib.LoadWaveFromMemory(".ogg", clip.file);
        sound = Raylib.LoadSoundFromWave(wave);
        Raylib.UnloadWave(wave);
        return m_decoded[clip] = sound;
    }

    private sealed class Channel
    {
        public Music stream;
        public Raylib_cs.Sound sound;
        public GCHandle file;
        public bool isStream, isSound;
    }
}
