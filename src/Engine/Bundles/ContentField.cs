namespace Engine;

using System.Collections.Concurrent;
using System.Reflection;

/// <summary>
/// One field that content fills by name. In components these are the fields marked <see cref="AuthoredAttribute"/>, in tables
/// and their rows also all public ones and the properties that a record declares with its parameters.
/// </summary>
public sealed class ContentField
{
    private static readonly ConcurrentDictionary<Type, ContentField[]> s_fields = new();

    public readonly string name;
    public readonly FieldInfo info;

    private ContentField(string name, FieldInfo info)
    {
        this.name = name;
        this.info = info;
    }

    public Type type => info.FieldType;

    /// <summary>All of them, those of the base classes first. A field hides one of the same name further up.</summary>
    public static ContentField[] Of(Type type) => s_fields.GetOrAdd(type, Collect);

    /// <summary>Content may leave out the "m_" of a private field.</summary>
    public static ContentField? Find(Type type, string name) => Array.Find(Of(type), field => field.name == name) ?? Array.Find(Of(type), field => IsCalled(field, name));

    public static bool IsCalled(ContentField field, string name) =>
        field.name == name || field.name.Length == name.Length + 2 && field.name.StartsWith("m_") && field.name.EndsWith(name);

    /// <summary>What an array or list holds; none for other types.</summary>
    public static Type? ElementOf(Type type) => type.IsArray ? type.GetElementType()
        : type.IsGenericType && (type.GetGenericTypeDefinition() == typeof(List<>) || type.GetGenericTypeDefinition() == typeof(IReadOnlyList<>)) ? type.GenericTypeArguments[0] : null;

    private static ContentField[] Collect(Type type)
    {
        var found = new List<ContentField>();
        var levels = new Stack<Type>();
        for (var level = type; level is not null && level != typeof(object) && level != typeof(EngineObject); level = level.BaseType)
            levels.Push(level);

        foreach (var level in levels)
            foreach (var info in level.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly))
            {
                if (ContentName(info) is not { } name)
                    continue;
                found.RemoveAll(other => other.name == name);
                found.Add(new(name, info));
            }
        return [.. found];
    }

    private static string? ContentName(FieldInfo info)
    {
        if (info.IsDefined(typeof(AuthoredAttribute)))
            return info.Name;
        if (typeof(Component).IsAssignableFrom(info.DeclaringType) || info.IsDefined(typeof(NonSerializedAttribute)))
            return null;
        if (info.IsPublic)
            return info.Name;
        // "<name>k__BackingField" of a property that can be set while the object is made.
        if (info.Name.StartsWith('<') && info.Name.IndexOf('>') is > 1 and var end)
        {
            var name = info.Name[1..end];
            var property = info.DeclaringType!.GetProperty(name, BindingFlags.Instance | BindingFlags.Public | BindingFlags.DeclaredOnly);
            return property?.SetMethod is { IsPublic: true } ? name : null;
        }
        return null;
    }
}
