namespace Content.Values;

using Engine;


// What content says, checked against the types it fills but not yet bytes: numbers, texts, vectors and colours stand for
// themselves, records and lists are these.

/// <summary>An object with the fields that content fills; the others keep what their class gives them.</summary>
public sealed record RecordValue(Type type, Place place, IReadOnlyList<(ContentField field, object? value)> fields);

/// <summary>An array or a list.</summary>
public sealed record ListValue(Type element, IReadOnlyList<object?> items);
