namespace Engine;

using System.Collections.Concurrent;

/// <summary>A way to draw a model. The host knows them by name; one it does not know is drawn as usual.</summary>
public sealed class Shader : Asset
{
    private static readonly ConcurrentDictionary<string, Shader> s_all = new();

    /// <summary>Everything that is not said otherwise: lit by the scene.</summary>
    public static readonly Shader standard = Find("Standard");

    private Shader(string name) => this.name = name;

    public static Shader Find(string name) => s_all.GetOrAdd(name, static name => new(name));
}
