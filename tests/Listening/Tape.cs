namespace Listening;

using Content.Sound;
using Engine.Sound;
using Raylib_cs;

/// <summary>Records what the game plays, mixed as the speakers mix it; music and effects apart.</summary>
internal sealed class Tape : ISoundOutput
{
    /// <summary>What a clip in the middle keeps of its strength in each ear.</summary>
    public static readonly float MIDDLE = Ear(.5f) * Desktop.Sound.SpeakerOutput.LOUDER;
    private const float PILE = .3f, MINUTE = 60;
    private const int OFTEN = 25;

    private readonly Voice?[] m_voices = new Voice?[Sounds.VOICES];
    private readonly List<(float time, string clip)> m_starts = [];
    private readonly Track m_music = new(), m_effects = new();
    private int m_start;
    private float now => (Time.frame - m_start) / 60f;

    /// <summary>From now on. What already plays is heard, too.</summary>
    public void Listen()
    {
        m_start = Time.frame;
        Sounds.output = this;
    }

    public void Start(int voice, SoundClip clip, in SoundMix mix, float from)
    {
        m_voices[voice] = new(Clips.Decode(clip), clip.loops, Clips.IsMusic(clip.name) ? m_music : m_effects) { position = from * Recording.RATE, done = Recording.Samples(now), mix = mix };
        if (!clip.loops)
            m_starts.Add((now, clip.name));
    }

    public void Change(int voice, in SoundMix mix)
    {
        if (m_voices[voice] is not { } known)
            return;
        known.Play(Recording.Samples(now));
        known.mix = mix;
    }

    public void SetPaused(int voice, bool isPaused)
    {
        m_voices[voice]?.Play(Recording.Samples(now));
        if (m_voices[voice] is { } known)
            known.isPaused = isPaused;
    }

    public void Stop(int voice)
    {
        m_voices[voice]?.Play(Recording.Samples(now));
        m_voices[voice] = null;
    }

    public void Print()
    {
        foreach (var voice in m_voices)
            voice?.Play(Recording.Samples(now));
        var (music, effects, all) = (m_music.Take(now), m_effects.Take(now), Track.Mix(m_music, m_effects).Take(now));
        var peak = Enumerable.Range(0, all.left.Length).MaxBy(i => MathF.Max(MathF.Abs(all.left[i]), MathF.Abs(all.right[i])));
        Console.WriteLine($"{now:0} s: music {Loudness.Measure(music, 0):0.0}, effects {Loudness.Measure(effects, 0):0.0}, together {Loudness.Measure(all, 0):0.0} LUFS; " +
            $"highest peak {20 * MathF.Log10(MathF.Max(MathF.Abs(all.left[peak]), MathF.Abs(all.right[peak]))):0.0} dBFS after {peak / Recording.RATE} s ({string.Join(", ", Around((float)peak / Recording.RATE))})");

        var often = m_starts.GroupBy(static start => start.clip).Select(clip => (clip: clip.Key, count: Most(clip, MINUTE))).Where(static one => one.count > OFTEN / 2).OrderByDescending(static one => one.count);
        Console.WriteLine($"Most often within a minute: {string.Join(", ", often.Select(static one => $"{one.clip} {one.count} (one of {Clips.VariantsOf(one.clip)})"))}");
        var piles = m_starts.Select(start => (start.time, clips: m_starts.Where(other => other.time >= start.time && other.time < start.time + PILE).Select(static other => other.clip).ToList()));
        foreach (var (time, clips) in piles.OrderByDescending(static pile => pile.clips.Count).DistinctBy(static pile => (int)pile.time / 10).Take(5))
            Console.WriteLine($"{clips.Count} within {PILE} s after {time:0.0} s: {string.Join(", ", clips)}");
    }

    /// <summary>As a recording and as a picture.</summary>
    public void Keep(string name)
    {
        var all = Track.Mix(m_music, m_effects).Take(now);
        Spectrum.Draw([all], name + ".png");
        var samples = new short[all.left.Length * 2];
        for (var i = 0; i < samples.Length; i++)
            samples[i] = (short)(Math.Clamp((i % 2 == 0 ? all.left : all.right)[i / 2], -1, 1) * short.MaxValue);
        unsafe
        {
            fixed (short* data = samples)
                Raylib.ExportWave(new() { SampleCount = (uint)all.left.Length, SampleRate = Recording.RATE, SampleSize = 16, Channels = 2, Data = data }, name + ".wav");
        }
    }

    private IEnumerable<string> Around(float time) => m_starts.Where(start => start.time <= time && start.time > time - PILE).Select(static start => start.clip);

    private static int Most(IEnumerable<(float time, string clip)> starts, float within)
    {
        var times = starts.Select(static start => start.time).ToList();
        return times.Max(from => times.Count(time => time >= from && time < from + within));
    }

    /// <summary>The sound library's own rule for places between left and right.</summary>
    private static float Ear(float share) => .5f * share * (3 - share * share);

    private sealed class Voice(Recording sound, bool loops, Track track)
    {
        public double position;
        public int done;
        public bool isPaused;
        public SoundMix mix;

        public void Play(int until)
        {
            var share = .5f - mix.pan / 2;
            var (left, right) = (mix.volume * Desktop.Sound.SpeakerOutput.LOUDER * Ear(share), mix.volume * Desktop.Sound.SpeakerOutput.LOUDER * Ear(1 - share));
            for (; done < until && !isPaused; done++, position += mix.pitch)
            {
                if (position >= sound.left.Length - 1)
                {
                    if (!loops)
                        break;
                    position -= sound.left.Length - 1;
                }
                var (at, rest) = ((int)position, (float)(position - (int)position));
                track.Add(done, (sound.left[at] * (1 - rest) + sound.left[at + 1] * rest) * left, (sound.right[at] * (1 - rest) + sound.right[at + 1] * rest) * right);
            }
            done = until;
        }
    }

    private sealed class Track
    {
        private float[] m_left = [], m_right = [];

        public void Add(int at, float left, float right)
        {
            if (at >= m_left.Length)
                Grow((at + Recording.RATE) * 2);
            m_left[at] += left;
            m_right[at] += right;
        }

        private void Grow(int length)
        {
            Array.Resize(ref m_left, length);
            Array.Resize(ref m_right, length);
        }

        public static Track Mix(Track one, Track other)
        {
            var length = Math.Max(one.m_left.Length, other.m_left.Length);
            one.Grow(length);
            other.Grow(length);
            return new() { m_left = [.. one.m_left.Zip(other.m_left, static (a, b) => a + b)], m_right = [.. one.m_right.Zip(other.m_right, static (a, b) => a + b)] };
        }

        public Recording Take(float seconds)
        {
            if (m_left.Length < Recording.Samples(seconds))
                Grow(Recording.Samples(seconds));
            return new(m_left[..Recording.Samples(seconds)], m_right[..Recording.Samples(seconds)]);
        }
    }
}
