namespace Kelvo;

/// <summary>
/// Lets an icon be tapped, held, tapped twice, dragged and dropped on other trigger areas, by finger, mouse and pad. The screen
/// decides what each of them means. The icon needs a size of its own, as it changes its parent while it is dragged. From being lifted
/// until it has been dropped, and while it flies, it holds the player: what a screen does between and afterwards the screen holds itself.
/// </summary>
public sealed class IconController : Component
{
    /// <summary>A pointer that stays this near to where it was pressed, to each side, has not moved.</summary>
    private const float INTERVAL_VALUE = 50;

    private const float PUSHING_TIME = 0.01f;
    private const float TWEEN_TIME = 0.15f;
    private const float LONG_PRESS_TIME = 0.5f;

    /// <summary>Whoever holds a key looks for the arrow meanwhile.</summary>
    private const float LONG_KEY_TIME = 1;

    /// <summary>After each release nothing can be dragged or held for so long.</summary>
    private const float LOCK_DRAG_TIME = 0.5f;

    private readonly Subject<Unit> m_pointerDown = new();
    private readonly Subject<Unit> m_pointerUp = new();
    private readonly Subject<Unit> m_startDrag = new();
    private readonly Subject<Unit> m_drag = new();
    private readonly Subject<TriggerArea?> m_endDrag = new();
    private readonly Subject<Unit> m_showStatus = new();
    private readonly Subject<Unit> m_startLongPress = new();
    private readonly Subject<Unit> m_longPress = new();
    private readonly Subject<Unit> m_endLongPress = new();
    private readonly Subject<Unit> m_doubleTap = new();
    private readonly Subject<TriggerArea> m_triggerEnter = new();
    private readonly Subject<TriggerArea> m_triggerExit = new();
    private readonly Subject<TriggerArea> m_triggerStay = new();

    [Authored] private Transform? m_operationField;

    private Transform? m_iconParent;
    private int m_defaultSibling = -1;
    private bool m_isUseWorldPoint;

    private TriggerArea? m_stayOther;
    private Vector3 m_pointDownPosition;
    private int m_pointDownFrame;
    private bool m_isDown;
    private bool m_isTracked;
    private bool m_isDragging;
    private bool m_isLongPress;
    private float m_totalTime;
    private float m_lockTime;
    private readonly DoubleTap m_taps = new();

    public Observable<Unit> OnPointerDownObservable => m_pointerDown;
    public Observable<Unit> OnPointerUpObservable => m_pointerUp;
    public Observable<Unit> OnStartDragObservable => m_startDrag;
    public Observable<Unit> OnDragObservable => m_drag;

    /// <summary>Tells what the icon was dropped on, if anything.</summary>
    public Observable<TriggerArea?> OnEndDragObservable => m_endDrag;

    /// <summary>The icon has the player's attention: a drag begins, or it was pressed and can't be dragged.</summary>
    public Observable<Unit> OnShowStatusObservable => m_showStatus;

    public Observable<Unit> OnStartLongPressObservable => m_startLongPress;

    /// <summary>In every frame while the icon is held.</summary>
    public Observable<Unit> OnLongPressObservable => m_longPress;

    public Observable<Unit> OnEndLongPressObservable => m_endLongPress;
    public Observable<Unit> OnDoubleTapObservable => m_doubleTap;
    public Observable<TriggerArea> OnTriggerEnterOtherObservable => m_triggerEnter;
    public Observable<TriggerArea> OnTriggerExitOtherObservable => m_triggerExit;
    public Observable<TriggerArea> OnTriggerStayOtherObservable => m_triggerStay;

    /// <summary>What it would fall on if it were let go now.</summary>
    public TriggerArea? dropTarget => m_stayOther.IsAlive() ? m_stayOther : null;

    public bool isPossibleDrag { get; private set; } = true;
    public bool isPossibleTap { get; private set; } = true;

    /// <summary>The icon can be neither dragged nor held for now; it is let go by itself.</summary>
    public bool isLockDrag { get; private set; }

    /// <summary>Presses are ignored.</summary>
    public bool isStartCook { get; private set; }

