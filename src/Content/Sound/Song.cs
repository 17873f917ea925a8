namespace Content.Sound;

using Content.Text;

/// <summary>A tone of a song; times are in beats.</summary>
internal readonly record struct Note(int part, double start, double length, int key, int velocity);

/// <param name="program">Number of the instrument in the sound font; -1 for drums.</param>
/// <param name="volume">In decibels: 0 leads, -12 stays in the background.</param>
/// <param name="pan">From -1, left, to 1, right.</param>
/// <param name="room">How much of it the room answers, from 0.</param>
internal sealed record Part(string name, int program, float volume, float pan, float room);

/// <summary>
/// A piece of music. It is written as a form, chords and parts; each part has a line for each section:
/// bars between |, and a bar is shared out evenly among its words.
/// <code>
/// C5 Eb4   a tone          -   the last one goes on        .   silence
/// 1 3 5 8  a step of the chord, with ' an octave higher and _ an octave lower
/// x        the whole chord, or a stroke of a drum
/// 1+5      together        !   after a word: louder        ~   softer
/// </code>
/// A line shorter than its section starts again.
/// </summary>
internal sealed class Song
{
    private static readonly Dictionary<string, int> s_instruments = new()
    {
        ["celesta"] = 8, ["glockenspiel"] = 9, ["music-box"] = 10, ["vibraphone"] = 11, ["marimba"] = 12, ["harmonica"] = 22, ["guitar"] = 24, ["bass"] = 32, ["pizzicato"] = 45,
        ["harp"] = 46, ["timpani"] = 47, ["strings"] = 48, ["choir"] = 53, ["trombone"] = 57, ["tuba"] = 58, ["bassoon"] = 70, ["clarinet"] = 71, ["flute"] = 73, ["recorder"] = 74,
        ["ocarina"] = 79, ["kalimba"] = 108, ["taiko"] = 116,
    };

    private static readonly Dictionary<string, int> s_drums = new()
    {
        ["kick"] = 36, ["stick"] = 37, ["snare"] = 38, ["clap"] = 39, ["brush"] = 40, ["low-tom"] = 41, ["hat"] = 42, ["pedal"] = 44, ["mid-tom"] = 45, ["open-hat"] = 46, ["high-tom"] = 48,
        ["crash"] = 49, ["ride"] = 51, ["tambourine"] = 54, ["splash"] = 55, ["cowbell"] = 56, ["high-bongo"] = 60, ["low-bongo"] = 61, ["conga"] = 63, ["low-conga"] = 64, ["cabasa"] = 69,
        ["maracas"] = 70, ["claves"] = 75, ["high-block"] = 76, ["low-block"] = 77, ["short-triangle"] = 80, ["triangle"] = 81, ["sleigh-bell"] = 83,
    };

    private readonly List<Section> m_sections = [];
    private readonly double m_swing;

    public readonly List<Part> parts = [];
    public readonly List<Note> notes = [];
    public readonly double beatsPerMinute;
    public readonly int beatsPerBar;
    public readonly bool loops;

    /// <summary>Size of the room, from 0 to 1.</summary>
    public readonly float room;

    public double beats { get; }
    public double seconds => beats * 60 / beatsPerMinute;

    private sealed record Section(string name, double start, IReadOnlyList<IReadOnlyList<Chord>> bars);

    public static bool IsInstrument(string name) => s_instruments.ContainsKey(name);
    public static int ProgramOf(string name) => s_instruments[name];
    public static int DrumOf(string name) => s_drums.GetValueOrDefault(name, -1);

    public Song(FieldsNode file)
    {
        beatsPerMinute = Number(file, "song", 0);
        beatsPerBar = (int)Number(file, "beats", 4);
        room = (float)Number(file, "room", .4);
        m_swing = Number(file, "swing", 0);
        loops = Text(file, "loops", "yes") == "yes";

        var chords = Fields(file, "chords");
        foreach (var name in Text(file, "form", "A").Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            var line = chords.Find(name) as TextNode ?? throw new ContentException(chords.place, "Section", $"The form has a section '{name}' without chords. Add its line here.");
            var bars = Bars(line.text).Select(bar => (IReadOnlyList<Chord>)[.. bar.Select(word => Chord.Read(word, line.place))]).ToList();
            m_sections.Add(new(name, beats, bars));
            beats += bars.Count * beatsPerBar;
        }
        foreach (var (key, value) in Fields(file, "parts").fields)
            ReadPart(key, value as FieldsNode ?? throw new ContentException(value.place, "Part", "A part has fields: a line for each section in which it plays."));
    }

