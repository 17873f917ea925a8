namespace Content.Sound;

/// <summary>How creatures of one build sound: a row of voices.csv.</summary>
internal sealed class Voice
{
    public string build = "";

    /// <summary>Hertz.</summary>
    public float pitch = 300;

    /// <summary>What the mouth does on the way: a e i o u, or m for closed.</summary>
    public string vowels = "a";

    /// <summary>Seconds.</summary>
    public float length = .4f;

    /// <summary>0 hums like a flute, 1 is as bright as a reed.</summary>
    public float reed = .6f;

    /// <summary>How much of it is air.</summary>
    public float breath = .05f;

    /// <summary>How much it purrs or chirrs, and how often in a second.</summary>
    public float purr, purrs = 26;

    /// <summary>Trembles by so many half tones.</summary>
    public float wobble = .2f;
}

/// <summary>What a creature says with its voice: a row of calls.csv.</summary>
internal sealed class Call
{
    public string name = "";

    /// <summary>Half tones from the voice's own pitch, spread over the length; | begins another syllable.</summary>
    public string bends = "0";
    public float length = 1;

    /// <summary>Added to what the voice does anyway.</summary>
    public float purr, breath;
}

/// <summary>
/// Sings calls: a buzzing source, as in a throat, goes through three resonances that a mouth would make. They lie higher than
/// ours, since the heads are small.
/// </summary>
internal static class VoiceMaker
{
    private const float SMALL_HEAD = 1.25f;
    private const float PAUSE = .05f;

    private static readonly Dictionary<char, float[]> s_mouths = new()
    {
        ['a'] = [800, 1250, 2700], ['e'] = [480, 1950, 2700], ['i'] = [300, 2350, 3100], ['o'] = [470, 900, 2500], ['u'] = [330, 760, 2400], ['m'] = [240, 900, 2100],
    };

    public static Recording Make(Voice voice, Call call)
    {
        var syllables = call.bends.Split('|').Select(syllable => syllable.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(float.Parse).ToArray()).ToArray();
        var length = voice.length * call.length / syllables.Length;
        var sound = syllables.SelectMany((bends, i) => (float[])[.. new float[i == 0 ? 0 : Recording.Samples(PAUSE)], .. Sing(voice, call, bends, length)]).ToArray();
        return new(sound, sound);
    }

    private static float[] Sing(Voice voice, Call call, float[] bends, float length)
    {
        var sound = new float[Recording.Samples(length)];
        BandFilter[] resonances = [new(), new(), new()];
        var air = new BandFilter();
        var noise = 1u;
        var phase = 0f;
        for (var i = 0; i < sound.Length; i++)
        {
            var way = (float)i / sound.Length;
            var seconds = (float)i / Recording.RATE;
            var bend = Between(bends, way) + voice.wobble * MathF.Sin(seconds * MathF.Tau * 7.3f);
            phase += voice.pitch * MathF.Pow(2, bend / 12) / Recording.RATE;
            phase -= MathF.Floor(phase);
            noise = noise * 1664525 + 1013904223;
            var hiss = noise / 2147483648f - 1;

            var source = MathF.Sin(phase * MathF.Tau) * (1 - voice.reed) + (phase * 2 - 1) * voice.reed;
            source = source * (1 - voice.breath) + hiss * (voice.breath + call.breath * way);
            var value = source * .12f;
            for (var r = 0; r < resonances.Length; r++)
            {
                var frequency = Between([.. voice.vowels.Select(vowel => s_mouths[vowel][r])], way) * SMALL_HEAD;
                resonances[r].Run(source, frequency, .16f + .06f * r);
                value += resonances[r].band * (r == 0 ? 1 : r == 1 ? .6f : .25f) * .16f;
            }

            var purr = Math.Clamp(voice.purr + call.purr, 0, 1);
            value *= 1 - purr * (.5f + .5f * MathF.Cos(seconds * voice.purrs * MathF.Tau));
            air.Run(value, 7000);
            sound[i] = air.low * MathF.Min(1, seconds / .018f) * MathF.Min(1, (1 - way) * 4);
        }
        return sound;
    }

    private static float Between(float[] values, float way)
    {
        var place = way * (values.Length - 1);
        var at = Math.Min((int)place, values.Length - 1);
        var next = Math.Min(at + 1, values.Length - 1);
        // Eased, so that neither throat nor mouth jerks.
        var share = (place - at) * (place - at) * (3 - 2 * (place - at));
        return values[at] + (values[next] - values[at]) * share;
    }
}
