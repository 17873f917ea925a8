namespace Engine;

using R3;

/// <summary>The scenes that are loaded, and the one that new objects belong to.</summary>
public static class Scenes
{
    public const string KEPT_NAME = "DontDestroyOnLoad";

    private sealed class State
    {
        public readonly List<Scene> loaded = [];
        public readonly Dictionary<string, SceneAsset> known = [];
        public readonly List<SceneLoad> loading = [];
        public readonly List<SceneUnload> unloading = [];
        public readonly Subject<Scene> wasLoaded = new();
        public readonly Subject<Scene> wasUnloaded = new();
        public readonly Scene kept = new(KEPT_NAME) { isLoaded = true };
        public Scene active;

        public State() => active = kept;
    }

    private static State state => Session.Get<State>();

    /// <summary>All objects of the scene are created, none has started.</summary>
    public static Observable<Scene> wasLoaded => state.wasLoaded;

    /// <summary>All objects of the scene are gone.</summary>
    public static Observable<Scene> wasUnloaded => state.wasUnloaded;

    public static Scene active { get => state.active; private set => state.active = value; }
    public static IReadOnlyList<Scene> loaded => state.loaded;

    public static void SetActive(Scene scene) => active = scene;

    public static Scene? Find(string path)
    {
        foreach (var scene in state.loaded)
            if (scene.path == path)
                return scene;
        return null;
    }

    /// <summary>Makes a scene known by its path; a bundle does this when it opens.</summary>
    public static void Register(SceneAsset asset) => state.known[asset.path] = asset;

    public static void Unregister(SceneAsset asset)
    {
        if (state.known.GetValueOrDefault(asset.path) == asset)
            state.known.Remove(asset.path);
    }

    /// <summary>
    /// Loads a scene beside those that are there; null when no open bundle holds it. With activation held back the objects
    /// come to life in the frame after <see cref="SceneLoad.isAllowed"/> is set.
    /// </summary>
    public static SceneLoad? LoadAsync(string path, bool isAllowed = true)
    {
        if (!state.known.TryGetValue(path, out var asset))
            return null;
        _ = asset.isReady; // Has it read from now on.
        var load = new SceneLoad(asset) { isAllowed = isAllowed };
        state.loading.Add(load);
        return load;
    }

    /// <summary>Destroys a scene's objects at the end of the frame.</summary>
    public static SceneUnload UnloadAsync(Scene scene)
    {
        var unload = new SceneUnload(scene);
        state.unloading.Add(unload);
        return unload;
    }

    /// <summary>Takes the root above an object out of its scene, so that it outlives it.</summary>
    public static void Keep(SceneObject sceneObject)
    {
        var root = sceneObject.transform.root.sceneObject;
        if (root.ownScene == state.kept)
            return;
        root.ownScene?.RemoveRoot(root);
        state.kept.AddRoot(root);
    }

    /// <summary>All roots that live in any scene, in a stable order.</summary>
    public static IEnumerable<Transform> AllRoots() => state.kept.roots.Concat(state.loaded.Where(static scene => !scene.isHeld).SelectMany(static scene => scene.roots));

    /// <summary>All active objects with a tag, in the order of the tree.</summary>
    public static List<SceneObject> FindAllWithTag(string tag)
    {
        var found = new List<SceneObject>();
        foreach (var root in AllRoots())
            Collect(root);
        return found;

        void Collect(Transform transform)
        {
            if (!transform.sceneObject.isActiveInHierarchy)
                return;
            if (transform.sceneObject.tag == tag)
                found.Add(transform.sceneObject);
            foreach (var child in transform.children)
                Collect(child);
        }
    }

    /// <summary>An object by its names from the root down, also a sleeping one.</summary>
    public static SceneObject? Find(string rootName, string pathBelow)
    {
        foreach (var root in AllRoots())
            if (root.sceneObject.name == rootName)
                return (pathBelow.Length == 0 ? root : root.FindChild(pathBelow))?.sceneObject;
        return null;
    }

    /// <summary>The beginning of a frame: scenes that are ready get their objects, and those that may, come to life.</summary>
    internal static void Arrive()
    {
        var loading = state.loading;
        for (var i = 0; i < loading.Count; i++)
        {
            var load = loading[i];
            if (!load.isReady && load.asset.isReady)
            {
                ObjectCopier.CopyInto(load.scene, load.asset.prototypes);
                state.loaded.Add(load.scene);
                load.isReady = true;
            }
            if (!load.isAllowed || !load.isReady)
                continue;
            loading.RemoveAt(i--);
            load.scene.isHeld = false;
            load.scene.isLoaded = true;
            Activity.Refresh([.. load.scene.roots.Select(static root => root.sceneObject)]);
            load.isDone = true;
            state.wasLoaded.OnNext(load.scene);
        }
    }

    /// <summary>The end of a frame.</summary>
    internal static void Depart()
    {
        var unloading = state.unloading;
        for (var i = 0; i < unloading.Count; i++)
        {
            var scene = unloading[i].scene;
            while (scene.rootTransforms.Count > 0)
                Destruction.End(scene.rootTransforms[^1].sceneObject);
            scene.isLoaded = false;
            state.loaded.Remove(scene);
            if (active == scene)
                active = state.loaded.Count > 0 ? state.loaded[^1] : state.kept;
            unloading[i].isDone = true;
            state.wasUnloaded.OnNext(scene);
        }
        unloading.Clear();
    }

    internal static void EndAll()
    {
        foreach (var root in AllRoots().Reverse().ToArray())
            Destruction.End(root.sceneObject);
    }
}

/// <summary>A scene on its way.</summary>
public sealed class SceneLoad(SceneAsset asset)
{
    internal SceneAsset asset { get; } = asset;
    public Scene scene { get; } = new(asset.path) { isHeld = true };

    /// <summary>The objects are made and wait only for <see cref="isAllowed"/>.</summary>
    public bool isReady { get; internal set; }

    public bool isAllowed { get; set; }
    public bool isDone { get; internal set; }
}

public sealed class SceneUnload(Scene scene)
{
    internal Scene scene { get; } = scene;
    public bool isDone { get; internal set; }
}
