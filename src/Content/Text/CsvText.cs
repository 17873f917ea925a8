namespace Content.Text;

using System.Text;

/// <summary>
/// Reads CSV into a list of rows. The first line names the fields; "a.b" is field b of record a, and a column whose name
/// begins with # is a note. An empty cell says nothing, so its field keeps what its class gives it.
/// </summary>
public static class CsvText
{
    public static ListNode Read(string text, string file)
    {
        var lines = Cells(text, file).ToList();
        if (lines.Count == 0)
            throw new ContentException(new(file), "Empty", "The first line has to name the columns.");
        var head = lines[0];
        foreach (var twice in head.GroupBy(cell => cell.text).Where(same => same.Count() > 1))
            throw new ContentException(twice.Last().place, "Twice", $"A second column is named '{twice.Key}'. Rename or delete one.");

        var rows = new List<Node>();
        foreach (var line in lines.Skip(1))
        {
            if (line.Count > head.Count)
                throw new ContentException(line[head.Count].place, "TooManyCells", $"This row has {line.Count} cells for {head.Count} columns. Put a text with commas into quotes.");
            var filled = line.Select((cell, column) => (key: head[column], cell)).Where(pair => pair.cell.text != "" && !pair.key.text.StartsWith('#'));
            rows.Add(Nest(line[0].place, [.. filled.Select(pair => (pair.key, pair.key.text.Split('.'), (Node)pair.cell))]));
        }
        return new(new(file), rows);
    }

    private static FieldsNode Nest(Place place, List<(TextNode key, string[] path, Node cell)> cells)
    {
        var fields = new List<(TextNode, Node)>();
        foreach (var same in cells.GroupBy(one => one.path[0]))
        {
            var first = same.First();
            var inner = same.Where(one => one.path.Length > 1).Select(one => (one.key, one.path[1..], one.cell)).ToList();
            fields.Add((first.key with { text = same.Key, place = first.cell.place }, inner.Count == 0 ? first.cell : Nest(first.cell.place, inner)));
        }
        return new(place, fields);
    }

    private static IEnumerable<List<TextNode>> Cells(string text, string file)
    {
        var row = new List<TextNode>();
        var cell = new StringBuilder();
        var (line, lineStart) = (1, 0);
        for (var i = 0; i <= text.Length; i++)
        {
            var place = new Place(file, line, i - lineStart + 1);
            var isQuoted = i < text.Length && text[i] == '"';
            if (isQuoted)
            {
                for (i++; ; i++)
                {
                    if (i >= text.Length)
                        throw new ContentException(place, "Syntax", "This quote is never closed.");
                    if (text[i] == '"' && (i + 1 == text.Length || text[i + 1] != '"'))
                        break;
                    if (text[i] == '"')
                        i++;
                    if (text[i] == '\n')
                        (line, lineStart) = (line + 1, i + 1);
                    cell.Append(text[i]);
                }
                i++;
            }
            for (; i < text.Length && text[i] is not (',' or '\n'); i++)
                if (text[i] != '\r')
                    cell.Append(text[i]);

            row.Add(new(place, cell.ToString(), isQuoted, isCell: true));
            cell.Clear();
            if (i < text.Length && text[i] == ',')
                continue;
            if (row.Any(one => one.text != ""))
                yield return row;
            row = [];
            (line, lineStart) = (line + 1, i + 1);
        }
    }
}
