namespace Kelvo;

using System.Numerics;
using Engine;
using Kelvo.Input;
using Kelvo.Sound;
using R3;

/// <summary>
/// Makes an icon that can be pressed, held, tapped twice, dragged and dropped on something. What that means is up to the
/// screen; the icon only follows the finger and knows the way home.
/// </summary>
public sealed class IconController : Component
{
    /// <summary>Up to here, on both axes, a finger counts as still.</summary>
    private const float INTERVAL_VALUE = 50;
    private const float PUSHING_TIME = 0.01f;
    private const float LONG_PRESS_TIME = 0.5f;
    private const float LOCK_DRAG_TIME = 0.5f;
    private const float TWEEN_TIME = 0.15f;
    private const double DOUBLE_TAP_MILLISECONDS = 250;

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
    private readonly Subject<TriggerArea> m_triggerEnterOther = new();
    private readonly Subject<TriggerArea> m_triggerStayOther = new();
    private readonly Subject<TriggerArea> m_triggerExitOther = new();

    private Transform m_iconParent = null!;
    private Transform? m_operationField;
    private int m_defaultSibling = -1;
    private bool m_isUseWorldPoint;
    private bool m_isPossibleDrag = true;
    private bool m_isPossibleTap = true;
    private bool m_isStartCook;
    private bool m_isLockDrag;
    private bool m_isDown;
    private bool m_isDragging;
    private bool m_isLongPress;

    /// <summary>The press is followed for a drag or a long press. One that begins while the drag is locked is not.</summary>
    private bool m_isTracked;
    private float m_heldSeconds;
    private float m_lockedSeconds;
    private Vector2 m_pointDownPosition;
    private TriggerArea? m_stayOther;

    // For double taps, in milliseconds of play.
    private double m_lastPress;
    private double m_lastInterval;

    public Observable<Unit> OnPointerDownObservable => m_pointerDown;
    public Observable<Unit> OnPointerUpObservable => m_pointerUp;
    public Observable<Unit> OnStartDragObservable => m_startDrag;
    public Observable<Unit> OnDragObservable => m_drag;

    /// <summary>With what the icon was dropped on, if it was.</summary>
    public Observable<TriggerArea?> OnEndDragObservable => m_endDrag;

    /// <summary>The icon has been taken up, or, if it can't be dragged, pressed: time to show whom it stands for.</summary>
    public Observable<Unit> OnShowStatusObservable => m_showStatus;
    public Observable<Unit> OnStartLongPressObservable => m_startLongPress;
    public Observable<Unit> OnLongPressObservable => m_longPress;
    public Observable<Unit> OnEndLongPressObservable => m_endLongPress;
    public Observable<Unit> OnDoubleTapObservable => m_doubleTap;
    public Observable<TriggerArea> OnTriggerEnterOtherObservable => m_triggerEnterOther;
    public Observable<TriggerArea> OnTriggerStayOtherObservable => m_triggerStayOther;
    public Observable<TriggerArea> OnTriggerExitOtherObservable => m_triggerExitOther;

    /// <param name="operationField">Lies above all icons: a lifted one goes there.</param>
    public void Setup(Transform operationField) => m_operationField = operationField;

    /// <summary>The icon's present place becomes its home.</summary>
    /// <param name="isUseWorldPoint">The icon stands in the scene, not on a canvas.</param>
    public void Initialize(bool isUseWorldPoint)
    {
        m_isUseWorldPoint = isUseWorldPoint;
        m_iconParent = transform.parent!;
        m_defaultSibling = transform.siblingIndex;
        m_lastPress = now;

        var pointers = PointerEvents.Of(sceneObject);
        pointers.pressed.Subscribe(_ => OnPressed()).AddTo(this);
        pointers.released.Subscribe(_ => OnReleased()).AddTo(this);
        if (Find<TriggerArea>() is not { } area)
            return;
        area.entered.Subscribe(m_triggerEnterOther.OnNext).AddTo(this);
        area.stayed.Subscribe(other =>
        {
            m_stayOther = other;
            m_triggerStayOther.OnNext(other);
        }).AddTo(this);
        area.exited.Subscribe(other =>
        {
            if (m_stayOther == other)
                m_stayOther = null;
            m_triggerExitOther.OnNext(other);
        }).AddTo(this);
    }

    public void SetPossibleDrag(bool isPossible) => m_isPossibleDrag = isPossible;
    public void SetPossibleTap(bool isPossible) => m_isPossibleTap = isPossible;
    public void SetLockDrag(bool isLocked) => m_isLockDrag = isLocked;

    /// <summary>What cooks can't be taken out any more: presses are ignored.</summary>
    public void SetStartCook(bool isStarted) => m_isStartCook = isStarted;

    // ---- Going and coming home

    /// <summary>Lifts the icon above all others.</summary>
    public void SetAsLastSibling()
    {
        if (m_operationField != null)
            transform.SetParent(m_operationField);
    }

    public void SetAsDefaultSibling(bool isSetPosition)
    {
        transform.SetParent(m_iconParent);
        transform.siblingIndex = m_defaultSibling;
        if (isSetPosition)
            transform.localPosition = Vector3.Zero;
    }

