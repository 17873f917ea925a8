/*
 * Turns the fields of a template or scene into a flat list of objects and writes that list as one
 * asset. AddRoot resolves includes and adds an object with all that lies below it, reading its own
 * fields at once but keeping those of its components unread. Finish must come after the last
 * AddRoot, for only then can a path in a component's field be looked up among all objects. Objects
 * refer to each other by their number, which is their index in the list.
 */
namespace Content.Objects;

using System.Numerics;
using Content.Text;
using Content.Values;
using Engine;

/// <summary>An object of a template or scene, as far as it is known before its components are filled.</summary>
internal sealed record ObjectNode(string name, Place place, ObjectNode? parent, int number)
{
    public readonly List<ObjectNode> children = [];
    /// <summary>
    /// Fields stay unread until Finish, since they may name objects that are added later.
    /// </summary>
    public readonly List<(Type type, FieldsNode fields)> components = [];
    public string tag = "";
    public int layer;
    public bool isActive = true;
    public Vector3 position;
    public Quaternion rotation = Quaternion.Identity;
    public Vector3 scale = Vector3.One;

    /// <summary>Set for what lies on a canvas.</summary>
    public RectValue? rect;

    /// <summary>
    /// Built from the root's name downwards, as in "Panel/Row/Title". Siblings of one name share a
    /// path.
    /// </summary>
    public string path => parent is null ? name : $"{parent.path}/{name}";
}

/// <summary>Reads the objects of a template or scene and writes them as the engine makes them.</summary>
internal sealed class ObjectTree(ContentBuild build, ContentFile file)
{
    /// <summary>
    /// Serves only the error message; what is accepted is decided in Set, so a new word has to be
    /// entered in both.
    /// </summary>
    private static readonly string[] s_words = ["include", "active", "tag", "layer", "position", "rotation", "scale", "rect", "children"];

    private readonly List<ObjectNode> m_objects = [];
    private readonly Binder m_binder = build.BinderFor(file.path);
    private readonly Merging m_merging = new(build, file.path);

    public void AddRoot(string name, FieldsNode node) => Add(name, m_merging.Resolve(node), null);

    /// <summary>
    /// Adds an object before its children, so a parent's number is always lower than theirs.
    /// </summary>
    private void Add(string name, FieldsNode node, ObjectNode? parent)
    {
        // Siblings may share a name, but the keys of a file may not: "Cell#2" is called Cell.
        var made = new ObjectNode(name.Contains('#') ? name[..name.IndexOf('#')] : name, node.place, parent, m_objects.Count);
        m_objects.Add(made);
        parent?.children.Add(made);
        // What lies on a canvas has a rectangle, whether it says more about it or not.
        made.rect = parent?.rect is null ? null : RectValue.standard;
        foreach (var (key, value) in node.fields)
            if (char.IsUpper(key.text[0]))
                AddComponent(made, key, value);
            else if (!Set(made, key.text, value))
                build.Error(key.place, "UnknownField", $"An object has no '{key.text}'. It has {string.Join(", ", s_words)} and components, whose names begin with a capital letter.");

        if (made.rect is not null && node.Find("position") is { } position)
            build.Error(position.place, "WrongField", "This lies on a canvas: write rect: { position: x y }.");

        // Comes after the object's own fields, because each child looks at whether its parent has
        // a rectangle. A child without fields, such as "Spacer:", becomes an object with nothing
        // set.
        if (node.Find("children") is FieldsNode children)
            foreach (var (key, value) in children.fields)
                Add(key.text, value as FieldsNode ?? new(value.place, []), made);
    }

    /// <summary>
    /// Returns false only for an unknown word. A wrong value for children is reported here and
    /// still gives true, or the caller would report the same field again as unknown.
    /// </summary>
    private bool Set(ObjectNode made, string word, Node value)
    {
        switch (word)
        {
            case "active": made.isActive = Read<bool>(value); return true;
            case "tag": made.tag = Read<string>(value) ?? ""; return true;
            case "layer": made.layer = Read<int>(value); return true;
            case "position": made.position = Read<Vector3>(value); return true;
            case "rotation": made.rotation = Read<Quaternion>(value); return true;
            // A single number counts for all three axes: "2" gives 2, 2, 2, while "1 2 1" is read
            // as a vector.
            case "scale": made.scale = value is TextNode { text: var text } && !text.Contains(' ') ? new(Read<float>(value)) : Read<Vector3>(value); return true;
            case "rect": made.rect = RectText.Read(build, value); return true;
            case "children" when value is not FieldsNode:
                build.Error(value.place, "WrongValue", "Here belong objects, each as 'Name:' with its fields.");
                return true;
            // Nothing to set: Add walks through the children itself, and includes are dealt with
            // by Merging.
            default: return word is "children" or "include";
        }
    }

    private T? Read<T>(Node value) => (T?)m_binder.Bind(value, typeof(T));

    /// <summary>
    /// A "#" and what follows only keep the keys apart, so an object can hold two components of one
    /// type. The fields take the place of the key, so that messages about the component as a whole
    /// point to its name.
    /// </summary>
    private void AddComponent(ObjectNode made, TextNode key, Node value)
    {
        var name = key.text.Contains('#') ? key.text[..key.text.IndexOf('#')] : key.text;
        var type = build.FindType(name, typeof(Component), out var problem);
        if (type is null)
            build.Error(key.place, "UnknownComponent", problem);
        else if (value is FieldsNode fields)
            made.components.Add((type, fields with { place = key.place }));
        else if (value is TextNode { text: "" })
            made.components.Add((type, new(key.place, [])));
        else
            build.Error(value.place, "WrongValue", $"Here belong the fields of the {name}, or nothing.");
    }

