/*
 * Replaces the include of an object, and those of the objects below it, by the fields of the named
 * template. Resolve works from the children upwards, then loads the template through Include,
 * which calls Resolve again for includes inside it, and Merge lays the object's own fields over
 * the result. The files being loaded stand in m_open, which is how a circle is noticed.
 */
namespace Content.Objects;

using Content.Text;

/// <summary>
/// Shared pieces: an object with "include: folder/File" is the root object of that template, changed by whatever else stands
/// beside the include. Fields inside fields are changed one by one; ~ takes something out.
/// </summary>
internal sealed class Merging(ContentBuild build, string path)
{
    /// <summary>
    /// Begins with the file being compiled, so a template that includes itself is caught at the
    /// first step.
    /// </summary>
    private readonly List<string> m_open = [path];

    public FieldsNode Resolve(FieldsNode node)
    {
        var fields = new List<(TextNode key, Node value)>();
        // A child's own include is resolved here, before Merge meets a child of the same name from
        // the template.
        foreach (var (key, value) in node.fields)
            fields.Add((key, key.text == "children" && value is FieldsNode children
                ? children with { fields = [.. children.fields.Select(child => (child.key, child.value is FieldsNode one ? Resolve(one) : child.value))] }
                : value));
        node = node with { fields = fields };
        if (node.Find("include") is not { } include)
            return node;

        var piece = Include(include);
        return (FieldsNode)Merge(piece, node with { fields = [.. fields.Where(field => field.key.text != "include")] })!;
    }

    private FieldsNode Include(Node include)
    {
        var file = (include as TextNode)?.text + ".yaml";
        if (!build.Exists(file))
            throw new ContentException(include.place, "MissingFile", $"There is no content file '{file}' to include. Write it as folder/Name, without an ending.");
        if (m_open.Contains(file))
            throw new ContentException(include.place, "Circle", $"{file} includes itself, by way of {string.Join(", ", m_open)}.");
        if (build.Yaml(file) is not FieldsNode { fields: [{ key.text: "template" }, ..] } piece)
            throw new ContentException(include.place, "WrongValue", $"{file} is no template, so no object can include it.");

        // Open only while its own includes are resolved: two siblings may include the same
        // template, but A by way of B by way of A fails.
        m_open.Add(file);
        piece = Resolve(piece with { fields = [.. piece.fields.Skip(1)] });
        m_open.RemoveAt(m_open.Count - 1);
        return piece;
    }

    /// <summary>
    /// Fields keep the order and key spelling of the one below, and new ones follow: { a: 1, b: 2 }
    /// changed by { b: ~, c: 3 } gives { a: 1, c: 3 }. Anything but two sets of fields, or another
    /// tag above, replaces the whole value. A quoted "~" is ordinary text.
    /// </summary>
    private static Node Merge(Node below, Node above)
    {
        if (below is not FieldsNode old || above is not FieldsNode change || change.tag != "" && change.tag != old.tag)
            return above;
        var fields = new List<(TextNode key, Node value)>();
        foreach (var (key, value) in old.fields)
        {
            var over = Find(change, key);
            if (over is not TextNode { text: "~", isQuoted: false })
                fields.Add((key, over is null ? value : Merge(value, over)));
        }
        fields.AddRange(change.fields.Where(field => Find(old, field.key) is null));
        return old with { fields = fields };
    }

    /// <summary>One may write the "m_" of a field that the other leaves out.</summary>
    private static Node? Find(FieldsNode node, TextNode key) => node.fields.FirstOrDefault(field => Plain(field.key) == Plain(key)).value;

    private static string Plain(TextNode key) => key.text.StartsWith("m_") ? key.text[2..] : key.text;
}
