namespace Engine;

/// <summary>A way to draw a model. The host knows them by name; one it does not know is drawn as usual.</summary>
public sealed class Shader : Asset
{
    private static readonly Dictionary<string, Shader> s_all = [];

    /// <summary>Everything that is not said otherwise: lit by the scene.</summary>
    public static readonly Shader standard = Find("Standard");

    private Shader(string name) => this.name = name;

    public static Shader Find(string name)
    {
        if (!s_all.TryGetValue(name, out var shader))
            s_all[name] = shader = new Shader(name);
        return shader;
    }
}
