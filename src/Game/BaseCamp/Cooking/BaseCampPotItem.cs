namespace Kelvo.BaseCamp;

using static Kelvo.BaseCamp.CampStaff;

/// <summary>
/// A place of the pot, or an ingredient on the shelf: shows it, tells what is done to it, and has its icon fly. What that means is up
/// to the menu.
/// </summary>
public sealed class BaseCampPotItem : Component
{
    private static readonly Dictionary<UIAnimation, int> s_iconStates = new()
    {
        [UIAnimation.Press] = Crc32.Of("icon_press"),
        [UIAnimation.Release] = Crc32.Of("icon_release"),
    };

    /// <param name="other">What the icon was dropped on, if anything.</param>
    public readonly record struct EndDragParam(BaseCampPotItem baseCampPotItem, TriggerArea? other);

    [Authored] private int m_index;
    [Authored] private UIAnimator m_icon;
    [Authored] private IconController m_iconController;
    [Authored] private Ingredient m_itemType;
    [Authored] private Image m_iconImage;
    [Authored] private Image m_iconShadowImage;
    [Authored] private Text? m_countText;

    /// <summary>Seen in the place of the icon while that is away.</summary>
    [Authored] private Image? m_iconOffImage;

    /// <summary>Covers an ingredient of which there is too little, or that a lesson doesn't want now.</summary>
    [Authored] private SceneObject? m_offImage;
    [Authored] private UIAnimator? m_button;

    /// <summary>Around the place that takes what is being dragged, and around the ingredient that a tap on a free place would take.</summary>
    [Authored] private SceneObject? m_ring;

    private readonly Subject<BaseCampPotItem> m_OnSelectSubject = new();
    private readonly Subject<BaseCampPotItem> m_OnDoubleTapSubject = new();
    private readonly Subject<BaseCampPotItem> m_OnStartDragSubject = new();
    private readonly Subject<BaseCampPotItem> m_OnResetDefaultPosSubject = new();
    private readonly Subject<EndDragParam> m_OnEndDragSubject = new();

    /// <summary>Stays on the shelf while the icon is away.</summary>
    private SceneObject? m_cloneItem;

    private bool m_isDoubleTap = true;

    /// <summary>The number of a place in its pot.</summary>
    public int Index => m_index;

    public UIAnimator Icon => m_icon;
    public IconController IconController => m_iconController;
    public Ingredient ItemType => m_itemType;

    /// <summary>On the shelf, not in the pot.</summary>
    public bool IsRightItem { get; private set; }

    /// <summary>There is an ingredient, and enough of it for a place.</summary>
    public bool isEnough { get; private set; }

    public Observable<BaseCampPotItem> OnSelectObservable => m_OnSelectSubject;
    public Observable<BaseCampPotItem> OnDoubleTapObservable => m_OnDoubleTapSubject;
    public Observable<BaseCampPotItem> OnStartDragObservable => m_OnStartDragSubject;
    public Observable<EndDragParam> OnEndDragObservable => m_OnEndDragSubject;
    public Observable<BaseCampPotItem> OnResetDefaultPosObservable => m_OnResetDefaultPosSubject;

    public void Initialize(Transform operationField, bool isRightItem)
    {
        IsRightItem = isRightItem;
        m_icon.Initialize(s_iconStates);
        m_icon.SetSoundEventID(EventID.None);
        m_button?.Initialize(ButtonStates.general);
        m_iconController.Setup(operationField);
        m_iconController.Initialize();
        m_iconController.OnPointerDownObservable.Subscribe(_ => SelectItem()).AddTo(this);
        m_iconController.OnDoubleTapObservable.Subscribe(_ =>
        {
            if (m_isDoubleTap)
                OnDoubleTapSetItem();
        }).AddTo(this);
        m_iconController.OnStartDragObservable.Subscribe(_ => StartDrag()).AddTo(this);
        m_iconController.OnEndDragObservable.Subscribe(EndDrag).AddTo(this);
    }

    /// <param name="isSetPossible">Lets the player take it if there is enough of it.</param>
    public void Setup(Ingredient itemType, int useItemCount, int itemCount, bool isSetPossible)
    {
        m_itemType = itemType;
        var isShown = itemType != Ingredient.Invalid;
        isEnough = isShown && itemCount >= useItemCount;
        if (isShown)
        {
            var picture = camp.ItemDataSet.LoadIcon(itemType);
            m_iconImage.sprite = m_iconShadowImage.sprite = picture;
            m_iconOffImage?.sprite = picture;
        }
        ShowPicture(isShown);
        m_countText?.text = Words.Cook_Amount.With(itemCount, 3);
        if (isSetPossible && TutorialProgress.IsFinished())
            SetPossible(isEnough);
    }

