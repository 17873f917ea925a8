namespace Listening;

using Content.Sound;
using Engine.Sound;
using Raylib_cs;

/// <summary>The clips of the game as they are shipped, decoded.</summary>
internal static class Clips
{
    private const string BUNDLE = "sounds_common";
    private const float BASS = 150;
    private static readonly Dictionary<string, Recording> s_decoded = [];

    /// <summary>Each new game closes it.</summary>
    private static Bundle bundle => Bundle.Open(BUNDLE) ?? throw new FileNotFoundException("There are no sounds. Build the project.");

    private static SoundCue[] cues { get; } = bundle.Load<SoundBank>(SoundBank.ASSET)!.cues;

    /// <summary>So many clips take turns with this one.</summary>
    public static int VariantsOf(string clip) => cues.Where(cue => cue.clips.Contains(clip)).Select(static cue => cue.clips.Length).DefaultIfEmpty(1).Max();

    public static bool IsMusic(string clip) => cues.Any(cue => cue.group == SoundGroup.Music && cue.does == SoundVerb.Play && cue.clips.Contains(clip));

    public static (SoundClip clip, Recording sound) Find(string name) =>
        bundle.Load<SoundClip>(name) is { } clip ? (clip, Decode(clip)) : throw new ArgumentException($"There is no clip '{name}'.");

    public static unsafe Recording Decode(SoundClip clip)
    {
        if (s_decoded.TryGetValue(clip.name, out var known))
            return known;
        var wave = Raylib.LoadWaveFromMemory(".ogg", clip.file);
        var samples = Raylib.LoadWaveSamples(wave);
        var (left, right) = (new float[wave.SampleCount], new float[wave.SampleCount]);
        for (var i = 0; i < left.Length; i++)
            (left[i], right[i]) = (samples[i * wave.Channels], samples[i * wave.Channels + (int)wave.Channels - 1]);
        Raylib.UnloadWaveSamples(samples);
        Raylib.UnloadWave(wave);
        return s_decoded[clip.name] = new(left, right);
    }

    /// <summary>A table of all whose name begins with one of the words, with the ranges of each kind.</summary>
    public static void Print(string[] words)
    {
        Console.WriteLine("clip                    seconds   LUFS   peak  step  <150 Hz     KB  (LUFS: of a loop the whole, of others the loudest 0.4 s; as the game plays them)");
        var names = bundle.assetNames.Where(name => name != SoundBank.ASSET && (words.Length == 0 || words.Any(word => name.StartsWith(word, StringComparison.Ordinal)))).Order();
        var measured = new List<(string kind, string name, float loudness, float peak, int bytes)>();
        foreach (var name in names)
        {
            var (clip, sound) = Find(name);
            var volume = cues.Where(cue => cue.clips.Contains(name) && cue.does == SoundVerb.Play).Select(static cue => cue.volume).DefaultIfEmpty(0).Max();
            var gain = 20 * MathF.Log10(MathF.Max(1e-4f, volume * Tape.MIDDLE));
            var (loudness, peak) = (Loudness.Measure(sound, clip.loops ? 0 : .4f) + gain, 20 * MathF.Log10(MathF.Max(1e-5f, PeakOf(sound))) + gain);
            // How far the end lies from the beginning, compared with the largest step within.
            var step = clip.loops ? $"{MathF.Abs(sound.left[0] - sound.left[^1]) / sound.left.Zip(sound.left.Skip(1), static (one, next) => MathF.Abs(one - next)).Max():0.00}" : "";
            Console.WriteLine($"{name,-24}{clip.seconds,7:0.00}{loudness,7:0.0}{peak,7:0.0}{step,6}{Spectrum.ShareBelow(sound, BASS),8:0}%{clip.file.Length / 1024,7}");
            var kind = IsMusic(name) ? "music" : clip.loops ? "air" : name.Split('-')[0] is "jingle" or "voice" ? name.Split('-')[0] + "s" : "effects";
            measured.Add((kind, name, loudness, peak, clip.file.Length));
        }
        foreach (var kind in measured.GroupBy(static one => one.kind))
        {
            var (softest, loudest) = (kind.MinBy(static one => one.loudness), kind.MaxBy(static one => one.loudness));
            Console.WriteLine($"{kind.Key}: {kind.Count()}, {softest.loudness:0.0} ({softest.name}) to {loudest.loudness:0.0} LUFS ({loudest.name}), highest peak {kind.Max(static one => one.peak):0.0} dBFS, {kind.Sum(static one => one.bytes) / 1024} KB");
        }
    }

    private static float PeakOf(Recording sound) => MathF.Max(sound.left.Max(MathF.Abs), sound.right.Max(MathF.Abs));
}
