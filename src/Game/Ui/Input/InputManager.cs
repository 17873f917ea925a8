namespace Kelvo.Input;

/// <summary>
/// Follows the pad: moves a pointer of its own with the left stick, makes taps of some buttons, tells of the others, and knows
/// whether the pad is in use. It keeps still while a finger or the mouse button is down.
/// </summary>
public sealed class InputManager : SingletonMonoBehaviourBase<InputManager>
{
    /// <summary>The buttons that are told of, in the order in which those of one frame are.</summary>
    private static readonly Button[] s_toldButtons =
        [Button.A, Button.B, Button.X, Button.Y, Button.Start, Button.Select, Button.Up, Button.Down, Button.Left, Button.Right, Button.L, Button.R];

    [Authored] private Vector2 m_referenceResolution = new(1920, 1080);
    [Authored] private float m_defaultMoveSpeedX = 1000;
    [Authored] private float m_defaultMoveSpeedY = 1000;
    [Authored] private float m_deactiveSecond = 1.5f;

    private readonly Dictionary<Button, Subject<Unit>> m_buttonDownSubject = s_toldButtons.ToDictionary(static button => button, static _ => new Subject<Unit>());
    private readonly Dictionary<Button, Subject<Unit>> m_buttonUpSubject = s_toldButtons.ToDictionary(static button => button, static _ => new Subject<Unit>());
    private readonly Subject<Unit> m_onMovedSubject = new();
    private readonly Subject<Unit> m_onStopedSubject = new();
    private IInputController m_controller = new InputController_Mobile();
    private InputModule m_inputModule;
    private bool m_isActive;
    private Vector2 m_stickL;
    private float m_idleSeconds;
    private bool m_isTapPress;
    private bool m_isTapDown;
    private bool m_isTapUp;

    public static bool isExistAndActive => instance is { m_isActive: true, isActiveSubject: true };

    /// <summary>Whether the pad is followed. Writing it lays the pad aside until it is touched again.</summary>
    public bool isActive
    {
        get => m_isActive;
        set
        {
            m_isActive = value;
            LayAside();
        }
    }

    /// <summary>The pad is in use.</summary>
    public bool isActiveSubject { get; private set; }

    /// <summary>The player has touched mouse or screen since pad and keys.</summary>
    internal bool isMouseUsed { get; private set; } = true;

    public InputModule inputModule => m_inputModule;

    /// <summary>What the player sees of the pointer, and what leads it.</summary>
    public PadHand hand { get; }

    /// <summary>The pointer that the pad moves, in canvas units.</summary>
    public Vector2 screenPosition { get; internal set; }

    public Vector2 preScreenPosition { get; private set; }
    public Vector2 screenDelta => preScreenPosition - screenPosition;
    public bool isMoving => !IsZero(screenDelta);
    public bool isUseStickL => !IsZero(m_stickL);

    /// <summary>The pad has been taken up.</summary>
    public Observable<Unit> onMoved => m_onMovedSubject;

    /// <summary>The pad has been laid aside.</summary>
    public Observable<Unit> onStoped => m_onStopedSubject;

    /// <summary>What leads back besides the pad's button has just been pressed.</summary>
    public static bool isBackKeyDown => EngineInput.GetKeyDown(Key.Escape) || EngineInput.GetKeyDown(Key.Home) || EngineInput.GetKeyDown(Key.Menu) || EngineInput.GetKeyDown(Key.Back);

    public Observable<Unit> onDecided => GetButtonUpObservable(m_inputModule.decideButtonId);
    public Observable<Unit> onCanceled => GetButtonUpObservable(m_inputModule.cancelButtonId);
    public Observable<Unit> onLefted => GetButtonUpObservable(Button.Left);
    public Observable<Unit> onRighted => GetButtonUpObservable(Button.Right);

    public InputManager() => hand = new(this);

    protected override void OnCreated()
    {
        base.OnCreated();
        if (!isInstance)
            return;
        m_controller = new InputController_Xbox360();
        m_controller.Initialize();
        m_isActive = true;
        m_inputModule = Get<InputModule>();
        m_buttonUpSubject.TryAdd(m_inputModule.cancelButtonId, new());
        screenPosition = preScreenPosition = Screen.size / 2;
        Scenes.Keep(sceneObject);
        SceneChanger.leaving.Subscribe(_ => hand.Forget()).AddTo(this);
    }