    private void ShowPicture(bool isShown)
    {
        m_iconImage.sceneObject.SetActive(isShown);
        m_iconShadowImage.sceneObject.SetActive(isShown);
    }

    /// <summary>Lets the player drag it and tap it twice.</summary>
    public void SetPossible(bool isPossible)
    {
        m_offImage?.SetActive(!isPossible);
        if (!isPossible)
            ShowRing(false);
        m_iconController.SetPossibleDrag(isPossible);
        SetEnabledDoubleTap(isPossible);
    }

    public void SetEnabledDoubleTap(bool isDoubleTap) => m_isDoubleTap = isDoubleTap;
    public void SelectItem() => m_OnSelectSubject.OnNext(this);
    public void OnDoubleTapSetItem() => m_OnDoubleTapSubject.OnNext(this);
    public void StartDrag() => m_OnStartDragSubject.OnNext(this);
    public void EndDrag(TriggerArea? other) => m_OnEndDragSubject.OnNext(new(this, other));

    public void ShowRing(bool isShown) => m_ring?.SetActive(isShown);

    /// <summary>Keys carry an ingredient to places that wait first.</summary>
    public void SetWaiting(bool isWaiting) => sceneObject.GetInChildren<TriggerArea>().isWaiting = isWaiting;

    // ---- The icon moves

    public async Flow PlayOnStartDragAnimation()
    {
        if (IsRightItem)
            LeaveCopy();
        m_iconOffImage?.sceneObject.SetActive(true);
        m_icon.PlayOnPressAnimation();
        if (m_button is not { } button)
            return;
        button.PlayOnPressAnimation();
        await Step.UntilNextFrame(() => button.IsFinish());
        button.PlayOnReturnAnimation();
    }

    public async Flow PlayOnReleaseAnimation()
    {
        m_icon.PlayOnReleaseAnimation();
        await Step.UntilNextFrame(() => m_icon.IsFinish());
    }

    /// <summary>The ingredient lands in a place of the pot.</summary>
    public async Flow SetItemAnimation(BaseCampPotItem other)
    {
        await m_iconController.Fly(other.Icon.transform.position);
        EventID.Play_SE_BASE_COOK_FOOD_SET.Post();
        TakeCopyAway();
    }

    /// <summary>The ingredient flies out of the pot.</summary>
    public async Flow RemoveItemAnimation(Vector3 position)
    {
        await m_iconController.Fly(position, isSetPosition: false);
        EventID.Play_SE_BASE_COOK_FOOD_REMOVE.Post();
        TakeCopyAway();
        ShowPicture(false);
        m_iconController.transform.localPosition = Vector3.Zero;
    }

    /// <summary>The icon goes back to where it was taken.</summary>
    public async Flow ResetDefaultPosition()
    {
        await m_iconController.Fly(transform.position);
        TakeCopyAway();
        m_OnResetDefaultPosSubject.OnNext(this);
    }

    public void PlayResetDefaultPosition(Vector3 position, float time, Action callback) =>
        Tweens.Move(m_iconController.transform, position, time, completed: () =>
        {
            m_iconController.transform.localPosition = Vector3.Zero;
            callback();
        });

    /// <summary>The shelf sends one of these to a place of the pot; the next one is already there.</summary>
    public async Flow PlaySetItemAnimation(BaseCampPotItem slot)
    {
        EventID.Play_SE_BASE_COOK_FOOD_SET.Post();
        LeaveCopy();
        await m_iconController.Fly(slot.Icon.transform.position);
        TakeCopyAway();
    }

    private void LeaveCopy()
    {
        TakeCopyAway();
        m_cloneItem = SceneObject.Copy(m_iconImage.sceneObject, m_iconController.transform.parent);
        m_cloneItem.transform.siblingIndex = m_iconController.transform.siblingIndex;
    }

    private void TakeCopyAway()
    {
        if (m_cloneItem.IsAlive())
            Destroy(m_cloneItem);
        m_cloneItem = null;
        m_iconOffImage?.sceneObject.SetActive(false);
    }
}
