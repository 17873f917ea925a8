namespace Content.Sound;

/// <param name="time">In seconds from the beginning of the song.</param>
/// <param name="command">Of MIDI, with its two values.</param>
internal readonly record struct Gesture(double time, int command, int first, int second);

/// <summary>
/// What no score says and every player does: leans on the first beat, passes lightly over the half ones, is never quite on
/// time, strums a chord from string to string, and lets a long tone swell and tremble. The same at each build.
/// </summary>
internal static class Touch
{
    public const int LET_GO = 0x80, STRIKE = 0x90, CONTROL = 0xB0, BEND = 0xE0;
    private const int EXPRESSION = 11, MIDDLE = 8192, HALF_TONE = 4096;

    /// <summary>Let go a moment early, so that the same key can be struck again.</summary>
    private const double LIFT = .0045;

    /// <summary>Seconds to either side.</summary>
    private const double LATE = .006;

    /// <summary>Seconds from one string to the next.</summary>
    private const double STRUM = .013;

    /// <summary>How long a tone has to be for its player to shape it, and when it begins to tremble.</summary>
    private const double LONG = .45, STEADY = .28;
    private const double TREMBLES = 5.1, STEP = .012;

    /// <summary>In half tones.</summary>
    private const double TREMBLE = .11;

    private static readonly HashSet<string> s_breathing = ["harmonica", "trombone", "tuba", "bassoon", "clarinet", "flute", "recorder", "ocarina"];
    private static readonly HashSet<string> s_strummed = ["guitar", "harp"];

    public static IEnumerable<Gesture> Play(Song song, int part)
    {
        var (name, beat) = (song.parts[part].name, 60 / song.beatsPerMinute);
        var chords = song.notes.Where(note => note.part == part).GroupBy(static note => note.start);
        foreach (var (number, chord) in chords.Index())
        {
            var luck = (number * .618034 + part * .37) % 1 * 2 - 1;
            var upwards = chord.First().velocity >= 80;
            foreach (var (place, note) in (upwards ? chord.OrderBy(static note => note.key) : chord.OrderByDescending(static note => note.key)).Index())
            {
                var start = Math.Max(0, note.start * beat + luck * LATE + (s_strummed.Contains(name) ? place * STRUM : 0));
                var end = Math.Max(start + .03, (note.start + note.length) * beat - LIFT);
                yield return new(start, STRIKE, note.key, Math.Clamp(note.velocity + Weight(song, note.start) + (int)(luck * 3), 1, 127));
                yield return new(end, LET_GO, note.key, 0);
                if (s_breathing.Contains(name))
                    foreach (var gesture in Breathe(start, end))
                        yield return gesture;
            }
        }
    }

    private static int Weight(Song song, double beat)
    {
        var inBar = beat % song.beatsPerBar;
        return inBar < .01 ? 7 : inBar % 1 < .01 ? 0 : -7;
    }

    private static IEnumerable<Gesture> Breathe(double start, double end)
    {
        var length = end - start;
        if (length < LONG)
        {
            yield return new(start, CONTROL, EXPRESSION, 116);
            yield break;
        }
        for (var time = 0.0; time < length; time += STEP)
        {
            var way = time / length;
            yield return new(start + time, CONTROL, EXPRESSION, (int)(way < .4 ? 112 + 12 * way / .4 : 124 - 24 * (way - .4) / .6));
            if (time < STEADY)
                continue;
            var depth = TREMBLE * Math.Min(1, (time - STEADY) / .4);
            yield return Bend(start + time, depth * Math.Sin((time - STEADY) * TREMBLES * Math.Tau));
        }
        yield return Bend(end, 0);
    }

    private static Gesture Bend(double time, double halfTones)
    {
        var value = MIDDLE + (int)(halfTones * HALF_TONE);
        return new(time, BEND, value & 127, value >> 7);
    }
}
