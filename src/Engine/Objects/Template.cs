namespace Engine;

/// <summary>A tree of objects that is made to be copied.</summary>
public class Template(SceneObject prototype) : Asset
{
    public SceneObject prototype { get; } = prototype;
}

/// <summary>The objects of a scene, copied into it each time it loads.</summary>
public class SceneAsset(string path, IReadOnlyList<SceneObject> prototypes) : Asset
{
    /// <summary>What code calls the scene by, such as "Scene/InGame/Title/Title".</summary>
    public string path { get; } = path;

    public IReadOnlyList<SceneObject> prototypes { get; } = prototypes;
}
