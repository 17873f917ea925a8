namespace Content.Sound;

using Content.Text;
using Engine.Sound;

/// <summary>Turns the rows of effects.csv into clips.</summary>
internal sealed class Effects : DerivedContent
{
    public const string FILE = "sounds_common/effects.csv";
    private const float LOUDNESS = -19;

    /// <summary>Lower than that of songs: in a fight a dozen of them meet.</summary>
    private const float CEILING = .6f;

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
        var takes = clips.SelectMany(static clip => NamesOf(clip.layers[0]).Select((name, take) => (clip.place, name, clip.layers, take)));
        foreach (var (place, name, bytes) in takes.AsParallel().AsOrdered().Select(one => (one.place, one.name, Make(maker, one.layers, one.take, one.place))))
            build.Add<SoundClip>("sounds_common", name, bytes, place);
    }

    /// <summary>One for each take.</summary>
    public static IEnumerable<string> NamesOf(Layer first) => Enumerable.Range(1, first.takes).Select(take => take == 1 ? first.clip : $"{first.clip}-{(char)('a' + take - 1)}");

    private static byte[] Make(EffectMaker maker, List<Layer> layers, int take, Place place)
    {
        try
        {
            var recording = maker.Make(layers, take).Level(LOUDNESS, WINDOW, CEILING);
            return SoundClip.Write(VorbisFile.Write(recording, layers[0].loops), recording.seconds, layers[0].loops);
        }
        catch (FormatException error)
        {
            throw new ContentException(place, "Effect", $"'{layers[0].clip}': {error.Message}");
        }
    }
}
