namespace Engine;

/// <summary>What has been destroyed in this frame and goes at its end.</summary>
internal static class Destruction
{
    private static readonly List<EngineObject> s_waiting = [];
    private static readonly HashSet<EngineObject> s_doomed = [];

    public static void Add(EngineObject target)
    {
        if (!s_doomed.Add(target))
            return;
        s_waiting.Add(target);
        if (target is SceneObject sceneObject)
            sceneObject.transform.parent?.OnChildrenChanged();
    }

    /// <summary>Destroyed by itself in this frame.</summary>
    public static bool IsDoomed(SceneObject sceneObject) => s_doomed.Count > 0 && s_doomed.Contains(sceneObject);

    /// <summary>Destroyed in this frame, by itself or with an object above it.</summary>
    public static bool IsDoomed(Component component)
    {
        if (s_doomed.Count == 0)
            return false;
        if (s_doomed.Contains(component))
            return true;
        for (var current = component.transform; current != null; current = current.parent)
            if (s_doomed.Contains(current.sceneObject))
                return true;
        return false;
    }

    /// <summary>Also takes what the destroyed hooks destroy in turn.</summary>
    public static void Carry()
    {
        for (var i = 0; i < s_waiting.Count; i++)
        {
            if (s_waiting[i] is SceneObject sceneObject)
                End(sceneObject);
            else if (s_waiting[i] is Component component && !component.isDestroyed)
            {
                Activity.End(component);
                component.sceneObject.componentList.Remove(component);
            }
        }
        s_waiting.Clear();
        s_doomed.Clear();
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

    public static void Reset()
    {
        s_waiting.Clear();
        s_doomed.Clear();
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
            EndTree(child.sceneObject);
        sceneObject.isActiveInHierarchy = false;
        sceneObject.isDestroyed = true;
    }
}
