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

    private const float FIRST_REPEAT = 0.4f, REPEAT = 0.1f;

    [Authored] private Vector2 m_referenceResolution = new(1920, 1080);
    [Authored] private float m_defaultMoveSpeedX = 1000;
    [Authored] private float m_defaultMoveSpeedY = 1000;
    [Authored] private float m_deactiveSecond = 1.5f;

    private static readonly (Button button, Vector2 direction)[] s_cross =
        [(Button.Up, Vector2.UnitY), (Button.Down, -Vector2.UnitY), (Button.Left, -Vector2.UnitX), (Button.Right, Vector2.UnitX)];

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

    /// <summary>Where the arrows have led the pointer, and what it points at if that may walk off.</summary>
    private ButtonSteering.Target m_goal;

    private readonly OpenScreens m_screens = new();

    /// <summary>Where the mouse was when the last screen opened.</summary>
    private Vector2 m_handBefore;

    /// <summary>The first button of that screen has not come yet.</summary>
    private bool m_isComing;

    /// <summary>The player has touched mouse or screen since pad and keys.</summary>
    private bool m_isMouseUsed = true;

    /// <summary>Seconds until an arrow that is held leads on.</summary>
    private float m_untilRepeat;

    /// <summary>Where a lesson wants what is carried.</summary>
    private ButtonSteering.Target m_wanted;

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

    public InputModule inputModule => m_inputModule;

    /// <summary>The pointer that the pad moves, in canvas units.</summary>
    public Vector2 screenPosition { get; internal set; }

    /// <summary>Where it is shown: beside the words of the button to which it was led.</summary>
    public Vector2 handPosition => screenPosition == m_goal.place ? screenPosition - new Vector2(0, m_goal.low) : screenPosition;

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
        SceneChanger.leaving.Subscribe(_ => m_screens.Forget()).AddTo(this);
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
        if (!m_isActive || !IsEnableProcess())
            return;
        m_stickL = m_controller.GetStick(Stick.L);
        preScreenPosition = screenPosition;
        screenPosition = Keep(screenPosition + moveSpeed * m_stickL * Time.unscaledDelta);
        var isLed = FollowScreens();
        if (!isLed)
            Steer();
        FollowGoal();
        UpdateTap();
        if (isLed || m_isTapDown && LeadAstray())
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

    /// <summary>
    /// The hand begins on the first button of whatever opens, returns when that has closed, and goes on when its button has gone. Who
    /// takes up pad or keys after the mouse sees it first, unless the mouse lies on a button: what is pressed then does nothing else.
    /// </summary>
    private bool FollowScreens()
    {
        var before = m_screens.Refresh(goal ?? new(screenPosition, null), out var isNew);
        if (isNew)
            (m_handBefore, m_isComing) = (screenPosition, !m_isMouseUsed);
        if (m_inputModule.carried != null)
            return false;
        if (m_isMouseUsed)
        {
            if (!GetAnyButton())
                return false;
            var isMeant = screenPosition != m_handBefore && !ButtonSteering.IsAstray(screenPosition);
            return !isMeant && Lead();
        }
        if (before != null)
            goal = before;
        if (!m_isComing && (m_screens.top == null || goal is not { isThere: false }))
            return false;
        if (Lead())
            return true;
        if (!m_isComing)
            m_goal = m_goal with { button = null, thing = null }; // there is nowhere to go
        return false;
    }

    /// <summary>A tap that would reach nothing leads to the first button instead.</summary>
    private bool LeadAstray() => m_screens.top != null && ButtonSteering.IsAstray(screenPosition) && Lead();

    private bool Lead()
    {
        // Lessons lead the hand themselves, and where a tap means the same everywhere there is nowhere to go.
        var isAlone = GeneralDialog.windowInCount == 0;
        m_isComing &= !isAlone || !IsShown(m_wanted.guide);
        if (isAlone && (IsShown(m_wanted.guide) || TapBackgroundTransparent.instance is { isCatching: true }) || m_screens.top?.first is not { isActiveInHierarchy: true } first)
            return false;
        m_isComing = false;
        m_untilRepeat = FIRST_REPEAT; // the arrow that has shown the hand takes it no farther
        PointAt(first);
        TakeUp();
        return true;
    }

    /// <summary>The pointer crosses the screen in the same time, whatever its size.</summary>
    private Vector2 moveSpeed => Screen.size / m_referenceResolution * new Vector2(m_defaultMoveSpeedX, m_defaultMoveSpeedY);

    /// <summary>On the screen. Nothing lies on its outermost edge.</summary>
    private static Vector2 Keep(Vector2 place) => Vector2.Clamp(place, Vector2.One, Screen.size - Vector2.One);

    /// <summary>The cross takes the pointer from button to button; held, on and on through a list, but not out of it.</summary>
    private void Steer()
    {
        foreach (var (button, direction) in s_cross)
        {
            var isPressed = GetButtonDown(button);
            if (!isPressed && (!GetButton(button) || (m_untilRepeat -= Time.unscaledDelta) > 0))
                continue;
            m_untilRepeat = isPressed ? FIRST_REPEAT : REPEAT;
            if (FindNext(direction) is { } next && (isPressed || ListOf(next) is { } list && list == ListOf(m_goal)))
                goal = Uncover(next);
        }

        static IPointerScroll? ListOf(ButtonSteering.Target target) => target.button is { } button && button.IsAlive() ? button.FindInParents<IPointerScroll>() : null;
    }

    /// <summary>What lies in a list is scrolled into view, and the player's look goes to what waits outside the picture.</summary>
    private static ButtonSteering.Target Uncover(ButtonSteering.Target target)
    {
        if (!Screen.area.Contains(target.place) && target.thing?.Find<ITappable>()?.show is { } show)
        {
            show();
            return target with { place = Keep(target.place) };
        }
        if (target.button is not { } button || button.FindInParents<ScrollRect>() is not { } list)
            return target;
        list.Show((RectTransform)button.transform);
        return ButtonSteering.TargetOf(button);
    }

    private ButtonSteering.Target? FindNext(Vector2 direction)
    {
        var carried = m_inputModule.carried;
        if (carried != null && IsShown(m_wanted.guide))
            return m_wanted;
        carried?.Lift();
        return ButtonSteering.FindNext(screenPosition, direction, carried?.sceneObject);
    }

    /// <summary>Creatures walk on, buttons slide, and the window changes its shape: the hand stays on what it was led to, until something leads it elsewhere.</summary>
    private void FollowGoal()
    {
        if (m_isMouseUsed || m_isTapPress || screenPosition != m_goal.place)
            return;
        if (m_goal.thing is { } thing && thing.IsAlive() && ButtonSteering.FindPlace(thing) is { } place)
            goal = m_goal with { place = place };
        if (m_goal.button is not { } button || !button.IsAlive())
            return;
        if (m_inputModule.scrollDelta != default && button.FindInParents<IPointerScroll>() != null)
            goal = m_goal with { button = null }; // a list that scrolls moves on below the hand
        else if (button.Find<UIAnimator>() is not { isAnswering: false } && ButtonSteering.TargetOf(button) is var now && now != m_goal && now.place == Keep(now.place) && UIUtility.IsGUIHit(now.place, button))
            goal = now;
    }

    private void TakeUp()
    {
        m_isMouseUsed = false;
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

    /// <summary>Lays the hand of pad and keys on a button. Screens say where it begins with <see cref="UIAnimatorManager.BeginAt(int, Component[])"/>.</summary>
    public void PointAt(SceneObject button) => goal = Uncover(ButtonSteering.TargetOf(button));

    /// <summary>Lays it on a thing of the scene, for whoever plays with pad or keys.</summary>
    public void PointAt(ITappable thing)
    {
        if (!m_isMouseUsed && ((Component)thing).Find<Collider>() is { } body && ButtonSteering.TargetOf(body) is { } found)
            goal = found;
    }

    /// <summary>What the hand was led to, unless it has left.</summary>
    private ButtonSteering.Target? goal
    {
        get => screenPosition == m_goal.place ? m_goal : null;
        set => screenPosition = (m_goal = value ?? default).place;
    }

    /// <summary>Where a lesson shows what to tap, pad and keys tap, too, as long as the player doesn't lead them elsewhere.</summary>
    /// <param name="drop">Where to carry what is there.</param>
    /// <param name="before">Where they were led last; null at first.</param>
    /// <returns>Where they are led now.</returns>
    public Vector2? Follow(Component guide, Vector2 place, Vector2 drop, Vector2? before)
    {
        var isWanted = screenPosition == m_wanted.place;
        m_wanted = new(drop, null, guide: guide);
        if (m_isTapPress)
        {
            // The lesson may know the place only once something is carried.
            if (isWanted && m_inputModule.carried != null)
                screenPosition = (m_goal = m_wanted).place;
            return before;
        }
        if (before == null ? !isGuided || m_goal.guide == guide : screenPosition == before)
            screenPosition = (m_goal = new(place, null, guide: guide)).place;
        return place;
    }

    /// <summary>The hand of a lesson lies where that of pad and keys is.</summary>
    public bool isGuided => screenPosition == m_goal.place && IsShown(m_goal.guide);

    private static bool IsShown(Component? guide) => guide.IsAlive() && guide.isActiveAndEnabled;

    /// <summary>Who goes on with pad or keys finds their hand where the mouse is or the finger was: one that nobody sees must not tap elsewhere.</summary>
    internal void FollowMouse(Vector2 place) => (screenPosition, m_isMouseUsed) = (place, true);

    /// <summary>What has just been pressed touches nothing, until it is let go and pressed again.</summary>
    internal void DropTap() => (m_isTapPress, m_isTapDown) = (m_isTapPress && !m_isTapDown, false);

    private static bool IsZero(Vector2 vector) => vector.LengthSquared() < 1e-6f;
}
