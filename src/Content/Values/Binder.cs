/*
 * Turns parsed nodes of a content file into values that fit a given type. Bind chooses by the type
 * and hands lists and records to the methods beside it, which call Bind again for what lies
 * inside. A fault goes to build.Error and binding goes on with null, a default or an empty value,
 * so one run can report several faults and a returned value does not prove that the input was
 * right. Set findObject before binding object paths without the template tag, or they are reported
 * as faults.
 */
namespace Content.Values;

using System.Collections.Concurrent;
using System.Numerics;
using System.Reflection;
using System.Runtime.CompilerServices;
using Content.Text;
using Engine;

/// <summary>Checks what a content file says against the type it fills. Faults are reported and the rest goes on.</summary>
public sealed class Binder(ContentBuild build, ContentFile file)
{
    /// <summary>
    /// Shared by all binders: the answer depends on the field alone, and the reflection behind it
    /// would otherwise run again for each record.
    /// </summary>
    private static readonly ConcurrentDictionary<ContentField, bool> s_needed = new();

    /// <summary>Finds the object of a template or scene that a path means, and reports a fault if there is none.</summary>
    public Func<TextNode, Type, ObjectReference?>? findObject;

    /// <summary>
    /// Null means that a fault has been reported. A tag replaces the declared type before the check
    /// for abstract types, so a field of an abstract type can be filled by naming a class.
    /// </summary>
    public RecordValue? BindRecord(Node node, Type type)
    {
        if (node.tag != "")
        {
            var named = build.FindType(node.tag, type, out var problem);
            if (named is null)
                return Fault<RecordValue>(node.place, "UnknownType", problem);
            type = named;
        }
        if (type.IsAbstract)
            return Fault<RecordValue>(node.place, "UnknownType", $"Say which kind of {type.Name} this is, with !Name in front: {ContentTypes.NamesOf(type)}.");
        if (node is not FieldsNode fields)
            return Fault<RecordValue>(node.place, "WrongValue", $"Here belong the fields of a {type.Name}: {FieldNames(type)}.");
        return BindFields(fields.place, fields.fields, type);
    }

    public RecordValue BindFields(Place place, IReadOnlyList<(TextNode key, Node value)> fields, Type type)
    {
        build.DependOn(type);
        var filled = new List<(ContentField, object?)>();
        foreach (var (key, value) in fields)
        {
            // An unknown or repeated key is reported and its value stays unbound: the first value
            // counts, and faults inside the refused one are not reported.
            if (ContentField.Find(type, key.text) is not { } field)
                build.Error(key.place, "UnknownField", $"{type.Name} has no field '{key.text}'. It has {FieldNames(type)}.");
            else if (filled.Exists(one => one.Item1 == field))
                build.Error(key.place, "Twice", $"'{key.text}' has a value already. Delete one of them.");
            else
                filled.Add((field, Bind(value, field.type)));
        }
        Messages.LabelPair.Complete(build, ContentField.Of(type), filled, fields);
        // This looks at what the file says and not at what was filled, so a value that was faulty
        // is not reported as missing too. A field written as ~ counts as missing.
        foreach (var field in ContentField.Of(type))
            if (IsNeeded(field) && !fields.Any(one => ContentField.IsCalled(field, one.key.text) && !IsNone(one.value)))
                build.Error(place, "MissingField", $"{type.Name} does not work without '{NameOf(field)}' ({field.type.Name}). Fill it, or let the class allow null.");
        return new(type, place, filled);
    }

    /// <summary>Objects and assets come from content alone, so what may not be null has to be said.</summary>
    private static bool IsNeeded(ContentField field) => s_needed.GetOrAdd(field, static field =>
        (ValueReader.IsObjectReference(field.type) || typeof(Asset).IsAssignableFrom(field.type) || field.type.IsDefined(typeof(RequiredMemberAttribute)))
        && ContentField.ElementOf(field.type) is null && new NullabilityInfoContext().Create(field.info).WriteState == NullabilityState.NotNull);

    /// <summary>
    /// The order of the cases matters, since a type can fit several of them. Null means either that
    /// the content says none or that a fault was reported.
    /// </summary>
    public object? Bind(Node node, Type type)
    {
        if (Nullable.GetUnderlyingType(type) is { } inner)
            return IsNone(node) ? null : Bind(node, inner);
        if (ContentField.ElementOf(type) is { } element)
            return IsNone(node) ? null : BindList(node, element);
        // For a string, ~ and null without quotes mean none, while an empty text stays a text and
        // is read below.
        if (!type.IsValueType && IsNone(node) && !(type == typeof(string) && node is TextNode { text: "" }))
            return null;
        // Has to come before the scalars: Scalars.Reads accepts vectors too, and would refuse a
        // list such as [1, 2].
        if (Numbers(type) is { } count && node is ListNode numbers)
            return BindNumbers(numbers, type, count);
        if (node is TextNode text && Scalars.Reads(type))
        {
            if (!Scalars.TryRead(text.text, type, out var value, out var problem, build.FindColor))
                return Fault(node.place, "WrongValue", problem, type);
            if (type.IsEnum)
                build.DependOn(type, text.text);
            return value;
        }
        if (Scalars.Reads(type))
            return Fault(node.place, "WrongValue", $"Here belongs a single {Scalars.Describe(type)}.", type);
        if (ValueReader.IsObjectReference(type))
            return BindObject(node, type);
        // A text names the asset. Another node falls through to BindRecord, so an asset can be
        // written in place.
        if (typeof(Asset).IsAssignableFrom(type) && node is TextNode path)
            return Asset(path.text, type, path.place);
        // A cell of a table can hold a whole record as YAML; it is parsed here because BindRecord
        // takes no plain text.
        if (node is TextNode { isCell: true } cell)
            node = YamlText.Read(cell.text, cell.place);
        // After a fault an empty record stands in, so that what holds it still gets a value of the
        // right type.
        return BindRecord(node, type) ?? (object?)new RecordValue(type, node.place, []);
    }

