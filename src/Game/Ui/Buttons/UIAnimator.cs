namespace Kelvo.UI;

using System.Collections.Frozen;

/// <summary>
/// An element of the interface that moves, and, if it is a button, answers: it plays the states of its animator by their kind,
/// tells when they have ended, and turns pointers and the pad into press, release and return.
/// </summary>
public class UIAnimator : Component
{
    /// <summary>A button dragged farther than this is let go instead of released; its square, in canvas units.</summary>
    private const float DRAG_CANCEL_SQUARED = 1600;

    /// <summary>How much is seen of what keeps quiet.</summary>
    internal const float PALE = 0.5f;

    /// <summary>A pointer that has moved less since it pressed rests; its square, in canvas units.</summary>
    private const float REST_SQUARED = 100;

    public enum AnimationType
    {
        Press, Release, Return, Idle, Select, UnSelect, In, Out, SpecialIn, SpecialOut, SlideIn, SlideOut,
        SuccessIn, SuccessInterval, SuccessOut, FailedIn, FailedInterval, FailedOut, SelectOut, StartBattle,
        SelectPress, SelectRelease, SelectReturn, Length,
    }

    /// <summary>What on a pad or keyboard presses the button too.</summary>
    [Flags]
    public enum ButtonType { None = 0, Decide = 1, Cancel = 2, Right = 4, Left = 8 }

    public enum TouchType { None, Press, Release }

    /// <summary>The state of the animator behind each kind; 0 for a kind that only has to be there.</summary>
    private static readonly FrozenDictionary<AnimationType, int> s_noStates = FrozenDictionary<AnimationType, int>.Empty;

    [Authored] private Animator? m_animator;
    [Authored] private bool m_isButtonUI;
    [Authored] private EventID m_SoundEventID = EventID.Play_SE_SYS_TOUCH_1;

    private readonly Subject<Unit>?[] m_events = new Subject<Unit>?[(int)Event.Length];
    private IReadOnlyDictionary<AnimationType, int> m_states = s_noStates;
    private ButtonType m_buttonType;
    private ButtonInterrupt? m_buttonInterrupt;
    private TouchType m_touchType = TouchType.Release;
    private bool m_isPlayIdle;
    private bool m_isActiveButtonBC;
    private bool m_isWired;

    /// <summary>From the press until the release has been shown: the button takes no new press.</summary>
    private bool m_isDown;

    /// <summary>The pointer that pressed it has not been lifted yet.</summary>
    private bool m_isHeld;

    /// <summary>The state that shows the release is playing.</summary>
    private bool m_isReleasing;

    private bool m_isExit;

    /// <summary>Pressed at its edge, the button has sunk away from under the pointer, which still rests there.</summary>
    private bool m_isSunk;

    private enum Event
    {
        Press, Release, Return, Submit, FinishPress, FinishRelease, FinishReturn, FinishIn, FinishOut, FinishSpecialIn,
        FinishSpecialOut, FinishSlideIn, FinishSlideOut, SuccessFinishIn, SuccessFinishInterval, SuccessFinishOut, FailedFinishIn,
        FailedFinishInterval, FailedFinishOut, FinishStartBattle, FinishSelectPress, FinishSelectRelease, FinishSelectReturn,
        FinishGuide, PointUp, Length,
    }

    public Observable<Unit> OnPress => Stream(Event.Press);
    public Observable<Unit> OnRelease => Stream(Event.Release);
    public Observable<Unit> OnReturn => Stream(Event.Return);

    /// <summary>The button has been pressed and released, and nothing stood in the way.</summary>
    public Observable<Unit> OnSubmit => Stream(Event.Submit);

    public Observable<Unit> OnFinishPress => Stream(Event.FinishPress);
    public Observable<Unit> OnFinishRelease => Stream(Event.FinishRelease);
    public Observable<Unit> OnFinishReturn => Stream(Event.FinishReturn);
    public Observable<Unit> OnFinishIn => Stream(Event.FinishIn);
    public Observable<Unit> OnFinishOut => Stream(Event.FinishOut);
    public Observable<Unit> OnFinishSpecialIn => Stream(Event.FinishSpecialIn);
    public Observable<Unit> OnFinishSpecialOut => Stream(Event.FinishSpecialOut);
    public Observable<Unit> OnFinishSlideIn => Stream(Event.FinishSlideIn);
    public Observable<Unit> OnFinishSlideOut => Stream(Event.FinishSlideOut);
    public Observable<Unit> OnSuccesFinishIn => Stream(Event.SuccessFinishIn);
    public Observable<Unit> OnSuccesFinishInterval => Stream(Event.SuccessFinishInterval);
    public Observable<Unit> OnSuccesFinishOut => Stream(Event.SuccessFinishOut);
    public Observable<Unit> OnFailedFinishIn => Stream(Event.FailedFinishIn);
    public Observable<Unit> OnFailedFinishInterval => Stream(Event.FailedFinishInterval);
    public Observable<Unit> OnFailedFinishOut => Stream(Event.FailedFinishOut);
    public Observable<Unit> OnFinishStartBattle => Stream(Event.FinishStartBattle);
    public Observable<Unit> OnFinishSelectPress => Stream(Event.FinishSelectPress);
    public Observable<Unit> OnFinishSelectRelease => Stream(Event.FinishSelectRelease);
    public Observable<Unit> OnFinishSelectReturn => Stream(Event.FinishSelectReturn);

