namespace Content.Messages;

using Content.Text;
using Engine;
using Kelvo.Message;

/// <summary>
/// Every file in content/messages holds texts in all nine languages side by side: in YAML "Label: { ja: ..., en: ... }", in
/// CSV a row with the columns label, ja, en and so on. Each language gets a file of its own in its bundle, with a blank text for
/// each number that is not given away.
/// </summary>
[Kind("messages/")]
internal sealed class MessageKind : ContentKind
{
    public override void Compile(ContentFile file, ContentBuild build)
    {
        build.DependOn(typeof(DataPath));
        if (!Enum.GetNames<DataPath>().Contains(file.name.ToUpperInvariant()))
            build.Error(new(file.path), "UnknownFile", $"The game reads no texts from '{file.name}': the enum DataPath lacks it. Correct the name or add it there.");

        var texts = MessageEntry.ReadAll(file.ending == ".csv" ? CsvText.Read(build.Text(file.path), file.path) : build.Yaml(file.path));
        var count = texts.Count == 0 ? 0 : texts.Max(text => text.number) + 1;
        var compiled = MessageLanguage.all.ToDictionary(language => language, _ => Enumerable.Repeat(("", (ushort)0), count).ToArray());
        var grammars = MessageLanguage.all.ToDictionary(language => language, language => Grammar.Read(build, language.language));
        foreach (var (label, _, number, languages) in texts)
        {
            foreach (var (key, _) in languages.fields)
                if (key.text is not ("label" or "name" or "number" or "all") && !MessageLanguage.all.Any(language => language.code == key.text))
                    build.Error(key.place, "UnknownLanguage", $"'{key.text}' is no language. There are {string.Join(", ", MessageLanguage.all.Select(language => language.code))}, and all for a text that is the same everywhere.");

            SortedSet<int>? buffers = null;
            foreach (var language in MessageLanguage.all)
            {
                if ((languages.Find(language.code) ?? languages.Find("all")) is not TextNode text)
                {
                    build.Error(label.place, "MissingText", $"{label.text} has no text in '{language.code}'.");
                    continue;
                }
                var message = new MessageText(build, language, grammars[language]);
                compiled[language][number] = message.Compile(text);
                buffers ??= message.buffers;
                if (!buffers.SetEquals(message.buffers))
                    build.Error(text.place, "LostWord", $"{label.text} shows the words {List(message.buffers)} in '{language.code}', but {List(buffers)} in '{MessageLanguage.all[0].code}'.");
            }
        }
        foreach (var (language, strings) in compiled)
            build.Add<TextAsset>(language.bundle, file.name, Write(strings), new(file.path));
    }

    private static string List(SortedSet<int> buffers) => buffers.Count == 0 ? "none" : string.Join(" and ", buffers.Select(buffer => $"<{buffer}>"));

    /// <summary>One language block, not scrambled.</summary>
    private static byte[] Write((string units, ushort attribute)[] strings)
    {
        const int HEAD = 16, NOT_SCRAMBLED = 1;
        var index = 4 + 8 * strings.Length;
        var size = index + 2 * strings.Sum(text => text.units.Length);
        var file = new MemoryStream();
        var writer = new BinaryWriter(file);
        writer.Write((ushort)1);
        writer.Write((ushort)strings.Length);
        writer.Write(size);
        writer.Write(NOT_SCRAMBLED);
        writer.Write(HEAD);

        writer.Write(size);
        var offset = index;
        foreach (var (units, attribute) in strings)
        {
            writer.Write(offset);
            writer.Write((ushort)units.Length);
            writer.Write(attribute);
            offset += 2 * units.Length;
        }
        foreach (var (units, _) in strings)
            foreach (var unit in units)
                writer.Write((ushort)unit);
        return file.ToArray();
    }
}