    private object? BindObject(Node node, Type type)
    {
        if (node is not TextNode path)
            return Fault(node.place, "WrongValue", $"Here belongs the path of an object with a {type.Name}.", type);
        if (path.tag == "template")
        {
            // Splits at the first colon: "bundle/Name:Child/Object" gives the template
            // "bundle/Name" and the path "Child/Object". Without a colon the path is empty and
            // means the root.
            var parts = path.text.Split(':', 2);
            return new TemplatePart(Asset(parts[0], typeof(Template), path.place), parts.Length > 1 ? parts[1] : "", type);
        }
        return findObject is not null ? findObject(path, type)
            : Fault(path.place, "WrongValue", "Only templates and scenes have objects. For one of a template, write !template bundle/Name or !template bundle/Name:Child/Object.", type);
    }

    /// <summary>"bundle/Name", or only the name in the same bundle.</summary>
    private AssetReference Asset(string path, Type type, Place place) =>
        path.IndexOf('/') is > 0 and var slash ? new(path[..slash], path[(slash + 1)..], type, place) : new(file.bundle, path, type, place);

    private ListValue BindList(Node node, Type element)
    {
        // A cell such as "1; 2" becomes two cells, "1" and "2", which keep the place of the whole;
        // one that starts with [ is read as YAML. A cell is never taken for the name of a .csv
        // file.
        if (node is TextNode { isCell: true } cell)
            node = cell.text.StartsWith('[') ? YamlText.Read(cell.text, cell.place)
                : new ListNode(cell.place, [.. cell.text.Split(';').Select(part => cell with { text = part.Trim() })]);
        else if (node is TextNode rows && rows.text.EndsWith(".csv"))
            node = ReadRows(rows);
        // An item that fails leaves null or a default in its position, so the items after it keep
        // their index.
        if (node is ListNode list)
            return new(element, [.. list.items.Select(item => Bind(item, element))]);
        build.Error(node.place, "WrongValue", $"Here belongs a list of {Scalars.Describe(element)}, as [a, b] or with a dash in front of each, or the name of a .csv file.");
        return new(element, []);
    }

    /// <summary>
    /// The name is relative to the folder of the content file. A missing file gives an empty list,
    /// so BindList adds no second error.
    /// </summary>
    private ListNode ReadRows(TextNode name)
    {
        var path = $"{file.folder}/{name.text}";
        if (build.Exists(path))
            return CsvText.Read(build.Text(path), path);
        build.Error(name.place, "MissingFile", $"There is no content file '{path}'.");
        return new(name.place, []);
    }

    private object? BindNumbers(ListNode list, Type type, int count)
    {
        // Colours and rotations may also have three numbers: [90, 0, 0] for a Quaternion is read
        // as Euler angles.
        if (list.items.Count != count && !((type == typeof(Color) || type == typeof(Quaternion)) && list.items.Count == 3))
            return Fault(list.place, "WrongValue", $"A {type.Name} has {count} numbers, not {list.items.Count}.", type);
        var text = string.Join(' ', list.items.Select(item => (item as TextNode)?.text));
        return Scalars.TryRead(text, type, out var value, out var problem, build.FindColor) ? value : Fault(list.place, "WrongValue", problem, type);
    }

    /// <summary>
    /// A value type gets its default instead of null, because ValueWriter unboxes numbers and enums
    /// without asking for null.
    /// </summary>
    private object? Fault(Place place, string code, string text, Type type)
    {
        build.Error(place, code, text);
        return type.IsValueType ? Activator.CreateInstance(type) : null;
    }

    private T? Fault<T>(Place place, string code, string text) where T : class
    {
        build.Error(place, code, text);
        return null;
    }

    /// <summary>
    /// Quotes make the difference: null is none, but "null" in quotes is a text of four letters.
    /// </summary>
    private static bool IsNone(Node node) => node is TextNode { isQuoted: false, text: "~" or "null" or "" };

    private static int? Numbers(Type type) =>
        type == typeof(Vector2) ? 2 : type == typeof(Vector3) ? 3 : type == typeof(Vector4) || type == typeof(Quaternion) || type == typeof(Color) ? 4 : null;

    private static string FieldNames(Type type) => string.Join(", ", ContentField.Of(type).Select(NameOf));

    private static string NameOf(ContentField field) => field.name.StartsWith("m_") ? field.name[2..] : field.name;
}