    private void ReadPart(TextNode key, FieldsNode part)
    {
        var name = key.text.Split('#')[0];
        var drum = DrumOf(name);
        if (drum < 0 && !IsInstrument(name))
            throw new ContentException(key.place, "Instrument", $"There is no instrument '{name}'. There are {string.Join(", ", s_instruments.Keys)}; drums: {string.Join(", ", s_drums.Keys)}.");
        parts.Add(new(name, drum < 0 ? ProgramOf(name) : -1, (float)Number(part, "volume", 0), (float)Number(part, "pan", 0), (float)Number(part, "room", .5)));
        var octave = (int)Number(part, "octave", 4);

        foreach (var section in m_sections)
        {
            if ((part.Find(section.name) ?? part.Find("all")) is not TextNode line)
                continue;
            var bars = Bars(line.text);
            for (var bar = 0; bar < section.bars.Count; bar++)
                ReadBar(bars[bar % bars.Count], section.start + bar * beatsPerBar, section.bars[bar], octave, drum, line.place);
        }
        foreach (var (field, _) in part.fields)
            if (field.text is not ("volume" or "pan" or "room" or "octave" or "all") && m_sections.All(section => section.name != field.text))
                throw new ContentException(field.place, "Section", $"The form has no section '{field.text}'.");
    }

    private void ReadBar(string[] words, double start, IReadOnlyList<Chord> chords, int octave, int drum, Place place)
    {
        var step = (double)beatsPerBar / words.Length;
        for (var i = 0; i < words.Length; i++)
        {
            var word = words[i];
            if (word == ".")
                continue;
            if (word == "-")
            {
                Hold(start + i * step, step);
                continue;
            }
            var velocity = word.EndsWith('!') ? 112 : word.EndsWith('~') ? 62 : 88;
            var chord = chords[i * chords.Count / words.Length];
            foreach (var tone in word.TrimEnd('!', '~').Split('+'))
                foreach (var key in drum >= 0 ? [drum] : Keys(tone, chord, octave, place))
                    notes.Add(new(parts.Count - 1, Swing(start + i * step), step, key, velocity));
        }
    }

    /// <summary>The tones that end here go on, also from the bar before.</summary>
    private void Hold(double until, double more)
    {
        for (var i = notes.Count - 1; i >= 0 && notes[i].part == parts.Count - 1; i--)
            if (Math.Abs(notes[i].start + notes[i].length - Swing(until)) < more * .6)
                notes[i] = notes[i] with { length = until + more - notes[i].start };
            else
                break;
    }

    /// <summary>
    /// Wrong notes: two tones that rub against each other, a half tone apart in any octave, for a beat or longer, although the
    /// chord of that moment lacks one of them. A chord that is held while its bar goes on to another one does so.
    /// </summary>
    public IEnumerable<string> FindClashes()
    {
        const double BEAT = .95; // swing takes a little of some
        var tones = notes.Where(note => parts[note.part].program >= 0).OrderBy(static note => note.start).ToList();
        for (var i = 0; i < tones.Count; i++)
        {
            var (first, end) = (tones[i], tones[i].start + tones[i].length);
            for (var j = i + 1; j < tones.Count && tones[j].start <= end - BEAT; j++)
            {
                var other = tones[j];
                if (other.length < BEAT || Math.Abs(first.key - other.key) % 12 is not (1 or 11))
                    continue;
                var section = m_sections.Last(section => section.start <= other.start);
                var bar = (int)((other.start - section.start) / beatsPerBar);
                var chords = section.bars[bar];
                var chord = chords[(int)((other.start - section.start - bar * beatsPerBar) * chords.Count / beatsPerBar)];
                if (!chord.Has(first.key) || !chord.Has(other.key))
                    yield return $"bar {bar + 1} of {section.name}, {parts[first.part].name} against {parts[other.part].name}";
            }
        }
    }

    private static IEnumerable<int> Keys(string word, Chord chord, int octave, Place place)
    {
        if (word == "x")
            return chord.Close((octave + 1) * 12);
        var steps = word.TrimEnd('\'', '_');
        var shift = (word.Count(letter => letter == '\'') - word.Count(letter => letter == '_')) * 12;
        if (int.TryParse(steps, out var step) && step > 0)
            // The lowest tone follows the bass that the chord names.
            return [(step == 1 && chord.bass != chord.root ? (octave + 1) * 12 + chord.bass : chord.KeyOf(step, octave)) + shift];
        if (word.Length > 1 && char.IsDigit(word[^1]) && Chord.TryReadTone(word[..^1], out var tone))
            return [(word[^1] - '0' + 1) * 12 + tone];
        throw new ContentException(place, "Note", $"'{word}' is neither a tone such as C5 nor a step of the chord, x, - or a dot.");
    }

    /// <summary>The second half of a beat comes a little late.</summary>
    private double Swing(double beat)
    {
        var part = beat - Math.Floor(beat);
        return part < .5 ? Math.Floor(beat) + part * (1 + m_swing / 1.5) : beat + (1 - part) * m_swing / 1.5;
    }

    private static List<string[]> Bars(string line) =>
        [.. line.Split('|').Select(bar => bar.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries)).Where(bar => bar.Length > 0)];

    private static FieldsNode Fields(FieldsNode node, string name) =>
        node.Find(name) as FieldsNode ?? throw new ContentException(node.place, "MissingField", $"A song needs '{name}:' with fields of its own.");

    private static string Text(FieldsNode node, string name, string otherwise) => (node.Find(name) as TextNode)?.text ?? otherwise;

    private static double Number(FieldsNode node, string name, double otherwise) => node.Find(name) switch
    {
        null => otherwise,
        TextNode text when double.TryParse(text.text, out var number) => number,
        var other => throw new ContentException(other.place, "Number", $"'{name}' has to be a number."),
    };
}
