namespace Content.Text;

/// <summary>What stands in a content file, whether YAML or CSV: a text, a list or named fields.</summary>
public abstract record Node(Place place)
{
    /// <summary>The word after an exclamation place in front of the value, without the place; empty if there is none.</summary>
    public string tag { get; init; } = "";
}

/// <summary>A cell of a CSV file may hold a whole list.</summary>
public sealed record TextNode(Place place, string text, bool isQuoted, bool isCell = false) : Node(place);

public sealed record ListNode(Place place, IReadOnlyList<Node> items) : Node(place);

public sealed record FieldsNode(Place place, IReadOnlyList<(TextNode key, Node value)> fields) : Node(place)
{
    public Node? Find(string name) => fields.FirstOrDefault(pair => pair.key.text == name).value;
}
