namespace Engine;

/// <summary>The name under which a type is written into a bundle: "Namespace.Type, Assembly", without versions.</summary>
public static class ContentTypeName
{
    public static string Of(Type type) => $"{type.FullName}, {type.Assembly.GetName().Name}";

    public static Type Find(string name) => Type.GetType(name) ??
        throw new InvalidDataException($"The bundles hold data for '{name}', which this program lacks. Build the content again.");
}
