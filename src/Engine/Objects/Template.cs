namespace Engine;

/// <summary>A tree of objects that is made to be copied.</summary>
public class Template(SceneObject prototype) : Asset, IBundled<Template>
{
    public SceneObject prototype { get; } = prototype;

    public static Template Load(AssetData data)
    {
        Template? template = null;
        ObjectTreeReader.Read(data, roots => data.Publish(template = new(roots[0])));
        return template!;
    }
}

/// <summary>The objects of a scene, copied into it each time it loads.</summary>
public class SceneAsset(string path, IReadOnlyList<SceneObject> prototypes) : Asset, IBundled<SceneAsset>
{
    /// <summary>What code calls the scene by, such as "Scene/InGame/Title/Title".</summary>
    public string path { get; } = path;

    public virtual IReadOnlyList<SceneObject> prototypes { get; } = prototypes;

    /// <summary>Whether the prototypes are there. Asked in every frame from the moment on when the scene is called for.</summary>
    public virtual bool isReady => true;

    public static SceneAsset Load(AssetData data)
    {
        SceneAsset? scene = null;
        ObjectTreeReader.Read(data, roots => data.Publish(scene = new(data.name, roots)));
        return scene!;
    }
}
