namespace Content.Text;

using System.Text.RegularExpressions;
using YamlDotNet.Core;
using YamlDotNet.Core.Events;

/// <summary>Reads YAML into nodes that know their place.</summary>
public static partial class YamlText
{
    public static Node Read(string text, Place start)
    {
        var parser = new Parser(new StringReader(text));
        var reader = new Reader(parser, start);
        try
        {
            return reader.ReadDocument();
        }
        catch (YamlException error) when (error.Message.Contains(" tab "))
        {
            // The parser tells where it began to read, or no place at all.
            var tab = Tab().Match(text, (int)(parser.Current?.Start.Index ?? 0));
            var before = text[..(tab.Index + tab.Length)];
            throw new ContentException(new(start.file, start.line + before.Count(static letter => letter == '\n'), before.Length - before.LastIndexOf('\n') - 1),
                "Syntax", "This line begins with a tab. Write blanks instead.");
        }
        catch (YamlException error)
        {
            var place = error.Start.Line > 0 ? reader.PlaceOf(error.Start) : reader.last;
            throw new ContentException(place, "Syntax", $"This is no valid YAML: {error.Message.TrimEnd('.')}. Look for a missing bracket, quote or indent here or just above.");
        }
    }

    [GeneratedRegex("^ *\t", RegexOptions.Multiline)]
    private static partial Regex Tab();

    private sealed class Reader(IParser parser, Place start)
    {
        private Place? m_last;
        private readonly Dictionary<AnchorName, Node> m_anchors = [];

        public Place last => m_last ?? start;

        public Place PlaceOf(Mark mark) =>
            new(start.file, start.line + (int)mark.Line - 1, mark.Line == 1 ? start.column + (int)mark.Column - 1 : (int)mark.Column);

        public Node ReadDocument()
        {
            Next<StreamStart>();
            if (parser.Current is StreamEnd)
                throw new ContentException(start, "Empty", "The file is empty. Fill it or delete it.");
            Next<DocumentStart>();
            var root = ReadNode();
            Next<DocumentEnd>();
            if (parser.Current is not StreamEnd)
                throw new ContentException(PlaceOf(parser.Current!.Start), "Syntax", "A second document begins here. Put it into a file of its own.");
            return root;
        }

        private Node ReadNode()
        {
            switch (parser.Current)
            {
                case AnchorAlias alias:
                    Advance();
                    return m_anchors.GetValueOrDefault(alias.Value) ??
                        throw new ContentException(PlaceOf(alias.Start), "UnknownAnchor", $"Nothing above is marked &{alias.Value}.");
                case Scalar scalar:
                    Advance();
                    return Keep(scalar, new TextNode(PlaceOf(scalar.Start), scalar.Value, scalar.Style is not ScalarStyle.Plain) { tag = Tag(scalar) });
                case SequenceStart list:
                    Advance();
                    var items = new List<Node>();
                    while (parser.Current is not SequenceEnd)
                        items.Add(ReadNode());
                    Advance();
                    return Keep(list, new ListNode(PlaceOf(list.Start), items) { tag = Tag(list) });
                case MappingStart fields:
                    Advance();
                    var pairs = ReadFields();
                    return Keep(fields, new FieldsNode(PlaceOf(fields.Start), pairs) { tag = Tag(fields) });
                default:
                    throw new ContentException(last, "Syntax", $"A value is missing here.");
            }
        }

        private List<(TextNode key, Node value)> ReadFields()
        {
            var pairs = new List<(TextNode key, Node value)>();
            while (parser.Current is not MappingEnd)
            {
                if (ReadNode() is not TextNode key)
                    throw new ContentException(last, "Syntax", "The name of a field has to be a plain word.");
                var value = ReadNode();
                if (pairs.Any(pair => pair.key.text == key.text))
                    throw new ContentException(key.place, "Twice", $"'{key.text}' stands here a second time. Delete one of them.");
                pairs.Add((key, value));
            }
            Advance();
            return pairs;
        }

        private Node Keep(NodeEvent from, Node node)
        {
            if (!from.Anchor.IsEmpty)
                m_anchors[from.Anchor] = node;
            return node;
        }

        private static string Tag(NodeEvent from) => from.Tag.IsEmpty ? "" : from.Tag.Value.TrimStart('!');

        private void Next<T>() where T : ParsingEvent
        {
            if (parser.Current is null)
                Advance();
            if (parser.Current is not T)
                throw new ContentException(last, "Syntax", "The file ends too early or holds something else than fields and values.");
            Advance();
        }

        private void Advance()
        {
            if (parser.MoveNext() && parser.Current!.Start.Line > 0)
                m_last = PlaceOf(parser.Current.Start);
        }
    }
}
