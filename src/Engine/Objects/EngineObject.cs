namespace Engine;

using System.Diagnostics.CodeAnalysis;

/// <summary>
/// Whatever can be destroyed: scene objects, components and assets. Who keeps a reference asks <see cref="Lifetime.IsAlive"/>
/// before using it.
/// </summary>
public abstract class EngineObject
{
    private static int s_lastId;

    private int m_id;

    /// <summary>Unique and constant for the life of the object, never -1.</summary>
    /// <remarks>Given on the first question, since assets are made on other threads too.</remarks>
    public int id => m_id != 0 ? m_id : m_id = Interlocked.Increment(ref s_lastId);

    public virtual string name { get; set; } = "";

    public bool isDestroyed { get; internal set; }

    /// <summary>
    /// Takes effect at the end of the frame. Until then handlers go on and the object is still found; what has not started
    /// by then never starts.
    /// </summary>
    public static void Destroy(EngineObject? target)
    {
        if (!target.IsAlive())
            return;
        switch (target)
        {
            case SceneObject sceneObject:
                Destruction.Add(sceneObject);
                break;
            case Component component:
                Destruction.Add(component);
                break;
            default:
                target.isDestroyed = true;
                break;
        }
    }

    public override string ToString() => name;
}

/// <summary>What comes out of a bundle and is shared by all who load it.</summary>
public abstract class Asset : EngineObject
{
    /// <summary>Releases what the asset holds outside the managed heap. Called when its bundle closes with its assets.</summary>
    public virtual void Unload() => isDestroyed = true;
}

public static class Lifetime
{
    /// <summary>False for null and for what has been destroyed.</summary>
    public static bool IsAlive([NotNullWhen(true)] this EngineObject? target) => target is { isDestroyed: false };
}
