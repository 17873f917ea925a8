namespace Engine;

using R3;

/// <summary>
/// What pointers do to an element, as streams. They can be asked for on any element at any time, and only the events that
/// somebody asked for stop here; all others climb on. Entering and leaving reach all above.
/// </summary>
public sealed class PointerEvents : Component
{
    private readonly Subject<PointerEvent>?[] m_streams = new Subject<PointerEvent>?[Enum.GetValues<PointerEventKind>().Length];

    /// <summary>Those of an element, which get attached when it has none yet.</summary>
    public static PointerEvents Of(SceneObject sceneObject) => sceneObject.Find<PointerEvents>() ?? sceneObject.Add<PointerEvents>();

    public Observable<PointerEvent> entered => this[PointerEventKind.Enter];
    public Observable<PointerEvent> exited => this[PointerEventKind.Exit];
    public Observable<PointerEvent> pressed => this[PointerEventKind.Down];
    public Observable<PointerEvent> released => this[PointerEventKind.Up];
    public Observable<PointerEvent> clicked => this[PointerEventKind.Click];
    public Observable<PointerEvent> dragBegan => this[PointerEventKind.BeginDrag];
    public Observable<PointerEvent> dragged => this[PointerEventKind.Drag];
    public Observable<PointerEvent> dragEnded => this[PointerEventKind.EndDrag];
    public Observable<PointerEvent> dropped => this[PointerEventKind.Drop];
    public Observable<PointerEvent> scrolled => this[PointerEventKind.Scroll];

    public Observable<PointerEvent> this[PointerEventKind kind] => m_streams[(int)kind] ??= new();

    /// <summary>Who hears of any part of a drag takes it.</summary>
    internal bool Handles(PointerEventKind kind) => m_streams[(int)kind] != null
        || kind == PointerEventKind.PotentialDrag && (Handles(PointerEventKind.BeginDrag) || Handles(PointerEventKind.Drag) || Handles(PointerEventKind.EndDrag));

    internal void Send(PointerEventKind kind, PointerEvent pointer) => m_streams[(int)kind]?.OnNext(pointer);
}

public enum PointerEventKind { Enter, Exit, Down, Up, Click, PotentialDrag, BeginDrag, Drag, EndDrag, Drop, Scroll }