    /// <summary>Fills all components and hands the tree over as an asset.</summary>
    public void Finish(string name, Type type)
    {
        // Two passes over the same list: first what each object is and which components it has,
        // then the values of its transform and components. The order of the writes is the format
        // of the asset, so a change here needs the same change where it is read.
        var writer = new ValueWriter();
        writer.WriteCount(m_objects.Count);
        foreach (var made in m_objects)
        {
            // Shifted by one because 0 means no parent: a child of object 0 writes 1.
            writer.WriteCount(made.parent is null ? 0 : made.parent.number + 1);
            writer.Write(made.rect is not null, typeof(bool));
            writer.Write(made.name, typeof(string));
            writer.Write(made.tag, typeof(string));
            writer.WriteCount(made.layer);
            writer.Write(made.isActive, typeof(bool));
            writer.WriteCount(made.components.Count);
            foreach (var (component, fields) in made.components)
            {
                writer.Write(ContentTypeName.Of(component), typeof(string));
                // Enabled unless the field says otherwise. It belongs to this first pass, which is
                // why the second leaves it out of the component's fields.
                writer.Write(fields.Find("isEnabled") is not { } isEnabled || Read<bool>(isEnabled), typeof(bool));
            }
        }
        foreach (var made in m_objects)
        {
            // Paths count from the object that holds the component, so the lookup is set anew for
            // each object before its fields are bound.
            m_binder.findObject = (path, wanted) => FindObject(made, path, wanted);
            if (made.rect is { } rect)
                foreach (var part in new[] { rect.anchorMin, rect.anchorMax, rect.pivot, rect.size, rect.position })
                    writer.Write(part, typeof(Vector2));
            else
                writer.Write(made.position, typeof(Vector3));
            writer.Write(made.rotation, typeof(Quaternion));
            writer.Write(made.scale, typeof(Vector3));
            foreach (var (component, fields) in made.components)
                writer.WriteRecord(m_binder.BindFields(fields.place, [.. fields.fields.Where(field => field.key.text != "isEnabled")], component));
        }
        // Lists for each object its components, its transform and SceneObject, with the path below
        // the root: "Panel/Row/Title" becomes "Row/Title", and a root has an empty path.
        var parts = m_objects.SelectMany(one => one.components.Select(component => component.type).Append(TransformOf(one)).Append(typeof(SceneObject)), (one, part) => (one, part))
            .Select(pair => (pair.one.parent is null ? "" : pair.one.path[(pair.one.path.IndexOf('/') + 1)..], pair.part)).ToList();
        build.Add(file.bundle, name, type, writer, new(file.path), parts);
    }

    /// <summary>
    /// A path of names counts from the object itself; if nothing lies there, from the object above, and so on. A dot is the
    /// object itself.
    /// </summary>
    private ObjectReference? FindObject(ObjectNode from, TextNode path, Type wanted)
    {
        var target = path.text == "." ? from : null;
        // The whole path is tried at each level. From "Panel/Button", "Row/Title" is sought below
        // Button, then below Panel; a Row without a Title doesn't end the search.
        for (var start = from; target is null && start is not null; start = start.parent)
            target = Descend(start.children, path.text.Split('/'));
        // The loop looks only at children, so the roots themselves are still to be tried by name.
        target ??= Descend([.. m_objects.Where(one => one.parent is null)], path.text.Split('/'));

        // The nearest object of that path decides, even if it lacks the wanted type; the search
        // doesn't go on to one further up that has it.
        if (target is not null && Has(target, wanted))
            return new(target.number);
        var others = m_objects.Where(one => Has(one, wanted)).Select(one => one.path).Take(20).ToList();
        build.Error(path.place, "UnknownPath", (target is null ? $"'{path.text}' leads to no object from '{from.path}'." : $"'{target.path}' has no {wanted.Name}.") +
            (wanted == typeof(SceneObject) ? "" : others.Count == 0 ? $" No object here has one." : $" These have one: {string.Join(", ", others)}."));
        return null;
    }

    private static Type TransformOf(ObjectNode made) => made.rect is null ? typeof(Transform) : typeof(RectTransform);

    /// <summary>
    /// Takes the first of several siblings with the same name, and gives null as soon as one step
    /// of the path is missing.
    /// </summary>
    private static ObjectNode? Descend(List<ObjectNode> objects, string[] names)
    {
        ObjectNode? found = null;
        foreach (var name in names)
        {
            found = objects.Find(one => one.name == name);
            if (found is null)
                return null;
            objects = found.children;
        }
        return found;
    }

    /// <summary>
    /// The transform is not among the components, so its type is checked apart. A base type is
    /// satisfied by anything derived from it.
    /// </summary>
    private static bool Has(ObjectNode made, Type wanted) =>
        wanted == typeof(SceneObject) || wanted.IsAssignableFrom(TransformOf(made)) || made.components.Exists(one => wanted.IsAssignableFrom(one.type));
}
