namespace Engine;

/// <summary>Brings components to life, has them sleep, and calls the hooks of each frame in the order in which they were enabled.</summary>
internal static class Activity
{
    private sealed class State
    {
        public readonly CallList updates = new(static component => component.OnUpdate());
        public readonly CallList lateUpdates = new(static component => component.OnLateUpdate());
        public readonly List<Component> unstarted = [];
        public readonly List<Component> starting = [];
    }

    private static State state => Session.Get<State>();

    /// <summary>Calls one hook; a fault in it is logged and stops nobody else.</summary>
    public static void Guard<T>(T argument, Action<T> call, Component component)
    {
        try
        {
            call(argument);
        }
        catch (Exception error)
        {
            Log.Error(error, $"{component.GetType().Name} of '{component.sceneObject.path}'");
        }
    }

    /// <summary>Settles whether an object and all below it live, and tells the components of those that changed.</summary>
    public static void Refresh(SceneObject sceneObject)
    {
        var lives = sceneObject.isActive && !sceneObject.isDestroyed && (sceneObject.transform.parent?.sceneObject.isActiveInHierarchy ?? sceneObject.ownScene is { isHeld: false });
        if (lives == sceneObject.isActiveInHierarchy)
            return;
        if (!lives)
        {
            PutToSleep(sceneObject);
            return;
        }
        Mark(sceneObject);
        Create(sceneObject);
        Enable(sceneObject);
    }

    /// <summary>Brings many objects to life together: all are created before the first is enabled.</summary>
    public static void Refresh(IReadOnlyList<SceneObject> roots)
    {
        foreach (var root in roots)
            if (root.isActive && !root.isActiveInHierarchy)
                Mark(root);
        for (var i = 0; i < roots.Count; i++)
            Create(roots[i]);
        for (var i = 0; i < roots.Count; i++)
            Enable(roots[i]);
    }

    public static void Begin(Component component)
    {
        Create(component);
        Enable(component);
    }

    /// <summary>The component's own switch has changed while its object lives.</summary>
    public static void Refresh(Component component)
    {
        if (component.isEnabled)
            Enable(component);
        else
            Disable(component);
    }

    private static void Mark(SceneObject sceneObject)
    {
        sceneObject.isActiveInHierarchy = true;
        foreach (var child in sceneObject.transform.children)
            if (child.sceneObject.isActive && !child.sceneObject.isDestroyed)
                Mark(child.sceneObject);
    }

    private static void Create(SceneObject sceneObject)
    {
        if (!sceneObject.isActiveInHierarchy)
            return;
        for (var i = 0; i < sceneObject.componentList.Count; i++)
            Create(sceneObject.componentList[i]);
        var children = sceneObject.transform.children;
        for (var i = 0; i < children.Count; i++)
            Create(children[i].sceneObject);
    }

    private static void Create(Component component)
    {
        if (component.stage != ComponentStage.New)
            return;
        component.stage = ComponentStage.Created;
        Guard(component, static c => c.OnCreated(), component);
    }

    private static void Enable(SceneObject sceneObject)
    {
        if (!sceneObject.isActiveInHierarchy)
            return;
        for (var i = 0; i < sceneObject.componentList.Count; i++)
            Enable(sceneObject.componentList[i]);
        var children = sceneObject.transform.children;
        for (var i = 0; i < children.Count; i++)
            Enable(children[i].sceneObject);
    }

    private static void Enable(Component component)
    {
        if (!component.isActiveAndEnabled || component.isListed)
            return;
        component.isListed = true;
        if (component.stage == ComponentStage.Created)
            state.unstarted.Add(component);
        if (component.hooks.update)
            state.updates.Add(component);
        if (component.hooks.lateUpdate)
            state.lateUpdates.Add(component);
        Guard(component, static c => c.OnEnabled(), component);
    }

    private static void Disable(Component component)
    {
        if (!component.isListed)
            return;
        component.isListed = false;
        if (component.hooks.update)
            state.updates.Remove(component);
        if (component.hooks.lateUpdate)
            state.lateUpdates.Remove(component);
        Guard(component, static c => c.OnDisabled(), component);
    }

    private static void PutToSleep(SceneObject sceneObject)
    {
        if (!sceneObject.isActiveInHierarchy)
            return;
        sceneObject.isActiveInHierarchy = false;
        for (var i = 0; i < sceneObject.componentList.Count; i++)
        {
            var component = sceneObject.componentList[i];
            component.EndSequences(onlyWhileActive: true);
            Disable(component);
        }
        var children = sceneObject.transform.children;
        for (var i = 0; i < children.Count; i++)
            PutToSleep(children[i].sceneObject);
    }

    /// <summary>Runs the start hooks that are due, also of what comes to life meanwhile.</summary>
    public static void StartAll()
    {
        var (unstarted, starting) = (state.unstarted, state.starting);
        while (unstarted.Count > 0)
        {
            starting.AddRange(unstarted);
            unstarted.Clear();
            foreach (var component in starting)
            {
                // Switched off before its first frame: it starts when it is switched on again.
                if (component.stage != ComponentStage.Created || !component.isListed || Destruction.IsDoomed(component))
                    continue;
                component.stage = ComponentStage.Started;
                Guard(component, static c => c.OnStart(), component);
            }
            starting.Clear();
        }
    }

    public static void UpdateAll() => state.updates.Call();
    public static void LateUpdateAll() => state.lateUpdates.Call();

    /// <summary>The end of a component, its object still being there.</summary>
    public static void End(Component component)
    {
        if (component.isDestroyed)
            return;
        component.EndSequences(onlyWhileActive: false);
        Disable(component);
        if (component.stage is ComponentStage.Created or ComponentStage.Started)
            Guard(component, static c => c.OnDestroyed(), component);
        component.stage = ComponentStage.Destroyed;
        component.DisposeOwned();
        component.isDestroyed = true;
        component.EndSequences(onlyWhileActive: false); // those that its last hooks have started
    }

    /// <summary>Components in the order in which they came. Leaving takes effect at once, coming at the next call.</summary>
    private sealed class CallList(Action<Component> hook)
    {
        private readonly List<Component?> m_components = [];
        private int m_holes;

        public void Add(Component component) => m_components.Add(component);

        public void Remove(Component component)
        {
            var index = m_components.IndexOf(component);
            if (index < 0)
                return;
            m_components[index] = null;
            m_holes++;
        }

        public void Call()
        {
            var count = m_components.Count;
            for (var i = 0; i < count; i++)
                if (m_components[i] is { stage: ComponentStage.Started } component)
                    Guard(component, hook, component);
            if (m_holes == 0)
                return;
            m_components.RemoveAll(static component => component == null);
            m_holes = 0;
        }

    }
}