    /// <summary>A tap has gone through that the lessons might have held back.</summary>
    public Observable<Unit> OnFinishGuide => Stream(Event.FinishGuide);

    /// <summary>Any pointer lifted over the button, whatever its switches say.</summary>
    public Observable<Unit> OnPointUp => Stream(Event.PointUp);

    public Animator? Animator => m_animator;

    /// <summary>Whether it plays animations.</summary>
    public bool IsActive { get; set; }

    /// <summary>The owning screen's switch of the input.</summary>
    public bool IsActiveButton { get; set; }

    /// <summary>The registry's switch of the input, and nothing lies over the button.</summary>
    public bool IsActiveButtonBC
    {
        get => m_isActiveButtonBC && ground is not { isCovered: true };
        set => m_isActiveButtonBC = value;
    }

    /// <summary>What the button stands on: it keeps quiet while that is covered.</summary>
    internal IButtonGround? ground { get; set; }

    /// <summary>What it says, if that hangs below it: the hand of pad and keys must not cover it.</summary>
    internal RectTransform? words { get; set; }

    /// <summary>A long drag lets go of the button: for buttons in lists that scroll.</summary>
    protected bool isDragCancel { get; set; }

    private bool acceptsInput => IsActiveButton && IsActiveButtonBC;

    /// <summary>Whether a press would reach it now; always for what is no button.</summary>
    internal bool isAnswering => !m_isButtonUI || acceptsInput && sceneObject.isActiveInHierarchy;

    /// <summary>Takes the states, and, if the element is a button, connects it with pointers and pad.</summary>
    public void Initialize(IReadOnlyDictionary<AnimationType, int> animStateNameDic, bool isPlayIdle = false, ButtonType buttonType = ButtonType.None)
    {
        m_states = animStateNameDic;
        m_isPlayIdle = isPlayIdle;
        m_buttonType = buttonType;
        ApplyIdle();
        if (m_isButtonUI && !m_isWired)
            WireInput();
        if (m_isButtonUI)
            IsActiveButton = IsActiveButtonBC = true;
        IsActive = true;
    }

    protected override void OnEnabled() => ApplyIdle();

    /// <summary>Switched off under the pointer, it never hears that this was lifted.</summary>
    protected override void OnDisabled() => m_isDown = m_isHeld = false;

    /// <summary>Has the button show what is done to it.</summary>
    public void RegistButtonAnimation()
    {
        OnPress.Subscribe(_ => PlayOnPressAnimation()).AddTo(this);
        OnRelease.Subscribe(_ => PlayOnReleaseAnimation()).AddTo(this);
        OnReturn.Subscribe(_ => PlayOnReturnAnimation()).AddTo(this);
    }

    public void SetupTouchType(TouchType touchType) => m_touchType = touchType;
    public void SetSoundEventID(EventID sound) => m_SoundEventID = sound;
    public void ResetDown() => m_isDown = false;

    public void SetUpdateMode(AnimatorUpdateMode mode)
    {
        if (m_animator != null)
            m_animator.updateMode = mode;
    }

    // ---- Animations