    /// <summary>It can be touched while this answers; always if there is none.</summary>
    internal IButtonGround? ground { get; set; }

    private bool isFree => ground is not { isAnswering: false };
    private Hold? m_carried;

    public void SetPossibleDrag(bool isPossible) => isPossibleDrag = isPossible;
    public void SetPossibleTap(bool isPossible) => isPossibleTap = isPossible;
    public void SetLockDrag(bool isLocked) => isLockDrag = isLocked;
    public void SetStartCook(bool isStarted) => isStartCook = isStarted;

    /// <summary>Says where icons go while they are dragged or fly: above all others.</summary>
    public void Setup(Transform operationField) => m_operationField = operationField;

    /// <summary>To be called once, while the icon is in its place.</summary>
    /// <param name="isUseWorldPoint">The icon stands in the world and not on a canvas.</param>
    public void Initialize(bool isUseWorldPoint = false)
    {
        m_isUseWorldPoint = isUseWorldPoint;
        m_iconParent = transform.parent;
        m_defaultSibling = transform.siblingIndex;

        var pointers = PointerEvents.Of(sceneObject);
        pointers.pressed.Subscribe(_ => Press()).AddTo(this);
        pointers.released.Subscribe(pointer => LetGo(new(pointer.position, 0))).AddTo(this);
        var area = Find<TriggerArea>() ?? sceneObject.Add<TriggerArea>();
        area.entered.Subscribe(m_triggerEnter.OnNext).AddTo(this);
        area.stayed.Subscribe(other =>
        {
            m_stayOther = other;
            m_triggerStay.OnNext(other);
        }).AddTo(this);
        area.exited.Subscribe(other =>
        {
            if (m_stayOther == other)
                m_stayOther = null;
            m_triggerExit.OnNext(other);
        }).AddTo(this);
    }

    /// <summary>Lifts the icon above all others.</summary>
    public void SetAsLastSibling()
    {
        if (m_operationField != null)
            transform.SetParent(m_operationField);
        transform.SetAsLastSibling();
    }

    /// <summary>Puts the icon back where it belongs.</summary>
    public void SetAsDefaultSibling(bool isSetPosition)
    {
        transform.SetParent(m_iconParent);
        transform.siblingIndex = m_defaultSibling;
        if (isSetPosition)
            transform.localPosition = Vector3.Zero;
    }

    /// <summary>Has the icon fly somewhere; then it belongs to its own place again.</summary>
    public void PlayTweenAnimation(Vector3 position, bool isLocal, Action? callback, bool isSetPosition)
    {
        SetAsLastSibling();
        var flight = Own(Controls.Hold(ground?.opener ?? this)); // in the name of whoever has opened the screen, else its own buttons would go on
        if (isLocal)
            Tweens.MoveLocal(transform, position, TWEEN_TIME, completed: Arrive, isUnscaled: true);
        else
            Tweens.Move(transform, position, TWEEN_TIME, completed: Arrive, isUnscaled: true);

        void Arrive()
        {
            callback?.Invoke();
            SetAsDefaultSibling(isSetPosition);
            flight.Dispose();
            Disown(flight);
        }
    }

    /// <summary>The same for a sequence that goes on when the icon is there.</summary>
    public async Flow Fly(Vector3 position, bool isSetPosition = true)
    {
        var isThere = false;
        PlayTweenAnimation(position, isLocal: false, () => isThere = true, isSetPosition);
        await Step.UntilNextFrame(() => isThere);
    }

    /// <summary>Where the pad's pointer is, or the first finger; false while there is neither.</summary>
    public static bool GetInputPosition(out Vector3 position)
    {
        var isPad = InputManager.isExistAndActive;
        var isTouched = isPad || EngineInput.touchCount > 0;
        position = isPad ? new(InputManager.instance.screenPosition, 0) : isTouched ? new(EngineInput.GetTouch(0).position, 0) : default;
        return isTouched;
    }

    private Vector3 pointerPosition => GetInputPosition(out var position) ? position : transform.position;

    private void Press()
    {
        if (isStartCook || !isFree)
            return;
        if (isPossibleTap)
            BeginPress();
        if (m_taps.Add(Time.unscaledNow))
            m_doubleTap.OnNext(Unit.Default);
    }

