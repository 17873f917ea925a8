namespace Kelvo.UI;

using static UIAnimator.AnimationType;

/// <summary>The veil behind a window: it fades in and out and tells of taps beside the window.</summary>
public sealed class TapBackgroundManager : SingletonMonoBehaviourBase<TapBackgroundManager>
{
    private static readonly Dictionary<UIAnimation, int> s_states = new()
    {
        [Press] = 0,
        [Release] = 0,
        [In] = Crc32.Of("tap_background_in"),
        [Out] = Crc32.Of("tap_background_out"),
    };

    [Authored] private UIAnimator m_tapFieldAnimator;
    [Authored] private Image? m_tapFieldImage;

    private readonly Subject<Unit> m_pointerDown = new();
    private readonly Subject<Unit> m_pointerUp = new();
    private readonly Subject<Unit> m_finishOut = new();
    private TapType m_currentTapType;
    private bool m_initialized;
    private bool m_isRunning;
    private bool m_isLeaving;

    public Observable<Unit> OnPointerDownObservable => m_pointerDown;
    public Observable<Unit> OnPointerUpObservable => m_pointerUp;
    public Observable<Unit> OnFinishOutObservable => m_finishOut;
    public Image? tapFieldImage => m_tapFieldImage;

    /// <summary>Shown, or still fading out.</summary>
    public bool IsRunning() => m_isRunning;

    public void Initialize()
    {
        if (m_initialized)
            return;
        m_initialized = true;
        m_tapFieldAnimator.Initialize(s_states);
        m_tapFieldAnimator.OnPress.Subscribe(_ => Report(TapType.Press, m_pointerDown)).AddTo(this);
        m_tapFieldAnimator.OnRelease.Subscribe(_ => Report(TapType.Release, m_pointerUp)).AddTo(this);
        m_tapFieldAnimator.OnFinishOut.Subscribe(_ =>
        {
            m_finishOut.OnNext(Unit.Default);
            if (!m_isLeaving) // the next window has called it back meanwhile
                return;
            m_tapFieldAnimator.sceneObject.SetActive(false);
            m_isRunning = false;
        }).AddTo(this);
        SceneChanger.leaving.Where(_ => m_isRunning).Subscribe(_ => OnScreenOut()).AddTo(this);
        Scenes.Keep(sceneObject);
    }

    public void OnScreenIn(TapType tapType, AnimatorUpdateMode updateMode, int order, EventID tapSoundEventID)
    {
        m_currentTapType = tapType;
        m_tapFieldAnimator.SetSoundEventID(tapSoundEventID);
        m_tapFieldAnimator.SetupTouchType(tapType.ToTouchType());
        // The tap that closed the last window has no state to end with, so it would count as still going on.
        ResetDown();
        m_tapFieldAnimator.sceneObject.SetActive(true);
        m_tapFieldAnimator.SetUpdateMode(updateMode);
        Darken();
        SetSortingOrder(order);
        m_isRunning = true;
        m_isLeaving = false;
    }

    /// <summary>From what is left of the last window's veil on: the scene must not flash between two windows.</summary>
    private void Darken()
    {
        var left = m_isRunning ? m_tapFieldAnimator.Get<CanvasGroup>().alpha : 0;
        m_tapFieldAnimator.PlayInAnimation();
        m_tapFieldAnimator.SetTime(In, 1 - MathF.Cbrt(1 - left)); // where it is as dark on its way in
    }

    /// <summary>A tap that has begun counts no more, nor does a second one.</summary>
    public void ResetDown()
    {
        m_tapFieldAnimator.ResetDown();
        Sight.Renew();
    }

    public void OnScreenOut()
    {
        m_isLeaving = true;
        m_tapFieldAnimator.PlayOutAnimation();
    }

    public void SetSortingOrder(int order) => sceneObject.GetInChildren<Canvas>(includeInactive: true).sortingOrder = order;

    /// <summary>A tap without an end state is over as soon as it has been told.</summary>
    private void Report(TapType type, Subject<Unit> told)
    {
        if (type == TapType.Release)
            ResetDown();
        if (m_currentTapType == type)
            told.OnNext(Unit.Default);
    }
}