    public void PlayOnPressAnimation() => Play(AnimationType.Press, Event.FinishPress);
    public void PlayOnReturnAnimation() => Play(AnimationType.Return, Event.FinishReturn);
    public void PlayInAnimation() => Play(AnimationType.In, Event.FinishIn);
    public void PlayOutAnimation() => Play(AnimationType.Out, Event.FinishOut);
    public void PlaySpecialInAnimation() => Play(AnimationType.SpecialIn, Event.FinishSpecialIn);
    public void PlaySpecialOutAnimation() => Play(AnimationType.SpecialOut, Event.FinishSpecialOut);
    public void PlaySlideInAnimation() => Play(AnimationType.SlideIn, Event.FinishSlideIn);
    public void PlaySlideOutAnimation() => Play(AnimationType.SlideOut, Event.FinishSlideOut);
    public void PlaySuccessInAnimation() => Play(AnimationType.SuccessIn, Event.SuccessFinishIn);
    public void PlaySuccessIntervalAnimation() => Play(AnimationType.SuccessInterval, Event.SuccessFinishInterval);
    public void PlaySuccessOutAnimation() => Play(AnimationType.SuccessOut, Event.SuccessFinishOut);
    public void PlayFailedInAnimation() => Play(AnimationType.FailedIn, Event.FailedFinishIn);
    public void PlayFailedIntervalAnimation() => Play(AnimationType.FailedInterval, Event.FailedFinishInterval);
    public void PlayFailedOutAnimation() => Play(AnimationType.FailedOut, Event.FailedFinishOut);
    public void PlaySelectScreenOutAnimation() => Play(AnimationType.SelectOut, Event.FinishOut);
    public void PlayStartBattleAnimation() => Play(AnimationType.StartBattle, Event.FinishStartBattle);
    public void PlayOnSelectPressAnimation() => Play(AnimationType.SelectPress, Event.FinishSelectPress);
    public void PlayOnSelectReleaseAnimation() => Play(AnimationType.SelectRelease, Event.FinishSelectRelease);
    public void PlayOnSelectReturnAnimation() => Play(AnimationType.SelectReturn, Event.FinishSelectReturn);
    public void PlayIdleAnimation() => Play(AnimationType.Idle, null);
    public void PlaySelectAnimation() => Play(AnimationType.Select, null);
    public void PlayUnSelectAnimation() => Play(AnimationType.UnSelect, null);

    /// <summary>Comes in. Behind the curtain, where nobody would see it come, it is there at once.</summary>
    public void ComeIn()
    {
        PlayInAnimation();
        SkipIfCovered(AnimationType.In);
    }

    /// <summary>Leaves, behind the curtain at once.</summary>
    public void GoOut()
    {
        PlayOutAnimation();
        SkipIfCovered(AnimationType.Out);
    }

    private void SkipIfCovered(AnimationType type)
    {
        if (Kelvo.Fade.FadeManager.instance is { isCovered: true })
            SetTime(type, 1);
    }

    public void PlaySelectAnimation(float normalizeTime)
    {
        SetTime(AnimationType.Select, normalizeTime);
        PlaySelectAnimation();
    }

    public void PlayOnReleaseAnimation()
    {
        if (!IsActive)
            return;
        PlayAnimation(AnimationType.Release);
        if (IsSwallowed(TouchType.Release))
        {
            m_isDown = false;
            return;
        }
        m_isReleasing = m_states.GetValueOrDefault(AnimationType.Release) != 0;
        Raise(Event.Submit);
        Watch(AnimationType.Release, Event.FinishRelease);
    }

    private void Play(AnimationType type, Event? finish)
    {
        if (!IsActive)
            return;
        PlayAnimation(type);
        if (finish is { } raised)
            Watch(type, raised);
    }

    private void PlayAnimation(AnimationType type)
    {
        if (!m_states.TryGetValue(type, out var state))
            ReportMissing(type);
        else if (m_animator is { isActiveAndEnabled: true })
            m_animator.Play(state);
    }

    /// <summary>Raises an event once the state has ended; the first test is a frame away.</summary>
    private void Watch(AnimationType type, Event raised)
    {
        if (m_states.GetValueOrDefault(type) is not 0 and var state)
            (m_animator as Component ?? this).Run(Wait(state, raised));

        async Flow Wait(int hash, Event finished)
        {
            await Step.UntilNextFrame(() => m_animator.IsFinished(0, hash));
            Raise(finished);
        }
    }

    /// <summary>The current state has run to its end.</summary>
    public bool IsFinish() => m_animator.IsFinished(0);

    /// <summary>The state of this kind has ended, or another has taken its place.</summary>
    public bool IsFinish(AnimationType type) => m_animator.IsFinished(0, m_states.GetValueOrDefault(type));

    /// <summary>Shows the state of a kind at a share of its time.</summary>
    public void SetTime(AnimationType type, float normalizedTime)
    {
        if (!IsActive)
            return;
        if (m_states.TryGetValue(type, out var state))
            m_animator.SetTime(0, state, normalizedTime);
        else
            ReportMissing(type);
    }

    public void RebindAnimation()
    {
        if (IsActive)
            m_animator?.Rebind();
    }