    public Vector2 GetStick(Stick type) => m_controller.GetStick(type);
    public bool GetButton(Button type) => m_controller.GetButton(type);
    public bool GetButtonDown(Button type) => m_controller.GetButtonDown(type);
    public bool GetButtonUp(Button type) => m_controller.GetButtonUp(type);
    public bool GetTapButton() => m_isTapPress;
    public bool GetTapButtonDown() => m_isTapDown;
    public bool GetTapButtonUp() => m_isTapUp;
    public Observable<Unit> GetButtonDownObservable(Button type) => m_buttonDownSubject[type];
    public Observable<Unit> GetButtonUpObservable(Button type) => m_buttonUpSubject[type];

    public bool GetAnyButton()
    {
        for (var button = Button.A; button <= Button.Right; button++)
            if (GetButton(button))
                return true;
        return false;
    }

    /// <summary>No finger is on the screen.</summary>
    public static bool IsEnableProcess() => EngineInput.touchCount < 1;

    protected override void OnUpdate()
    {
        if (isActiveSubject)
            CountIdleTime();
        m_controller.Update(); // always: what is held while a scene changes has not just been pressed
        if (EventSystem.current == null && Array.Exists(m_inputModule.tapButtonIds, GetButtonDown))
            Sight.Skip(); // nor has whoever goes on pressing paused meanwhile
        if (!m_isActive || !IsEnableProcess())
            return;
        m_stickL = m_controller.GetStick(Stick.L);
        preScreenPosition = screenPosition;
        screenPosition = PadHand.Keep(screenPosition + moveSpeed * m_stickL * Time.unscaledDelta);
        var isLed = hand.Move();
        UpdateTap();
        if (isLed || m_isTapDown && hand.LeadAstray())
            DropTap();

        if (!IsZero(m_stickL) || GetAnyButton() || m_inputModule.isUseScrollStick && !IsZero(GetStick(m_inputModule.scrollStick)))
            TakeUp();
        if (!isActiveSubject)
            return;
        foreach (var (button, told) in m_buttonDownSubject)
            if (GetButtonDown(button))
                told.OnNext(Unit.Default);
        foreach (var (button, told) in m_buttonUpSubject)
            if (GetButtonUp(button))
                told.OnNext(Unit.Default);
    }

    /// <summary>The pointer crosses the screen in the same time, whatever its size.</summary>
    private Vector2 moveSpeed => Screen.size / m_referenceResolution * new Vector2(m_defaultMoveSpeedX, m_defaultMoveSpeedY);

    internal void TakeUp()
    {
        isMouseUsed = false;
        m_idleSeconds = 0;
        if (isActiveSubject)
            return;
        m_onMovedSubject.OnNext(Unit.Default);
        isActiveSubject = true;
    }

    /// <summary>Runs on while a finger is down and while game time stands still.</summary>
    private void CountIdleTime()
    {
        m_idleSeconds += Time.unscaledDelta;
        if (m_idleSeconds >= m_deactiveSecond)
            LayAside();
    }

    /// <summary>The player has put the pad down, or taken up something else.</summary>
    internal void LayAside()
    {
        m_idleSeconds = 0;
        m_isTapPress = m_isTapDown = m_isTapUp = false;
        m_onStopedSubject.OnNext(Unit.Default);
        isActiveSubject = false;
    }

    /// <summary>
    /// A second button that is pressed while the first is held makes no second tap, nor does one that was pressed before the pad was laid
    /// aside: the player has gone on with the mouse since.
    /// </summary>
    private void UpdateTap()
    {
        var (wasPressed, wasDown) = (m_isTapPress, m_isTapDown);
        var (isPressed, isUp, isDown) = (false, false, false);
        foreach (var button in m_inputModule.tapButtonIds)
        {
            isPressed |= GetButton(button);
            isUp |= GetButtonUp(button);
            isDown |= GetButtonDown(button);
        }
        m_isTapUp = isUp && !isPressed;
        m_isTapDown = !wasPressed && !wasDown && isDown && !m_isTapUp;
        m_isTapPress = isPressed && (wasPressed || m_isTapDown);
    }

    /// <summary>Who goes on with pad or keys finds their hand where the mouse is or the finger was: one that nobody sees must not tap elsewhere.</summary>
    internal void FollowMouse(Vector2 place) => (screenPosition, isMouseUsed) = (place, true);

    /// <summary>What has just been pressed touches nothing, until it is let go and pressed again.</summary>
    internal void DropTap()
    {
        if (m_isTapDown)
            Sight.Skip();
        (m_isTapPress, m_isTapDown) = (m_isTapPress && !m_isTapDown, false);
    }

    private static bool IsZero(Vector2 vector) => vector.LengthSquared() < 1e-6f;
}
