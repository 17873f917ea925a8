namespace Engine;

/// <summary>A thing in a scene: a name, a place in the tree and components that do the work.</summary>
public sealed class SceneObject : EngineObject
{
    private readonly List<Component> m_components = [];
    private bool m_isActive = true;

    /// <summary>Creates an active object in the active scene. Below an element of a canvas it is one too.</summary>
    public SceneObject(string name, Transform? parent = null) : this(name, parent?.CreateEmpty() ?? new Transform(), parent) { }

    public SceneObject(string name, Transform transform, Transform? parent)
    {
        this.name = name;
        this.transform = transform;
        transform.Attach(this);
        if (parent != null)
            transform.SetParent(parent, keepWorldPose: false);
        else
            Scenes.active.AddRoot(this);
        Activity.Refresh(this);
    }

    /// <summary>A part of a template: belongs to no scene, never lives, is only copied.</summary>
    private SceneObject(string name, Transform transform, bool isPrototype)
    {
        this.name = name;
        this.transform = transform;
        transform.Attach(this);
        this.isPrototype = isPrototype;
    }

    public static SceneObject CreatePrototype(string name, Transform transform, SceneObject? parent)
    {
        var prototype = new SceneObject(name, transform, isPrototype: true);
        if (parent != null)
            transform.SetParent(parent.transform, keepWorldPose: false);
        return prototype;
    }

    /// <summary>The copy of an object as it is before anything lives: in no scene yet, without components.</summary>
    private SceneObject(SceneObject source, Transform transform)
    {
        name = source.name;
        tag = source.tag;
        layer = source.layer;
        m_isActive = source.m_isActive;
        this.transform = transform;
        transform.Attach(this);
    }

    internal static SceneObject CreateAsleep(SceneObject source, Transform transform) => new(source, transform);

    public string tag { get; set; } = "";
    public int layer { get; set; }
    public Transform transform { get; }
    public bool isPrototype { get; }

    /// <summary>The scene of the root above this object; none for parts of templates.</summary>
    public Scene? scene => transform.root.sceneObject.ownScene;

    internal Scene? ownScene { get; set; }

    /// <summary>The object's own switch. It lives only while all objects above it are switched on too.</summary>
    public bool isActive => m_isActive;

    public bool isActiveInHierarchy { get; internal set; }

    public IReadOnlyList<Component> components => m_components;

    internal List<Component> componentList => m_components;

    public void SetActive(bool isActive)
    {
        if (m_isActive == isActive || isDestroyed)
            return;
        m_isActive = isActive;
        transform.parent?.OnChildrenChanged();
        if (!isPrototype)
            Activity.Refresh(this);
    }

    /// <summary>Adds a component; its created hook has run when the call returns, if the object is active.</summary>
    public T Add<T>() where T : Component, new()
    {
        var component = new T();
        Add(component);
        return component;
    }

    public Component Add(Type type)
    {
        var component = (Component)Activator.CreateInstance(type)!;
        Add(component);
        return component;
    }

    private void Add(Component component)
    {
        component.Attach(this);
        m_components.Add(component);
        if (isActiveInHierarchy)
            Activity.Begin(component);
    }

    /// <summary>The first component of this class or interface on the object itself.</summary>
    public T? Find<T>() where T : class
    {
        foreach (var component in m_components)
            if (component is T found && !component.isDestroyed)
                return found;
        return null;
    }

    public T Get<T>() where T : class =>
        Find<T>() ?? throw new InvalidOperationException($"'{path}' has no {typeof(T).Name}. Add the component to the object or its template.");

    /// <summary>The first one on the object or below it, depth first.</summary>
    public T? FindInChildren<T>(bool includeInactive = false) where T : class
    {
        if (!includeInactive && !isPrototype && !isActiveInHierarchy)
            return null;
        if (Find<T>() is { } own)
            return own;
        foreach (var child in transform.children)
            if (child.sceneObject.FindInChildren<T>(includeInactive) is { } found)
                return found;
        return null;
    }

    public T GetInChildren<T>(bool includeInactive = false) where T : class => FindInChildren<T>(includeInactive) ??
        throw new InvalidOperationException($"Neither '{path}' nor what is below it has a {typeof(T).Name}. Add the component to the object or its template.");

    /// <summary>The first one on the object or above it.</summary>
    public T? FindInParents<T>() where T : class
    {
        for (var current = transform; current != null; current = current.parent)
            if (current.sceneObject.Find<T>() is { } found)
                return found;
        return null;
    }

    /// <summary>All on the object and below it, in the order of the tree.</summary>
    public List<T> FindAll<T>(bool includeInactive = false) where T : class
    {
        var found = new List<T>();
        Collect(found, includeInactive);
        return found;
    }

    private void Collect<T>(List<T> found, bool includeInactive) where T : class
    {
        if (!includeInactive && !isPrototype && !isActiveInHierarchy)
            return;
        foreach (var component in m_components)
            if (component is T match && !component.isDestroyed)
                found.Add(match);
        foreach (var child in transform.children)
            child.sceneObject.Collect(found, includeInactive);
    }

    /// <summary>A deep copy of a template or of a living object, named after it with "(Clone)".</summary>
    public static SceneObject Copy(SceneObject source, Transform? parent = null) => ObjectCopier.Copy(source, parent, null);

    /// <summary>A copy at a place in the world; its created hooks already see it there.</summary>
    public static SceneObject Copy(SceneObject source, System.Numerics.Vector3 position, System.Numerics.Quaternion rotation, Transform? parent = null) =>
        ObjectCopier.Copy(source, parent, (position, rotation));

    public static SceneObject Copy(Template template, Transform? parent = null) => Copy(template.prototype, parent);

    public static T Copy<T>(T source, Transform? parent = null) where T : Component
    {
        var index = source.sceneObject.m_components.IndexOf(source);
        return (T)(Component)Copy(source.sceneObject, parent).m_components[index];
    }

    /// <summary>Names from the root down, as logs and tests show them.</summary>
    public string path => transform.parent is { } parent ? parent.sceneObject.path + "/" + name : name;
}