    private void ApplyIdle()
    {
        if (m_states.ContainsKey(AnimationType.Idle) && m_animator is { isActiveAndEnabled: true })
            m_animator.SetBool(Crc32.Of("IsIdle"), m_isPlayIdle);
    }

    private static void ReportMissing(AnimationType type) => Log.Error($"None Animation......{type}");

    // ---- Look

    /// <summary>How pale it is because a lesson has it keep quiet.</summary>
    private float m_heldBack;

    /// <summary>Fades with the button: its face, through which one then sees the cloth below, or else all of it.</summary>
    private CanvasGroup? m_face;

    /// <summary>Its layer doesn't answer yet. A button that is off has a look of its own.</summary>
    /// <param name="paleness">From 0 to 1.</param>
    internal void ShowWaiting(float paleness)
    {
        if (m_isButtonUI)
            Fade(IsActiveButton && Find<ButtonLook>() is not { isOff: true } ? MathF.Max(paleness, m_heldBack) : m_heldBack);
    }

    private void Fade(float paleness)
    {
        if (m_face == null && paleness == 0)
            return;
        var face = Find<ButtonLook>()?.face ?? sceneObject;
        m_face ??= face.Find<CanvasGroup>() ?? face.Add<CanvasGroup>();
        m_face.strength = 1 + (PALE - 1) * paleness;
    }

    // ---- Input

    private void WireInput()
    {
        m_isWired = true;
        var pointers = PointerEvents.Of(sceneObject);
        pointers.pressed.Subscribe(_ => OnPointerDown()).AddTo(this);
        pointers.released.Subscribe(OnPointerUp).AddTo(this);
        pointers.exited.Subscribe(OnPointerExit).AddTo(this);
        pointers.entered.Subscribe(_ => m_isExit = m_isSunk = false).AddTo(this);
        OnFinishRelease.Subscribe(_ => m_isDown = m_isReleasing = false).AddTo(this);
        if (m_buttonType != ButtonType.None && InputManager.instance.IsAlive())
            WirePad(InputManager.instance);
    }

    private void WirePad(InputManager pad)
    {
        if (m_buttonType.HasFlag(ButtonType.Decide))
            Follow(pad.inputModule.decideButtonId, pad.onDecided, () =>
            {
                // The same key taps whatever the hand points at. The veil behind a window may take no taps.
                if (!Sight.isStray && (!InputManager.isExistAndActive || UIUtility.RaycastAll(pad.screenPosition) is not [var nearest, ..] ||
                    nearest.sceneObject.FindInParents<UIAnimator>() is not { m_isButtonUI: true, m_touchType: not TouchType.None } pointed || pointed == this))
                    PressByPad();
            });
        if (m_buttonType.HasFlag(ButtonType.Cancel))
        {
            Follow(pad.inputModule.cancelButtonId, pad.onCanceled, PressByPad);
            Observable.EveryUpdate().Subscribe(_ =>
            {
                if (InputManager.instance is { isActive: true } && InputManager.isBackKeyDown)
                    PressByPad();
            }).AddTo(this);
        }
        if (m_buttonType.HasFlag(ButtonType.Right))
            Follow(Button.Right, pad.onRighted, PressByPad);
        if (m_buttonType.HasFlag(ButtonType.Left))
            Follow(Button.Left, pad.onLefted, () =>
            {
                if (isAnswering)
                    ReleaseNow();
            });
    }

    /// <summary>Keys press when they are let go, but only what answered when they went down: nobody can have meant a window that opened since.</summary>
    private void Follow(Button key, Observable<Unit> released, Action press)
    {
        var isMeant = false;
        InputManager.instance.GetButtonDownObservable(key).Subscribe(_ => isMeant = isAnswering).AddTo(this);
        released.Subscribe(_ =>
        {
            if (isMeant)
                press();
            isMeant = false;
        }).AddTo(this);
    }

    private void OnPointerDown()
    {
        if (!acceptsInput || m_isDown || IsSwallowed(TouchType.Press))
            return;
        m_isDown = m_isHeld = true;
        m_isExit = m_isSunk = false; // another pointer may have left: the pad's hand, while the mouse lay here all the time
        Raise(Event.Press);
    }

    private void OnPointerUp(PointerEvent pointer)
    {
        Raise(Event.PointUp);
        // A second lift while the release is still being shown must not submit again.
        var wasHeld = m_isHeld;
        m_isHeld = false;
        if (!wasHeld || !m_isDown)
            return;
        if (m_isSunk && !IsResting(pointer))
            Leave();
        if (!acceptsInput || m_isExit)
        {
            m_isDown = false;
            ComeUp();
            return;
        }
        if (isDragCancel && pointer.isDragging && (pointer.position - pointer.pressPosition).LengthSquared() > DRAG_CANCEL_SQUARED)
        {
            m_isDown = false;
            Raise(Event.Return);
            return;
        }
        ReleaseNow();
    }

