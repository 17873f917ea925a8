namespace Engine;

using System.Numerics;

/// <summary>
/// Sits beside the event system and turns input into pointer events: those of the mouse and of all touches. A derived class
/// can put a pointer of its own in their place and drive it with the same calls: <see cref="Point"/> first, <see cref="Drag"/> last.
/// </summary>
public class PointerModule : Component
{
    private readonly Dictionary<int, PointerEvent> m_pointers = [];
    private readonly List<SceneObject> m_above = [];

    /// <summary>Called once a frame while the event system is on.</summary>
    protected internal virtual void Process()
    {
        CancelLostTouches();
        foreach (var touch in Input.touches)
        {
            var pointer = GetPointer(touch.fingerId);
            Point(pointer, touch.position);
            Hover(pointer);
            if (touch.phase == TouchPhase.Began)
                Press(pointer);
            if (touch.isDown)
            {
                Drag(pointer);
                continue;
            }
            if (touch.phase == TouchPhase.Ended)
                Release(pointer);
            else
                Cancel(pointer);
            if (touch.fingerId != 0)
                Leave(pointer); // a mouse stays where it is, a lifted finger is nowhere
        }

        if (Input.touchCount > 0 && Input.scroll == default)
            return;
        var mouse = GetPointer(0);
        if (Input.touchCount == 0)
        {
            Point(mouse, Input.pointerPosition);
            Hover(mouse);
        }
        Scroll(mouse, Input.scroll);
    }

    /// <summary>The data of one pointer, made on first use.</summary>
    protected PointerEvent GetPointer(int id)
    {
        if (!m_pointers.TryGetValue(id, out var pointer))
            m_pointers[id] = pointer = new(id) { position = Input.pointerPosition };
        return pointer;
    }

    /// <summary>Moves the pointer and finds what lies under it.</summary>
    /// <param name="isMouse">Or a finger, and not the hand of pad and keys.</param>
    protected void Point(PointerEvent pointer, Vector2 position, bool isMouse = true)
    {
        pointer.delta = position - pointer.position;
        pointer.position = position;
        var seen = (position, CanvasSystem.version);
        if (pointer.lastSeen != seen)
        {
            pointer.lastSeen = seen;
            pointer.hit = FindHit(position);
        }
        Sight.Look(position, TargetOf(pointer.hit), isMouse);
    }

    private static SceneObject? FindHit(Vector2 place)
    {
        var hits = Session.Get<List<CanvasHit>>();
        hits.Clear();
        CanvasSystem.Raycast(place, hits, onlyNearest: true);
        return hits.Count > 0 ? hits[0].sceneObject : null;
    }

    private static SceneObject? TargetOf(SceneObject? hit) => PointerRouter.FindHandler(hit, PointerEventKind.Down) ?? PointerRouter.FindHandler(hit, PointerEventKind.Click);

    /// <summary>What a press there would reach now.</summary>
    internal static SceneObject? FindTarget(Vector2 place) => TargetOf(FindHit(place));

    /// <summary>Tells the elements which the pointer has left, and those that it has reached.</summary>
    protected void Hover(PointerEvent pointer) => Enter(pointer, pointer.hit);

    protected void Press(PointerEvent pointer)
    {
        if (!Sight.Press())
        {
            Cancel(pointer); // one that was lost while the system was off
            return;
        }
        pointer.isPressed = true;
        pointer.isDragging = false;
        pointer.pressPosition = pointer.position;
        EventSystem.current?.DeselectUnless(pointer.hit);

        pointer.pressed = TargetOf(pointer.hit);
        pointer.clickable = PointerRouter.FindHandler(pointer.hit, PointerEventKind.Click);
        pointer.dragged = PointerRouter.FindHandler(pointer.hit, PointerEventKind.PotentialDrag);

        PointerRouter.Send(pointer.pressed, PointerEventKind.Down, pointer);
        PointerRouter.Send(pointer.dragged, PointerEventKind.PotentialDrag, pointer);
    }