    /// <summary>Flies to a place and is then at home again.</summary>
    public void PlayTweenAnimation(Vector3 position, bool isLocal, Action? callback, bool isSetPosition)
    {
        SetAsLastSibling();
        if (isLocal)
            Tweens.MoveLocal(transform, position, TWEEN_TIME, completed: Arrive);
        else
            Tweens.Move(transform, position, TWEEN_TIME, completed: Arrive);

        void Arrive()
        {
            callback?.Invoke();
            SetAsDefaultSibling(isSetPosition);
        }
    }

    // ---- Following the finger

    /// <summary>The pad's pointer while the pad is in use, else the first finger.</summary>
    public static bool GetInputPosition(out Vector2 position)
    {
        position = InputManager.isExistAndActive ? InputManager.instance.screenPosition : Engine.Input.touchCount > 0 ? Engine.Input.GetTouch(0).position : default;
        return InputManager.isExistAndActive || Engine.Input.touchCount > 0;
    }

    private Vector2 inputPosition => GetInputPosition(out var position) ? position : new(transform.position.X, transform.position.Y);
    private static double now => Engine.Time.now * 1000;

    private void OnPressed()
    {
        if (m_isStartCook)
            return;
        CountTaps();
        if (!m_isPossibleTap)
            return;
        (m_stayOther, m_isDragging, m_isLongPress, m_isDown) = (null, false, false, true);
        (m_isTracked, m_heldSeconds) = (!m_isLockDrag, 0);
        m_pointDownPosition = inputPosition;
        m_pointerDown.OnNext(Unit.Default);
        if (!m_isPossibleDrag)
            m_showStatus.OnNext(Unit.Default);
    }

    /// <summary>Two quick presses after a pause; a third one makes no second pair.</summary>
    private void CountTaps()
    {
        var interval = now - m_lastPress;
        if (m_lastInterval > DOUBLE_TAP_MILLISECONDS && interval <= DOUBLE_TAP_MILLISECONDS)
            m_doubleTap.OnNext(Unit.Default);
        (m_lastPress, m_lastInterval) = (now, interval);
    }

    private void OnReleased()
    {
        m_isTracked = false;
        if (!m_isPossibleTap)
            return;
        (m_isDown, m_isLockDrag) = (false, true);
        if (m_isDragging)
        {
            (m_isDragging, m_lockedSeconds) = (false, 0);
            m_endDrag.OnNext(m_stayOther);
        }
        m_stayOther = null;
        m_pointerUp.OnNext(Unit.Default);
        if (!m_isLongPress)
            return;
        m_isLongPress = false;
        m_endLongPress.OnNext(Unit.Default);
    }

    /// <summary>A press that the player leaves with the game ends there.</summary>
    protected override void OnApplicationPaused(bool isPaused)
    {
        if (!isPaused && m_isDown)
            OnReleased();
    }

    protected override void OnUpdate()
    {
        if (m_isLockDrag)
            WaitForNextDrag();
        else if (m_isTracked)
            Track();
    }

    private void WaitForNextDrag()
    {
        m_lockedSeconds += Engine.Time.delta;
        if (m_lockedSeconds < LOCK_DRAG_TIME || m_isDown)
            return;
        (m_isLockDrag, m_lockedSeconds) = (false, 0);
    }

    private void Track()
    {
        m_heldSeconds += Engine.Time.delta;
        var position = inputPosition;
        if (m_isPossibleDrag && m_isDragging)
        {
            Follow(position);
            m_drag.OnNext(Unit.Default);
        }
        var way = Vector2.Abs(position - m_pointDownPosition);
        if (way.X <= INTERVAL_VALUE && way.Y <= INTERVAL_VALUE)
        {
            Hold();
            return;
        }
        if (m_heldSeconds <= PUSHING_TIME || !m_isPossibleDrag || m_isDragging)
            return;
        m_showStatus.OnNext(Unit.Default);
        m_startDrag.OnNext(Unit.Default);
        if (SoundManager.instance.IsAlive())
            SoundManager.instance.PostEvent(EventID.Play_SE_SYS_TOUCH_2);
        SetAsLastSibling();
        m_isDragging = true;
    }

    private void Hold()
    {
        if (!m_isDragging && !m_isLongPress)
        {
            if (m_heldSeconds <= LONG_PRESS_TIME)
                return;
            m_isLongPress = true;
            m_startLongPress.OnNext(Unit.Default);
        }
        if (m_isLongPress)
            m_longPress.OnNext(Unit.Default);
    }

    private void Follow(Vector2 position)
    {
        if (!m_isUseWorldPoint)
            transform.position = new(position, 0);
        else if (Engine.Camera.main is { } camera && camera.ViewportRay(position / new Vector2(Screen.width, Screen.height)) is var ray && MathF.Abs(ray.direction.Z) > 1e-6f)
            transform.position = ray.origin + ray.direction * ((transform.position.Z - ray.origin.Z) / ray.direction.Z);
    }
}
