namespace Engine;

using R3;

/// <summary>
/// A rectangle of a canvas that notices others: icons that are dragged over a place. It is the element's own rectangle unless
/// a size is set. Which areas are meant is told by the tags of their objects.
/// </summary>
public sealed class TriggerArea : Component
{
    [Authored] private System.Numerics.Vector2 m_size;

    private readonly Subject<TriggerArea> m_entered = new();
    private readonly Subject<TriggerArea> m_stayed = new();
    private readonly Subject<TriggerArea> m_exited = new();

    /// <summary>Around the element's pivot; 0 takes the element's own rectangle.</summary>
    public System.Numerics.Vector2 size { get => m_size; set => m_size = value; }

    public string tag => sceneObject.tag;

    public Observable<TriggerArea> entered => m_entered;

    /// <summary>In every frame for each area that overlaps. The one that is covered most comes last.</summary>
    public Observable<TriggerArea> stayed => m_stayed;

    /// <summary>Also when the other one is switched off or destroyed.</summary>
    public Observable<TriggerArea> exited => m_exited;
}
