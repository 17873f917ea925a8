namespace Content.Values;

using Engine;

// What content says, checked against the types it fills but not yet bytes: numbers, texts, vectors and colours stand for
// themselves, records and lists are these.

/// <summary>An object with the fields that content fills; the others keep what their class gives them.</summary>
public sealed record RecordValue(Type type, Place place, IReadOnlyList<(ContentField field, object? value)> fields);

/// <summary>An array or a list.</summary>
public sealed record ListValue(Type element, IReadOnlyList<object?> items);

/// <summary>Another asset. Whether it exists is seen when everything is built.</summary>
public sealed record AssetReference(string bundle, string name, Type type, Place place);

/// <summary>An object of the same tree, by its number.</summary>
public sealed record ObjectReference(int number);

/// <summary>An object of another template, by the names down from its root, which are empty for the root itself.</summary>
public sealed record TemplatePart(AssetReference template, string path, Type type);
