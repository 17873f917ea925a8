namespace Content.Messages;

using Content.Text;
using Engine;
using Kelvo.Message;

/// <summary>
/// A label is only a number within its file, so a record that has one also has a field for the file. The label's name tells
/// which one it is: the field is filled by itself, and another file is a fault.
/// </summary>
internal static class LabelPair
{
    private static readonly Dictionary<string, DataPath> s_files = Enum.GetValues<DataPath>().ToDictionary(file =>
        "Msg" + string.Concat(file.ToString().ToLowerInvariant().Split('_').Select(word => char.ToUpperInvariant(word[0]) + word[1..])));

    public static void Complete(ContentBuild build, ContentField[] all, List<(ContentField field, object? value)> filled, IReadOnlyList<(TextNode key, Node value)> nodes)
    {
        if (Only(all, "Kelvo.Message.Label") is not { } label || Only(all, "Kelvo.Message.DataPath") is not { } path)
            return;
        var named = nodes.FirstOrDefault(node => ContentField.IsCalled(label, node.key.text)).value as TextNode;
        if (named is null || !s_files.TryGetValue(named.text.Split('_')[0], out var file))
            return;
        var given = filled.FindIndex(one => one.field == path);
        if (given < 0)
            filled.Add((path, file));
        else if (!file.Equals(filled[given].value))
            build.Error(named.place, "WrongLabel", $"{named.text} belongs to {file}, not to {filled[given].value}. Leave the file out or correct one of them.");
    }

    private static ContentField? Only(ContentField[] all, string type) => all.Where(field => field.type.FullName == type).Take(2).ToArray() is [var only] ? only : null;
}
