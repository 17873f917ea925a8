namespace Content.Values;

using System.Reflection;

/// <summary>Finds the classes of engine and game that content names.</summary>
public static class ContentTypes
{
    /// <summary>Engine, game, the compiler itself and the program that runs, which may be a test with tables of its own.</summary>
    public static readonly Assembly[] assemblies =
        [.. new[] { typeof(Engine.DataAsset).Assembly, Assembly.Load("Game"), typeof(ContentTypes).Assembly, Assembly.GetEntryAssembly()! }.Distinct()];

    private static readonly ILookup<string, Type> s_types = assemblies.SelectMany(one => one.GetTypes())
        .Where(type => !type.Name.StartsWith('<')).ToLookup(type => type.Name);

    /// <summary>By its name, or with its namespace in front where several types share the name.</summary>
    public static Type? Find(string name, Type wanted, out string problem)
    {
        var found = s_types[name[(name.LastIndexOf('.') + 1)..]]
            .Where(type => wanted.IsAssignableFrom(type) && !type.IsAbstract && (type.Name == name || type.FullName!.Replace('+', '.') == name)).ToList();
        problem = found.Count > 1 ? $"Several types are called {name}. Write one of {string.Join(", ", found.Select(type => type.FullName))}."
            : found.Count == 0 ? $"There is no {wanted.Name} called '{name}'. Correct the name or write the class." : "";
        return found.Count == 1 ? found[0] : null;
    }

    public static string NamesOf(Type wanted) =>
        string.Join(", ", s_types.SelectMany(types => types).Where(type => wanted.IsAssignableFrom(type) && !type.IsAbstract).Select(type => type.Name).Order());
}
