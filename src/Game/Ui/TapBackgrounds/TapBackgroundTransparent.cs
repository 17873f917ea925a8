namespace Kelvo.UI;

using static UIAnimator.AnimationType;

/// <summary>Catches taps anywhere on the screen without being seen, and shows a mark that invites them.</summary>
public sealed class TapBackgroundTransparent : SingletonMonoBehaviourBase<TapBackgroundTransparent>
{
    private static readonly Dictionary<UIAnimation, int> s_states = new() { [Press] = 0, [Release] = 0 };

    [Authored] private UIAnimator m_tapFieldAnimator;
    [Authored] private Transform m_markerParentDefault;

    private readonly Subject<Unit> m_pointerDown = new();
    private readonly Subject<Unit> m_pointerUp = new();
    private bool m_initialized;
    private TapType m_currentTapType;
    private bool m_isLeftByKey;
    private SceneObject? m_marker;

    public Observable<Unit> OnPointerDownObservable => m_pointerDown;
    public Observable<Unit> OnPointerUpObservable => m_pointerUp;

    /// <summary>Any tap is taken, wherever it is.</summary>
    public bool isCatching => m_tapFieldAnimator.sceneObject.isActiveInHierarchy;

    protected override void OnCreated()
    {
        base.OnCreated();
        if (!isInstance)
            return;
        Scenes.Keep(sceneObject);
        SceneChanger.leaving.Subscribe(_ => Deactivate()).AddTo(this);
    }

    public async Flow Initialize(Transform? markerParent)
    {
        if (m_initialized)
        {
            SetParentForMarker(markerParent);
            sceneObject.SetActive(true);
            return;
        }
        m_tapFieldAnimator.Initialize(s_states);
        m_tapFieldAnimator.SetSoundEventID(EventID.None);
        m_tapFieldAnimator.OnPress.Subscribe(_ => Report(TapType.Press, m_pointerDown)).AddTo(this);
        m_tapFieldAnimator.OnRelease.Subscribe(_ => Report(TapType.Release, m_pointerUp)).AddTo(this);
        var marker = new Asset<Template>("prefabs_commonui/touch_marker", AssetBundleLoadType.Static);
        await marker.Prepare();
        m_marker = SceneObject.Copy(marker.Load());
        SetParentForMarker(markerParent);
        keepOldInstance = true;
        m_initialized = true;
    }

    /// <param name="isLeftByKey">What a tap closes is also closed by the keys that go back.</param>
    public void Activate(TapType tapType, int sortingOrder, bool isLeftByKey = false)
    {
        m_currentTapType = tapType;
        m_isLeftByKey = isLeftByKey;
        m_tapFieldAnimator.SetupTouchType(tapType.ToTouchType());
        m_tapFieldAnimator.ResetDown();
        Sight.Renew();
        m_tapFieldAnimator.sceneObject.SetActive(true);
        SetSortingOrder(sortingOrder);
        sceneObject.SetActive(true);
        m_marker?.SetActive(false); // it comes anew for what a tap means from now on
        m_marker?.SetActive(true);
    }

    public void Deactivate()
    {
        m_tapFieldAnimator.sceneObject.SetActive(false);
        m_marker?.SetActive(false);
    }

    public void SetSortingOrder(int order) => sceneObject.GetInChildren<Canvas>(includeInactive: true).sortingOrder = order;

    /// <summary>Puts the mark below an element, or back where it belongs.</summary>
    public void SetParentForMarker(Transform? parent)
    {
        if (m_marker.IsAlive())
            m_marker.transform.SetParentClean(parent ?? m_markerParentDefault);
    }

    /// <summary>Last in the frame: the button that leads back from the screen below must not be free yet to take the same key.</summary>
    protected override void OnLateUpdate()
    {
        if (m_isLeftByKey && m_tapFieldAnimator.sceneObject.isActiveInHierarchy && GeneralDialog.windowInCount == 0 && InputManager.instance is { isActive: true } input &&
            (InputManager.isBackKeyDown || input.GetButtonDown(input.inputModule.cancelButtonId)))
            Report(m_currentTapType, m_currentTapType == TapType.Press ? m_pointerDown : m_pointerUp);
    }

    private void Report(TapType type, Subject<Unit> told)
    {
        if (m_currentTapType != type)
            return;
        m_tapFieldAnimator.ResetDown();
        told.OnNext(Unit.Default);
    }
}