    private void OnPointerExit(PointerEvent pointer)
    {
        if (m_isHeld && IsResting(pointer))
            m_isSunk = true;
        else if (!m_isExit)
            Leave();
    }

    private bool IsResting(PointerEvent pointer) =>
        pointer.pressed == sceneObject && (pointer.position - pointer.pressPosition).LengthSquared() < REST_SQUARED;

    private void Leave()
    {
        m_isExit = true;
        if (m_isDown && acceptsInput)
            Raise(Event.Return);
    }

    /// <summary>Something has come over the button while it was held: nobody releases it, but it must not stay sunk.</summary>
    private void ComeUp()
    {
        if (m_animator != null && m_states.GetValueOrDefault(AnimationType.Press) is not 0 and var pressed && m_animator.IsMatchState(0, pressed))
            PlayOnReturnAnimation();
    }

    /// <summary>Does what a tap does, if that would do anything now.</summary>
    public void PressByPad()
    {
        if (!acceptsInput || m_isDown || !sceneObject.isActiveInHierarchy)
            return;
        m_isDown = true;
        m_isExit = false;
        ReleaseNow();
    }

    private void ReleaseNow()
    {
        m_SoundEventID.Post();
        m_isReleasing = false;
        Raise(Event.Release);
        if (m_touchType == TouchType.Press || !m_isReleasing)
            m_isDown = false;
    }

    // ---- Lessons

    /// <summary>What the lessons make of a tap: until their step has come, the button keeps quiet.</summary>
    public sealed class ButtonInterrupt
    {
        public UseData userData { get; init; } = new();

        /// <summary>Taps are held back.</summary>
        public bool isEnable { get; set; }

        public sealed class UseData
        {
            /// <summary>The steps in which the button is meant, in rising order.</summary>
            public SortedDictionary<TutorialSeq, SeqData> seqDataDictionary { get; } = [];

            /// <summary>Points at the button.</summary>
            public TutorialGuideMarker? guideMarker { get; set; }

            /// <summary>A tap that goes through hides the marker.</summary>
            public bool isAutoDeactive { get; set; }

            /// <summary>A tap that goes through takes the lessons one step on.</summary>
            public bool isAutoProgress { get; set; }

            public TouchType touchType { get; set; } = TouchType.Release;

            /// <param name="isForce">Holds taps back in its own step, too.</param>
            public sealed record SeqData(bool isForce);
        }
    }

    public void SetupButtonInterrupt(ButtonInterrupt.UseData userData)
    {
        m_buttonInterrupt = new() { userData = userData };
        ChangeButtonInterruptState(TutorialProgress.GetNow());
    }

    /// <summary>The lessons have come to another step.</summary>
    public void ChangeButtonInterruptState(TutorialSeq next)
    {
        if (m_buttonInterrupt == null)
            return;
        var steps = m_buttonInterrupt.userData.seqDataDictionary.SkipWhile(step => step.Key < next);
        m_buttonInterrupt.isEnable = steps.FirstOrDefault() is { Value: { } data } step && (step.Key > next || data.isForce);
        ShowHeldBack(ExecuteButtonInterrupt());
    }

    /// <summary>What a lesson has keep quiet is grey, or pale if it has no grey cloth.</summary>
    internal void ShowHeldBack(bool isHeldBack)
    {
        if (Find<ButtonLook>() is { } look)
            look.isHeldBack = isHeldBack;
        else
            Fade(m_heldBack = isHeldBack ? 1 : 0);
    }

    /// <summary>Whether a tap would be held back now.</summary>
    public bool ExecuteButtonInterrupt() => m_buttonInterrupt is { isEnable: true } && !TutorialProgress.IsFinished();

    private bool IsSwallowed(TouchType phase)
    {
        if (m_buttonInterrupt == null || m_buttonInterrupt.userData.touchType != phase)
            return false;
        if (ExecuteButtonInterrupt())
            return true;
        var data = m_buttonInterrupt.userData;
        if (data.isAutoDeactive)
            data.guideMarker?.Deactivate();
        if (data.isAutoProgress)
            TutorialProgress.Progress();
        Raise(Event.FinishGuide);
        return false;
    }

    private Subject<Unit> Stream(Event kind) => m_events[(int)kind] ??= new();
    private void Raise(Event kind) => m_events[(int)kind]?.OnNext(Unit.Default);
}
