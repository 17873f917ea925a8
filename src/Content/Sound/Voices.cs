namespace Content.Sound;

using Engine.Sound;

/// <summary>One clip for each build of creature and each of its calls; species differ by their pitch.</summary>
internal sealed class Voices : DerivedContent
{
    public const string VOICES = "sounds_common/voices.csv", CALLS = "sounds_common/calls.csv";
    private const float LOUDNESS = -19, WINDOW = .25f;

    public static string ClipOf(string build, string call) => $"voice-{build}-{call}";

    public override void Build(ContentBuild build)
    {
        var calls = build.Rows<Call>(CALLS);
        var clips = build.Rows<Voice>(VOICES).SelectMany(voice => calls.Select(call => (voice, call)));
        foreach (var (name, bytes) in clips.AsParallel().AsOrdered().Select(clip => (ClipOf(clip.voice.build, clip.call.name), Make(clip.voice, clip.call))))
            build.Add<SoundClip>("sounds_common", name, bytes, new(VOICES));
    }

    private static byte[] Make(Voice voice, Call call)
    {
        var recording = VoiceMaker.Make(voice, call).Level(LOUDNESS, WINDOW);
        return SoundClip.Write(VorbisFile.Write(recording, loops: false), recording.seconds, loops: false);
    }
}
