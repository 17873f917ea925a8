namespace Engine;

/// <summary>What has been destroyed in this frame and goes at its end.</summary>
internal static class Destruction
{
    private sealed class State
    {
        public readonly List<EngineObject> waiting = [];
        public readonly HashSet<EngineObject> doomed = [];
    }

    private static State state => Session.Get<State>();

    public static void Add(EngineObject target)
    {
        if (!state.doomed.Add(target))
            return;
        state.waiting.Add(target);
        if (target is SceneObject sceneObject)
            sceneObject.transform.parent?.OnChildrenChanged();
    }

    /// <summary>Destroyed by itself in this frame.</summary>
    public static bool IsDoomed(SceneObject sceneObject) => state.doomed.Count > 0 && state.doomed.Contains(sceneObject);

    /// <summary>Destroyed in this frame, by itself or with an object above it.</summary>
    public static bool IsDoomed(Component component)
    {
        var doomed = state.doomed;
        if (doomed.Count == 0)
            return false;
        if (doomed.Contains(component))
            return true;
        for (var current = component.transform; current != null; current = current.parent)
            if (doomed.Contains(current.sceneObject))
                return true;
        return false;
    }

    /// <summary>Also takes what the destroyed hooks destroy in turn.</summary>
    public static void Carry()
    {
        var waiting = state.waiting;
        for (var i = 0; i < waiting.Count; i++)
        {
            if (waiting[i] is SceneObject sceneObject)
                End(sceneObject);
            else if (waiting[i] is Component component && !component.isDestroyed)
            {
                Activity.End(component);
                component.sceneObject.componentList.Remove(component);
            }
        }
        waiting.Clear();
        state.doomed.Clear();
    }

    /// <summary>Ends an object and all below it at once: all sequences first, then the hooks, then the objects are gone.</summary>
    public static void End(SceneObject sceneObject)
    {
        if (sceneObject.isDestroyed)
            return;
        EndSequences(sceneObject);
        EndTree(sceneObject);
        sceneObject.transform.Detach();
    }

    private static void EndSequences(SceneObject sceneObject)
    {
        for (var i = 0; i < sceneObject.componentList.Count; i++)
            sceneObject.componentList[i].EndSequences(onlyWhileActive: false);
        foreach (var child in sceneObject.transform.children.ToArray())
            EndSequences(child.sceneObject);
    }

    private static void EndTree(SceneObject sceneObject)
    {
        for (var i = 0; i < sceneObject.componentList.Count; i++)
            Activity.End(sceneObject.componentList[i]);
        foreach (var child in sceneObject.transform.children.ToArray())
            if (child.parent == sceneObject.transform) // a pool may have taken back what it had lent
                EndTree(child.sceneObject);
        sceneObject.isActiveInHierarchy = false;
        sceneObject.isDestroyed = true;
    }
}
