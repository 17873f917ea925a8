namespace Engine;

/// <summary>A set of objects that come and go together.</summary>
public sealed class Scene(string path)
{
    public string path { get; } = path;

    /// <summary>The last part of the path.</summary>
    public string name { get; } = path[(path.LastIndexOf('/') + 1)..];

    public bool isLoaded { get; internal set; }

    /// <summary>The objects are there, but wait for the scene to be activated.</summary>
    internal bool isHeld { get; set; }

    internal List<Transform> rootTransforms { get; } = [];

    public IReadOnlyList<Transform> roots => rootTransforms;

    internal void AddRoot(SceneObject sceneObject)
    {
        Place(sceneObject);
        Activity.Refresh(sceneObject);
    }

    /// <summary>Adds a root without bringing it to life.</summary>
    internal void Place(SceneObject sceneObject)
    {
        sceneObject.ownScene = this;
        rootTransforms.Add(sceneObject.transform);
    }

    internal void RemoveRoot(SceneObject sceneObject)
    {
        rootTransforms.Remove(sceneObject.transform);
        sceneObject.ownScene = null;
    }
}
