namespace Content.Sound;

using Content.Text;

/// <summary>A chord as lead sheets write it: C, Am7, F#dim, Gsus4, C/E.</summary>
internal sealed record Chord(int root, int bass, int[] tones)
{
    private static readonly Dictionary<string, int[]> s_kinds = new()
    {
        [""] = [0, 4, 7], ["m"] = [0, 3, 7], ["7"] = [0, 4, 7, 10], ["m7"] = [0, 3, 7, 10], ["maj7"] = [0, 4, 7, 11], ["6"] = [0, 4, 7, 9], ["m6"] = [0, 3, 7, 9],
        ["sus4"] = [0, 5, 7], ["sus2"] = [0, 2, 7], ["add9"] = [0, 4, 7, 14], ["madd9"] = [0, 3, 7, 14], ["dim"] = [0, 3, 6], ["m7b5"] = [0, 3, 6, 10], ["aug"] = [0, 4, 8],
        ["9"] = [0, 4, 7, 10, 14], ["7sus4"] = [0, 5, 7, 10], ["5"] = [0, 7, 12],
    };

    public static Chord Read(string word, Place place)
    {
        var parts = word.Split('/');
        var length = parts[0].Length > 1 && parts[0][1] is '#' or 'b' ? 2 : 1;
        if (!TryReadTone(parts[0][..length], out var root) || !s_kinds.TryGetValue(parts[0][length..], out var tones))
            throw new ContentException(place, "Chord", $"'{word}' is no chord. Write the tone and one of: {string.Join(" ", s_kinds.Keys)}.");
        var bass = root;
        if (parts.Length > 1 && !TryReadTone(parts[1], out bass))
            throw new ContentException(place, "Chord", $"'{parts[1]}' in '{word}' is no tone.");
        return new(root, bass, tones);
    }

    /// <summary>From 0, C, to 11.</summary>
    public static bool TryReadTone(string word, out int tone)
    {
        tone = word.Length is 1 or 2 ? "C.D.EF.G.A.B".IndexOf(word[0]) : -1;
        if (tone < 0 || word[0] == '.')
            return false;
        if (word.Length == 2)
            tone += word[1] == '#' ? 1 : word[1] == 'b' ? -1 : 100;
        if (tone > 50)
            return false;
        tone = (tone + 12) % 12;
        return true;
    }

    /// <summary>The key of a step counted from the root: 1 is the root, 3 the third, 5 the fifth, 8 the root above.</summary>
    public int KeyOf(int step, int octave)
    {
        var inOctave = (step - 1) % 7 + 1;
        var above = (step - 1) / 7 * 12;
        var tone = inOctave switch
        {
            1 => 0,
            3 => tones[1],
            5 => tones[2],
            7 => tones.Length > 3 && tones[3] < 12 ? tones[3] : 12, // a plain chord has no seventh: its root serves
            2 => 2,
            4 => 5,
            _ => 9,
        };
        return (octave + 1) * 12 + root + tone + above;
    }

    public bool Has(int key) => key % 12 == bass || tones.Any(tone => (root + tone) % 12 == key % 12);

    /// <summary>All tones within the octave that begins at this key, so that hands move little from chord to chord.</summary>
    public IEnumerable<int> Close(int from) => tones.Select(tone => from + ((root + tone - from) % 12 + 12) % 12).Distinct().Order();
}