    private void BeginPress()
    {
        m_stayOther = null;
        m_isDragging = m_isLongPress = false;
        m_isDown = m_isTracked = true;
        m_totalTime = 0;
        m_pointDownPosition = pointerPosition;
        m_pointDownFrame = Time.frame;
        m_pointerDown.OnNext(Unit.Default);
        if (!isPossibleDrag)
            m_showStatus.OnNext(Unit.Default);
    }

    /// <summary>Since the last frame the pointer may have gone on to another place, and the icon goes along.</summary>
    private void LetGo(Vector3 position)
    {
        if (m_isDragging)
        {
            MoveTo(position);
            TriggerArea.CompareAll();
        }
        Release();
    }

    private void Release()
    {
        m_isDown = m_isTracked = false;
        // Whatever has been switched off meanwhile, an icon that was lifted comes down again.
        if (!isPossibleTap && !m_isDragging)
            return;
        isLockDrag = true;
        if (m_isDragging)
        {
            m_isDragging = false;
            m_lockTime = 0;
            m_endDrag.OnNext(dropTarget);
        }
        m_stayOther = null;
        m_pointerUp.OnNext(Unit.Default);
        if (m_isLongPress)
            m_endLongPress.OnNext(Unit.Default);
        m_carried?.Dispose();
    }

    /// <summary>Switched off under the finger, it never hears the release.</summary>
    protected override void OnDisabled()
    {
        m_stayOther = null;
        if (m_isTracked)
            Release();
    }

    protected override void OnUpdate()
    {
        if (isLockDrag)
            CountLockTime();
        else if (m_isTracked && Time.frame != m_pointDownFrame)
            Track();
    }

    private void CountLockTime()
    {
        m_lockTime += Time.unscaledDelta;
        if (m_lockTime < LOCK_DRAG_TIME || m_isDown)
            return;
        isLockDrag = false;
        m_lockTime = 0;
    }

    private void Track()
    {
        if (EventSystem.current == null)
        {
            // The screen leaves, and nobody will hear that the pointer is lifted. An icon in the air would go with it.
            Release();
            return;
        }
        m_totalTime += Time.unscaledDelta;
        var position = pointerPosition;
        if (isPossibleDrag && m_isDragging)
        {
            MoveTo(position);
            m_drag.OnNext(Unit.Default);
        }
        else if (!isFree)
            return; // something has come over it meanwhile
        var way = Vector3.Abs(position - m_pointDownPosition);
        if (way.X <= INTERVAL_VALUE && way.Y <= INTERVAL_VALUE)
            Hold();
        else if (isPossibleDrag && !m_isDragging && m_totalTime > PUSHING_TIME)
            BeginDrag();
    }

    private void Hold()
    {
        if (!m_isDragging && !m_isLongPress && m_totalTime > (InputManager.instance is { isMouseUsed: false } ? LONG_KEY_TIME : LONG_PRESS_TIME))
        {
            m_startLongPress.OnNext(Unit.Default);
            m_isLongPress = true;
        }
        if (m_isLongPress)
            m_longPress.OnNext(Unit.Default);
    }

    private void BeginDrag()
    {
        m_carried = Controls.Cover(this); // nobody waits for buttons meanwhile
        m_showStatus.OnNext(Unit.Default);
        m_startDrag.OnNext(Unit.Default);
        EventID.Play_SE_SYS_TOUCH_2.Post();
        SetAsLastSibling();
        m_isDragging = true;
    }

    /// <summary>Keys lift an icon before they look for its place: only then do places tell whether they would take it.</summary>
    internal void Lift()
    {
        if (m_isTracked && isPossibleDrag && !m_isDragging && !isLockDrag && isFree)
            BeginDrag();
    }

    private void MoveTo(Vector3 position)
    {
        if (m_isUseWorldPoint && EngineCamera.main is { } camera)
            position = camera.ScreenToWorld(position with { Z = camera.WorldToScreen(transform.position).Z });
        transform.position = position;
    }

    protected override void OnApplicationPaused(bool isPaused)
    {
        if (!isPaused && m_isDown)
            Release();
    }
}