    /// <summary>Carries a drag on, or begins it when the pointer has gone far enough.</summary>
    protected void Drag(PointerEvent pointer)
    {
        if (!pointer.isPressed || !pointer.dragged.IsAlive())
            return;
        if (!pointer.isDragging)
        {
            var threshold = EventSystem.current?.dragThreshold ?? 0;
            if (Vector2.DistanceSquared(pointer.position, pointer.pressPosition) <= threshold * threshold)
                return;
            pointer.isDragging = true;
            Sight.Aim(); // a list that is pulled brings other rows
            PointerRouter.Send(pointer.dragged, PointerEventKind.BeginDrag, pointer);
            // A list that starts to scroll takes the press away from the button on which the finger stands.
            if (pointer.pressed != pointer.dragged)
                TakePressBack(pointer);
        }
        if (pointer.delta != default)
            PointerRouter.Send(pointer.dragged, PointerEventKind.Drag, pointer);
    }

    protected void Release(PointerEvent pointer)
    {
        if (!pointer.isPressed)
            return;
        PointerRouter.Send(pointer.pressed, PointerEventKind.Up, pointer);
        if (pointer.clickable != null && pointer.clickable == PointerRouter.FindHandler(pointer.hit, PointerEventKind.Click))
            PointerRouter.Send(pointer.clickable, PointerEventKind.Click, pointer);
        else if (pointer.isDragging)
            PointerRouter.Climb(pointer.hit, PointerEventKind.Drop, pointer);
        EndPress(pointer);
    }

    /// <summary>Ends a press that came to nothing: no click, no drop.</summary>
    protected void Cancel(PointerEvent pointer)
    {
        if (!pointer.isPressed)
            return;
        TakePressBack(pointer);
        EndPress(pointer);
    }

    protected void Scroll(PointerEvent pointer, Vector2 steps)
    {
        pointer.scroll = steps;
        if (steps == default)
            return;
        Sight.Aim();
        PointerRouter.Climb(pointer.hit, PointerEventKind.Scroll, pointer);
    }

    /// <summary>The pointer is over nothing any more.</summary>
    protected void Leave(PointerEvent pointer) => Enter(pointer, null);

    private static void EndPress(PointerEvent pointer)
    {
        if (pointer.isDragging)
            PointerRouter.Send(pointer.dragged, PointerEventKind.EndDrag, pointer);
        pointer.isPressed = pointer.isDragging = false;
        pointer.pressed = pointer.dragged = pointer.clickable = null;
    }

    /// <summary>For the pressed element it looks as if the pointer had left before it was lifted, so a button springs back.</summary>
    private static void TakePressBack(PointerEvent pointer)
    {
        var pressed = pointer.pressed;
        (pointer.pressed, pointer.clickable) = (null, null);
        if (pressed == null)
            return;
        if (pointer.entered.Remove(pressed))
        {
            pointer.hasToEnterAgain = true;
            PointerRouter.Send(pressed, PointerEventKind.Exit, pointer);
        }
        PointerRouter.Send(pressed, PointerEventKind.Up, pointer);
    }

    private void Enter(PointerEvent pointer, SceneObject? target)
    {
        var entered = pointer.entered;
        if (!pointer.hasToEnterAgain && (target == null ? entered.Count == 0 : entered.Count > 0 && entered[0] == target))
            return;
        pointer.hasToEnterAgain = false;

        m_above.Clear();
        for (var current = target?.transform; current != null; current = current.parent)
            m_above.Add(current.sceneObject);
        for (var i = 0; i < entered.Count; i++)
            if (!m_above.Contains(entered[i]))
                PointerRouter.Send(entered[i], PointerEventKind.Exit, pointer);
        for (var i = 0; i < m_above.Count; i++)
            if (!entered.Contains(m_above[i]))
                PointerRouter.Send(m_above[i], PointerEventKind.Enter, pointer);
        entered.Clear();
        entered.AddRange(m_above);
    }

    /// <summary>Touches that ended while the event system was off.</summary>
    private void CancelLostTouches()
    {
        foreach (var pointer in m_pointers.Values)
        {
            var isThere = false;
            foreach (var touch in Input.touches)
                isThere |= touch.fingerId == pointer.id;
            if (!isThere)
                Cancel(pointer);
        }
    }
}
