namespace Engine;

using System.Numerics;
using R3;

/// <summary>
/// A rectangle of a canvas that notices others: icons that are dragged over a place. It is the element's own rectangle unless
/// a size is set. Which areas are meant is told by the tags of their objects.
/// </summary>
public sealed class TriggerArea : Component
{
    [Authored] private Vector2 m_size;

    private Subject<TriggerArea>? m_entered, m_stayed, m_exited;

    /// <summary>Those that are switched on.</summary>
    public static IReadOnlyList<TriggerArea> all => Session.Get<TriggerAreas>().all;

    /// <summary>Around the element's pivot; 0 takes the element's own rectangle.</summary>
    public Vector2 size { get => m_size; set => m_size = value; }

    public string tag => sceneObject.tag;

    /// <summary>It waits for what is being dragged.</summary>
    public bool isWaiting { get; set; }

    public Observable<TriggerArea> entered => m_entered ??= new();

    /// <summary>In every frame for each area that overlaps. The one that is covered most comes last.</summary>
    public Observable<TriggerArea> stayed => m_stayed ??= new();

    /// <summary>Also when one of both is switched off or destroyed.</summary>
    public Observable<TriggerArea> exited => m_exited ??= new();

    public Rect screenRect
    {
        get
        {
            var element = (RectTransform)transform;
            if (m_size == default)
                return element.screenRect;
            var scale = transform.lossyScale;
            var scaled = Vector2.Abs(m_size * new Vector2(scale.X, scale.Y));
            return new(element.ToScreen(default) - scaled / 2, scaled);
        }
    }

    /// <summary>Each frame begins with it. Whoever has moved an area since, and can't wait for the next one, calls it again.</summary>
    public static void CompareAll() => Session.Get<TriggerAreas>().Compare();

    internal bool hasListeners => m_entered != null || m_stayed != null || m_exited != null;

    internal void SendEnter(TriggerArea other) => m_entered?.OnNext(other);
    internal void SendStay(TriggerArea other) => m_stayed?.OnNext(other);
    internal void SendExit(TriggerArea other) => m_exited?.OnNext(other);

    protected internal override void OnEnabled() => Session.Get<TriggerAreas>().Add(this);
    protected internal override void OnDisabled() => Session.Get<TriggerAreas>().Remove(this);
}
