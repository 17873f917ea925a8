namespace Engine;

/// <summary>Brings one event to the components of an element that handle it.</summary>
internal static class PointerRouter
{
    /// <summary>The first element from here up that handles the event.</summary>
    public static SceneObject? FindHandler(SceneObject? from, PointerEventKind kind)
    {
        for (var current = from.IsAlive() ? from.transform : null; current != null; current = current.parent)
            foreach (var component in current.sceneObject.componentList)
                if (Hears(component) && Handles(component, kind))
                    return current.sceneObject;
        return null;
    }

    /// <summary>Sends the event to the first element from here up that handles it, and returns that element.</summary>
    public static SceneObject? Climb(SceneObject? from, PointerEventKind kind, PointerEvent pointer)
    {
        var handler = FindHandler(from, kind);
        Send(handler, kind, pointer);
        return handler;
    }

    /// <summary>To this element only. One that is gone or switched off hears nothing.</summary>
    public static void Send(SceneObject? target, PointerEventKind kind, PointerEvent pointer)
    {
        if (!target.IsAlive())
            return;
        // A handler may add or remove components.
        for (var i = 0; i < target.components.Count; i++)
        {
            var component = target.components[i];
            if (Hears(component) && Handles(component, kind))
                Activity.Guard((component, kind, pointer), static call => Tell(call.component, call.kind, call.pointer), component);
        }
    }

    private static bool Hears(Component component) => component.isActiveAndEnabled && component.stage == ComponentStage.Started;

    private static bool Handles(Component component, PointerEventKind kind) => kind switch
    {
        _ when component is PointerEvents events => events.Handles(kind),
        PointerEventKind.Down => component is IPointerDown,
        PointerEventKind.Click => component is IPointerClick,
        PointerEventKind.Scroll => component is IPointerScroll,
        PointerEventKind.Enter or PointerEventKind.Exit or PointerEventKind.Up or PointerEventKind.Drop => false,
        _ => component is IPointerDrag,
    };

    private static void Tell(Component component, PointerEventKind kind, PointerEvent pointer)
    {
        if (component is PointerEvents events)
        {
            events.Send(kind, pointer);
            return;
        }
        switch (kind)
        {
            case PointerEventKind.Down: ((IPointerDown)component).OnPointerDown(pointer); break;
            case PointerEventKind.Click: ((IPointerClick)component).OnPointerClick(pointer); break;
            case PointerEventKind.PotentialDrag: ((IPointerDrag)component).OnInitializePotentialDrag(pointer); break;
            case PointerEventKind.BeginDrag: ((IPointerDrag)component).OnBeginDrag(pointer); break;
            case PointerEventKind.Drag: ((IPointerDrag)component).OnDrag(pointer); break;
            case PointerEventKind.EndDrag: ((IPointerDrag)component).OnEndDrag(pointer); break;
            case PointerEventKind.Scroll: ((IPointerScroll)component).OnScroll(pointer); break;
        }
    }
}
