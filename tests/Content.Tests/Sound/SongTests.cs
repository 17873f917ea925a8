namespace Content.Tests.Sound;

using Content.Sound;
using Content.Text;

public sealed class SongTests
{
    [Theory]
    [InlineData("C4 - E4 .", "60:0+2 64:2+1 60:4+2 64:6+1")]
    [InlineData("C4 E4 | - G4", "60:0+2 64:2+4 67:6+2")] // held over the bar
    [InlineData("1 3 5 8 | 7 1' 5_ 10", "57:0+1 60:1+1 64:2+1 69:3+1 65:4+1 67:5+1 50:6+1 71:7+1")] // steps of Am, then of G7
    [InlineData("x . . .", "60:0+1 64:0+1 69:0+1 62:4+1 65:4+1 67:4+1 71:4+1")] // close together, whatever the chord
    [InlineData("C4+G4 . F#4! Bb3~", "60:0+1 67:0+1 66:2+1 58:3+1 60:4+1 67:4+1 66:6+1 58:7+1")] // a short line starts again
    public void ALineSaysWhichTonesSoundWhen(string line, string expected)
    {
        var notes = Read($"song: 120\nchords: {{ A: Am | G7 }}\nparts:\n  marimba: {{ octave: {(line.StartsWith('1') ? 3 : 4)}, A: {line} }}").notes;
        Assert.Equal(expected, string.Join(' ', notes.Select(note => $"{note.key}:{note.start}+{note.length}")));
    }

    [Theory]
    [InlineData("chords: { A: C }\nparts: { banjolele: { A: C4 } }", 3, "no instrument 'banjolele'")]
    [InlineData("chords: { A: Hm }\nparts: { harp: { A: C4 } }", 2, "'Hm' is no chord")]
    [InlineData("chords: { A: C }\nparts: { harp: { A: C4 X9 } }", 3, "'X9' is neither")]
    [InlineData("chords: { A: C }\nparts: { harp: { B: C4 } }", 3, "no section 'B'")]
    [InlineData("form: A B\nchords: { A: C }\nparts: { harp: { A: C4 } }", 3, "section 'B' without chords")]
    public void AFaultNamesItsLine(string text, int line, string says)
    {
        var error = Assert.Throws<ContentException>(() => Read("song: 120\n" + text));
        Assert.Equal(line, error.place.line);
        Assert.Contains(says, error.Message);
    }

    [Theory]
    [InlineData("C7sus4 C7", "x - - -", "E5 - - -", true)] // held on while the tune resolves
    [InlineData("C7sus4 C7", "x - x -", "F5 - E5 -", false)]
    [InlineData("C", "C4 - - -", "B4 C5 D5 E5", false)] // only passes by
    [InlineData("Cmaj7", "C4 - - -", "B4 - - -", false)] // the chord asks for it
    public void AWrongNoteIsFound(string chords, string strings, string flute, bool isWrong) => Assert.Equal(isWrong,
        Read($"song: 120\nbeats: 2\nchords: {{ A: {chords} }}\nparts: {{ strings: {{ A: {strings} }}, flute: {{ A: {flute} }} }}").FindClashes().Any());

    [Fact]
    public void NobodyPlaysLikeAClock()
    {
        var song = Read("song: 60\nchords: { A: C }\nparts: { guitar: { A: x . . x }, flute: { A: C5 - - - } }");
        var strokes = Touch.Play(song, 0).Where(static gesture => gesture.command == Touch.STRIKE).ToList();
        Assert.Equal(6, strokes.Select(static stroke => stroke.time).Distinct().Count()); // from string to string
        Assert.True(strokes[0].second > strokes[3].second); // leans on the first beat

        var bends = Touch.Play(song, 1).Where(static gesture => gesture.command == Touch.BEND).Select(static gesture => gesture.second * 128 + gesture.first).ToList();
        Assert.InRange(bends.Max() - bends.Min(), 500, 1500); // trembles by less than a quarter of a tone
        Assert.Equal(8192, bends[^1]); // and the next tone is in tune
    }

    private static Song Read(string text) => new((FieldsNode)YamlText.Read(text, new("song.yaml")));
}
