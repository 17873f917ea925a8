namespace Engine;

using System.Numerics;

/// <summary>Hands out what pointers do to the elements of all canvases. While it is switched off, no element hears of anything.</summary>
public sealed class EventSystem : Component
{
    private static List<EventSystem> enabled => Session.Get<List<EventSystem>>();
    private SceneObject? m_selected;

    /// <summary>The one that works now; none while it is switched off.</summary>
    public static EventSystem? current => enabled.Count > 0 ? enabled[^1] : null;

    /// <summary>How far a pressed pointer has to go before it drags.</summary>
    [Authored] public float dragThreshold = 10;

    /// <summary>The element that takes the keys.</summary>
    public SceneObject? selected
    {
        get => m_selected.IsAlive() ? m_selected : null;
        set
        {
            var old = selected;
            if (old == value)
                return;
            m_selected = value;
            old?.Find<ISelectable>()?.OnDeselected();
            value?.Find<ISelectable>()?.OnSelected();
        }
    }

    /// <summary>A press anywhere else ends the choice.</summary>
    internal void DeselectUnless(SceneObject? pressed)
    {
        if (selected is { } old && pressed?.transform.IsWithin(old.transform) != true)
            selected = null;
    }

    /// <summary>All elements under a point of the screen, the nearest first.</summary>
    public List<CanvasHit> RaycastAll(Vector2 position)
    {
        var hits = new List<CanvasHit>();
        CanvasSystem.Raycast(position, hits);
        return hits;
    }

    /// <summary>All elements that would take a press somewhere, for players who go from one to the next without a pointer.</summary>
    public List<RectTransform> FindPressable()
    {
        var found = new List<RectTransform>();
        foreach (var touchable in CanvasSystem.FindTouchable())
            if ((PointerRouter.FindHandler(touchable, PointerEventKind.Down) ?? PointerRouter.FindHandler(touchable, PointerEventKind.Click)) is { transform: RectTransform element } && !found.Contains(element))
                found.Add(element);
        return found;
    }

    protected internal override void OnEnabled() => enabled.Add(this);
    protected internal override void OnDisabled() => enabled.Remove(this);

    /// <summary>Called once a frame by the game loop.</summary>
    internal static void Update()
    {
        if (current is not { } system)
        {
            Sight.Lose();
            return;
        }
        system.Find<PointerModule>()?.Process();
        if (Input.GetKeyDown(Key.Enter))
            system.selected?.Find<ISelectable>()?.OnSubmit();
    }
}
