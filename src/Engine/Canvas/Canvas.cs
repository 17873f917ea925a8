namespace Engine;

/// <summary>
/// Makes the elements below it visible. One that has no canvas above it is the whole screen. The sorting order of root
/// canvases, and of those inside that set their own, decides what is drawn and touched first; then the later element does.
/// </summary>
public sealed class Canvas : Component
{
    [Authored] private int m_sortingOrder;
    [Authored] private bool m_overridesSorting;
    [Authored] private RenderMode m_renderMode;
    [Authored] private Camera? m_camera;

    /// <summary>Counts for a root canvas, and for one inside that <see cref="overridesSorting"/>.</summary>
    public int sortingOrder { get => m_sortingOrder; set => Set(ref m_sortingOrder, value); }

    public bool overridesSorting { get => m_overridesSorting; set => Set(ref m_overridesSorting, value); }

    /// <summary>For those who ask: every canvas shares the space of the screen, whatever is set here.</summary>
    public RenderMode renderMode { get => m_renderMode; set => m_renderMode = value; }
    public Camera? camera { get => m_camera; set => m_camera = value; }

    public bool isRoot => Above(transform.parent) == null;

    /// <summary>The nearest canvas on an object or above it, switched on or not.</summary>
    public static Canvas? Above(Transform? transform) => transform?.sceneObject.FindInParents<Canvas>();

    protected internal override void OnEnabled()
    {
        CanvasSystem.Add(this);
        transform.MarkStale();
    }

    protected internal override void OnDisabled() => CanvasSystem.Remove(this);

    private void Set<T>(ref T field, T value)
    {
        field = value;
        CanvasSystem.OnTreeChanged();
    }
}

public enum RenderMode { ScreenOverlay, ScreenCamera, World }
