namespace Content.Sound;

/// <summary>
/// One voice of an effect, a row of effects.csv. Rows without a clip go on with the one above; an effect is all its layers at
/// once.
/// </summary>
internal sealed class Layer
{
    public string clip = "";

    /// <summary>So many takes of it, each a little different. They are played by turns.</summary>
    public int takes = 1;

    /// <summary>Goes on without a seam until it is stopped.</summary>
    public bool loops;

    /// <summary>Seconds after the beginning of the clip.</summary>
    public float at;

    /// <summary>sine, triangle, square, saw, noise, grain; or an instrument or a drum of the songs.</summary>
    public string sound = "";

    /// <summary>Tones such as C5, or frequencies, one after another; the lowest grain for noise.</summary>
    public string notes = "440";

    /// <summary>Seconds from one tone to the next.</summary>
    public float every = .08f;

    /// <summary>Half tones by which each tone slides on its way.</summary>
    public float slide;
    public float length = .2f;
    public float attack = .003f;

    /// <summary>How it fades: 1 evenly, higher numbers faster at first, 0 not at all.</summary>
    public float fall = 2;

    /// <summary>Decibels.</summary>
    public float gain;

    /// <summary>Nothing above this frequency; "300>2000" opens on the way.</summary>
    public string below = "";

    /// <summary>Nothing below.</summary>
    public string above = "";

    /// <summary>Trembles by so many half tones up and down, and so often in a second.</summary>
    public float wobble, rate = 6;

    /// <summary>How much of it the room answers, from 0.</summary>
    public float room;

    public static (float from, float to) Range(string text, float otherwise)
    {
        if (text == "")
            return (otherwise, otherwise);
        var ends = text.Split('>');
        return (float.Parse(ends[0]), float.Parse(ends[^1]));
    }

    /// <summary>In hertz.</summary>
    public static float FrequencyOf(string note) => float.TryParse(note, out var hertz) ? hertz : 440 * MathF.Pow(2, (KeyOf(note) - 69) / 12f);

    public static int KeyOf(string note) => note.Length > 1 && char.IsDigit(note[^1]) && Chord.TryReadTone(note[..^1], out var tone)
        ? (note[^1] - '0' + 1) * 12 + tone
        : throw new FormatException($"'{note}' is neither a tone such as C5 nor a frequency.");
}
