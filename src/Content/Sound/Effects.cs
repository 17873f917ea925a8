namespace Content.Sound;

using Content.Text;
using Engine.Sound;

/// <summary>Turns the rows of effects.csv into clips.</summary>
internal sealed class Effects : DerivedContent
{
    public const string FILE = "sounds_common/effects.csv";
    private const float LOUDNESS = -19;

    /// <summary>As long as the ear takes to judge a loudness.</summary>
    private const float WINDOW = .2f;

    public override void Build(ContentBuild build)
    {
        var clips = new List<(Place place, List<Layer> layers)>();
        var line = 1; // of the columns
        foreach (var layer in build.Rows<Layer>(FILE))
        {
            line++;
            if (layer.clip != "" || clips.Count == 0)
                clips.Add((new(FILE, line), []));
            clips[^1].layers.Add(layer);
        }
        var maker = new EffectMaker(SongPlayer.ReadFont(build.Bytes(SongKind.INSTRUMENTS)));
        foreach (var (place, name, bytes) in clips.AsParallel().AsOrdered().Select(clip => (clip.place, clip.layers[0].clip, Make(maker, clip.layers, clip.place))))
            build.Add<SoundClip>("sounds_common", name, bytes, place);
    }

    private static byte[] Make(EffectMaker maker, List<Layer> layers, Place place)
    {
        try
        {
            var recording = maker.Make(layers).Level(LOUDNESS, WINDOW);
            return SoundClip.Write(VorbisFile.Write(recording, layers[0].loops), recording.seconds, layers[0].loops);
        }
        catch (FormatException error)
        {
            throw new ContentException(place, "Effect", $"'{layers[0].clip}': {error.Message}");
        }
    }
}
