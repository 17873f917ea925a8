namespace Content.Sound;

using Content.Text;
using Engine.Sound;

/// <summary>"song: beats a minute", followed by the piece: it becomes a clip.</summary>
[Kind("song")]
internal sealed class SongKind : ContentKind
{
    public const string INSTRUMENTS = "sounds_common/instruments.sf2";
    private const float LOUDNESS = -20;

    /// <summary>Of the loudest seconds of a jingle: what rings on after it must not count.</summary>
    private const float JINGLE = -18, SECONDS = 3;

    public override void Compile(ContentFile file, ContentBuild build)
    {
        var song = new Song((FieldsNode)build.Yaml(file.path));
        foreach (var clash in song.FindClashes().Distinct())
            build.Error(new(file.path), "WrongNote", $"Two tones rub against each other: {clash}. Change one of them, or the chord.");
        var recording = SongPlayer.Play(song, SongPlayer.ReadFont(build.Bytes(INSTRUMENTS))).Level(song.loops ? LOUDNESS : JINGLE, song.loops ? 0 : SECONDS);
        build.Add<SoundClip>(file.bundle, file.name, SoundClip.Write(VorbisFile.Write(recording, song.loops), recording.seconds, song.loops), new(file.path));
    }
}

/// <summary>The instruments of the songs go into no bundle.</summary>
[Kind(".sf2")]
internal sealed class InstrumentsKind : ContentKind
{
    public override void Compile(ContentFile file, ContentBuild build) { }
}
