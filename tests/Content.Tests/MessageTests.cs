namespace Content.Tests;

using System.Text;
using System.Text.RegularExpressions;
using Engine;

public sealed class MessageTests
{
    private const string GRAMMAR = """
        grammar:
        le: { many: "les ", vowel: l', f: "la ", else: "le " }
        """;

    [Theory]
    [InlineData("en", "Level <0>", "Level \x10\x2\x100\0")]
    [InlineData("en", "<player> << <number 1>", "\x10\x2\x100\x9 < \x10\x3\x200\x1,")]
    [InlineData("de", "<number 1>", "\x10\x3\x200\x1.")]
    [InlineData("ko", "<0><은는>", "\x10\x2\x100\0\x10\x2\x1900\x1")]
    [InlineData("en", "<speaker 3><wait 2.5><sound 7><plural>!", "\x10\x2\x114\x3\x10\x2\xBD01\x5\x10\x2\xBD00\x7\x10\x1\x1001!")]
    [InlineData("en", "<count 0|egg|eggs>", "\x10\x3\x1101\0\u0403eggeggs")]
    [InlineData("en", "<count 1|once|<number 1> times>", "\x10\x3\x1101\x1\u0B04once\x10\x3\x200\x1, times")]
    [InlineData("de", "<gender-count player|er|sie|es|sie>", "\x10\x4\x1103\xFF\x302\u0302ersieessie")]
    [InlineData("fr", "<le 0>", "\x10\x2\x1200\0\x10\x2\x1201\0\x10\x2\x1202\0\x10\x2\x1203\0")]
    public void TagsBecomeUnits(string language, string text, string expected)
    {
        // All languages have to show the same words.
        var others = string.Concat(Regex.Matches(text, @"<(\d|player|number \d)>").Select(tag => tag.Value));
        using var content = new ContentFolder(
            ("messages/cook.yaml", $"First: {{ all: x }}\nSecond: {{ all: \"{others}\", {language}: \"{text}\" }}"),
            ("messages_grammar/French.yaml", GRAMMAR));
        Assert.Equal(expected, Read(content, language).texts[1]);
    }

    [Theory]
    [InlineData("fr", "Épice <f>", 1 | 1 << 2)]
    [InlineData("fr", "Haricot <m><consonant>", 0)]
    [InlineData("it", "Spaghetti <m><many>", 2 << 2 | 1 << 5)]
    [InlineData("de", "Salz <n><mass>", 2 | 1 << 4)]
    public void WordTellsItsAttribute(string language, string text, int expected)
    {
        using var content = new ContentFolder(("messages/cook.yaml", $"First: {{ all: Salz, {language}: {text} }}"));
        Assert.Equal((text[..text.IndexOf(" <")], expected), (Read(content, language).texts[0], Read(content, language).attributes[0]));
    }

    [Theory] // In French the column is sound + 2 * gender + 4 * number.
    [InlineData(0, "le ")]
    [InlineData(1, "l'")]
    [InlineData(2, "la ")]
    [InlineData(6, "les ")]
    [InlineData(8, "le ")]
    public void SmallWordsAreSpelledByRows(int column, string expected)
    {
        using var content = new ContentFolder(("messages_grammar/French.yaml", GRAMMAR));
        var bytes = content.Load<TextAsset>("messages_grammar", "French")!.bytes;
        var (rows, columns) = (bytes[0], bytes[1]);
        var spelled = Enumerable.Range(0, rows).Select(row => (char)bytes[16 + 16 * rows + row * columns + column]);
        Assert.Equal(expected, string.Concat(spelled).TrimEnd('\0'));
    }

    [Theory]
    [InlineData("cook.yaml", "First: { ja: a, en: b }", "error MissingText: First has no text in 'fr'")]
    [InlineData("cook.yaml", "First: { all: <colour red> }", "(1,15): error UnknownTag: <colour red> (ja)")]
    [InlineData("cook.yaml", "First: { all: <0>, de: <1> }", "(1,24): error LostWord")]
    [InlineData("cook.yaml", "First: { all: a, dk: b }", "(1,18): error UnknownLanguage")]
    [InlineData("cook.yaml", "First: { all: <count 0||> }", "error WrongTag")]
    [InlineData("cook.yaml", "First: { number: 1, all: a }\nSecond: { number: 0, all: b }\nThird: { all: c }", "(3,1): error Twice")]
    [InlineData("kitchen.yaml", "First: { all: a }", "error UnknownFile")]
    [InlineData("cook.csv", "label,ja,all\nFirst,<10>,b\n", "(2,7): error WrongTag: '10' is no word buffer")]
    public void FaultIsNamedWithItsPlace(string file, string text, string expected)
    {
        using var content = new ContentFolder(("messages/" + file, text));
        Assert.Contains(content.Compile(), error => error.Contains(expected));
    }

    [Fact]
    public void TextsStandAtTheirNumbersWhateverTheirOrder()
    {
        using var content = new ContentFolder(("messages/cook.yaml", "Later: { name: Lid, number: 3, all: d }\nLast: { all: e }\nFirst: { number: 1, all: b }"));
        Assert.Equal(["", "b", "", "d", "e"], Read(content, "en").texts);
    }

    [Fact]
    public void LabelTellsItsFile()
    {
        const string LABEL = "writeTextLabel: MsgCook_Cook_000";
        using var content = new ContentFolder(("prefabs_ui/Cook.yaml", $"template:\nUITextSetting: {{ {LABEL} }}"));
        var written = content.Load<Template>("prefabs_ui", "Cook")!.prototype.Get<Kelvo.UI.UITextSetting>();
        Assert.Equal(Kelvo.Message.DataPath.COOK, ContentField.Find(written.GetType(), "writeTextDataPath")!.info.GetValue(written));

        content.Write("prefabs_ui/Cook.yaml", $"template:\nUITextSetting: {{ {LABEL}, writeTextDataPath: BATTLE }}");
        Assert.Contains("error WrongLabel: MsgCook_Cook_000 belongs to COOK, not to BATTLE", Assert.Single(content.Compile()));
    }

    private static (List<string> texts, List<int> attributes) Read(ContentFolder content, string language)
    {
        var bundle = "messages_" + language switch { "en" => "english", "de" => "german", "fr" => "french", "it" => "italian", _ => "korean" };
        var bytes = content.Load<TextAsset>(bundle, "cook")!.bytes;
        var block = BitConverter.ToInt32(bytes, 12);
        var (texts, attributes) = (new List<string>(), new List<int>());
        for (var i = 0; i < BitConverter.ToUInt16(bytes, 2); i++)
        {
            var entry = block + 4 + 8 * i;
            texts.Add(Encoding.Unicode.GetString(bytes, block + BitConverter.ToInt32(bytes, entry), 2 * BitConverter.ToUInt16(bytes, entry + 4)));
            attributes.Add(BitConverter.ToUInt16(bytes, entry + 6));
        }
        return (texts, attributes);
    }
}
