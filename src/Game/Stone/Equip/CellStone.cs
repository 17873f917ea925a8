namespace Kelvo.CustomMonster;

using static Kelvo.UI.UIAnimator.AnimationType;

/// <summary>
/// A cell in the list of all stones. It shows a stone and who wears it, and tells what is done to its icon; what a drop means is
/// up to the screen.
/// </summary>
public sealed class CellStone : Component
{
    private const float BORROWED = 0.12f, USED = 0.62f;

    [Authored] private Image m_iconImage;
    [Authored] private SceneObject m_buttonImage;
    [Authored] private SceneObject m_buttonRecycleImage;
    [Authored] private Text m_mainPropValue;
    [Authored] private Image m_setGlimbleIcon;

    /// <summary>Lies over a stone that is worn: thin if it can still be had from its wearer.</summary>
    [Authored] private Image m_offIcon;

    [Authored] private SceneObject m_newIcon;
    [Authored] private IconController m_iconController;
    [Authored] private TriggerArea m_area;
    [Authored] private UIAnimator m_buttonAnimator;
    [Authored] private SceneObject m_recycleCheckBox;
    [Authored] private SceneObject m_recycleCheckMark;
    [Authored] private SceneObject m_selectMarker;

    /// <summary>What stays behind while the icon is away.</summary>
    [Authored] private Image m_cloneItem;

    private readonly Subject<CellStone> m_OnPointDownSubject = new();
    private readonly Subject<CellStone> m_OnStartDragSubject = new();
    private readonly Subject<EndDragParam> m_OnEndDragSubject = new();
    private readonly Subject<Unit> m_OnResetDefault = new();
    private CellStoneType m_cellStoneType = CellStoneType.Blank;
    private bool m_isRecycle;

    public enum CellStoneType
    {
        /// <summary>Nobody wears the stone.</summary>
        Default,
        Blank,

        /// <summary>Another creature wears it.</summary>
        SetSlot,

        /// <summary>The creature that the screen shows wears it.</summary>
        SetSlotSelf,
    }

    /// <param name="other">What the icon was dropped on, if anything.</param>
    public sealed record EndDragParam(CellStone cellStone, TriggerArea? other);

    /// <summary>Its place in the list.</summary>
    public int PageItemIndex { get; private set; } = -1;

    public StoneCellParam CellParam { get; private set; }
    public UIAnimator ButtonAnimator => m_buttonAnimator;

    public Observable<CellStone> OnPointDownObservable => m_OnPointDownSubject;
    public Observable<CellStone> OnStartDragObservable => m_OnStartDragSubject;
    public Observable<EndDragParam> OnEndDragObservable => m_OnEndDragSubject;

    /// <summary>The icon is back in its cell.</summary>
    public Observable<Unit> OnResetDefault => m_OnResetDefault;

    private bool isWorn => m_cellStoneType is CellStoneType.SetSlot or CellStoneType.SetSlotSelf;

    /// <summary>To be called once.</summary>
    /// <param name="operationField">Where the icon goes while it is dragged.</param>
    public void Initialize(Transform operationField)
    {
        m_iconController.Setup(operationField);
        m_iconController.Initialize();
        PlaceCell.Initialize(m_buttonAnimator);
        m_iconController.OnPointerDownObservable.Where(_ => m_cellStoneType != CellStoneType.Blank).Subscribe(_ => m_OnPointDownSubject.OnNext(this)).AddTo(this);
        m_iconController.OnStartDragObservable.Where(_ => CanBeCarried()).Subscribe(_ => m_OnStartDragSubject.OnNext(this)).AddTo(this);
        m_iconController.OnEndDragObservable.Where(_ => CanBeCarried()).Subscribe(other => m_OnEndDragSubject.OnNext(new(this, other))).AddTo(this);

        bool CanBeCarried() => m_cellStoneType is CellStoneType.Default or CellStoneType.SetSlot;
    }

    // ---- What it shows

    /// <param name="stone">None for a blank cell.</param>
    /// <param name="wearer">The storage key of the creature that wears it; -1 for none.</param>
    /// <param name="shownCreature">The one that the screen shows, if any.</param>
    internal void Setup(
        int pageItemIndex, short stoneStorageID, PotentialCalculator.PotentialCommandsExecutor? stone, int wearer, int shownCreature, bool isRecycleState, IButtonGround? ground)
    {
        m_iconController.ground = ground;
        var header = stone?.header;
        PageItemIndex = pageItemIndex;
        CellParam = new()
        {
            cellObj = sceneObject,
            stoneStorageID = stoneStorageID,
            monsterStorageIndex = wearer,
            isActive = true,
            iconController = m_iconController,
            executor = stone,
            potentialType = header?.potentialType ?? PotentialType.Passive,
            graphicType = header?.graphicType ?? StoneGraphicType.Attack,
            propertyType = stone?.GetSlotPropertyType() ?? SlotPropertyType.Attack,
        };
        m_cellStoneType = header == null ? CellStoneType.Blank
            : wearer == -1 ? CellStoneType.Default
            : wearer == shownCreature ? CellStoneType.SetSlotSelf : CellStoneType.SetSlot;

        var isFilled = header != null;
        m_buttonImage.SetActive(isFilled);
        m_iconController.sceneObject.SetActive(isFilled);
        m_offIcon.sceneObject.SetActive(isWorn);
        m_offIcon.alpha = m_cellStoneType == CellStoneType.SetSlot && !isRecycleState ? BORROWED : USED;
        m_cloneItem.sceneObject.SetActive(false);
        m_iconController.SetPossibleDrag(!isRecycleState && m_cellStoneType is CellStoneType.Default or CellStoneType.SetSlot);
        m_iconController.SetPossibleTap(isFilled);
        if (stone != null && header != null)
            ShowStone(stone, header);
        m_setGlimbleIcon.sceneObject.SetActive(isWorn);
        if (isWorn && save.characterStorage.GetData(wearer) is { } creature)
            m_setGlimbleIcon.sprite = GlimbleDataManager.LoadIconSprite((MonsterNo)creature.monsterNo);
        ChangeRecycleMode(isRecycleState);
        SetupNewIcon();
    }

    private void ShowStone(PotentialCalculator.PotentialCommandsExecutor stone, CommandHeader header)
    {
        var stones = hub.potentialDataManager;
        if (StoneDescription.LoadPicture(header) is { } sprite)
            m_iconImage.sprite = m_cloneItem.sprite = sprite;
        m_mainPropValue.text = stone.commands is [var main, ..] ? stones.GetPropertyValueString(main, isPlusMinus: false) : "";
    }

    /// <summary>For lists out of which nothing is carried: a worn stone is as good there as any other.</summary>
    /// <param name="isOff">Nothing can be done with the stone.</param>
    public void SetupForChoice(bool isOff)
    {
        m_iconController.SetPossibleDrag(false);
        m_offIcon.sceneObject.SetActive(isOff);
        m_offIcon.alpha = USED;
    }

    /// <summary>A worn stone shows its wearer instead, and one that can be ticked its tick.</summary>
    public void SetupNewIcon() => m_newIcon.SetActive(!isWorn && !m_isRecycle && save.potentialStorage.IsNew(CellParam.stoneStorageID));

    /// <summary>Cells of other pages lie below the rest of the screen, where nothing may be dropped on them.</summary>
    public void SetOnShownPage(bool isOnShownPage) => m_area.isEnabled = isOnShownPage;

    public void OnSelect()
    {
        if (m_isRecycle)
            return;
        m_selectMarker.SetActive(true);
        m_buttonAnimator.PlaySelectAnimation();
    }

    /// <summary>Marks the cell if it shows the chosen stone. A blank one shows none.</summary>
    public void ShowChoice(int chosen)
    {
        if (m_cellStoneType != CellStoneType.Blank && CellParam.stoneStorageID == chosen)
            OnSelect();
        else
            OnUnSelect();
    }

    public void OnUnSelect() => m_selectMarker.SetActive(false);

    /// <summary>Stones can be ticked, and none is chosen.</summary>
    public void ChangeRecycleMode(bool isRecycle)
    {
        m_isRecycle = isRecycle;
        var isFilled = m_cellStoneType != CellStoneType.Blank;
        m_recycleCheckBox.SetActive(isRecycle && m_cellStoneType == CellStoneType.Default);
        m_buttonRecycleImage.SetActive(isRecycle && isFilled);
        SetRecycle(false);
        OnUnSelect();
    }

    public void SetRecycle(bool isSelect) => m_recycleCheckMark.SetActive(isSelect);

    // ---- How the icon comes and goes

    public void CreateClone() => m_cloneItem.sceneObject.SetActive(true);
    public void DestroyClone() => m_cloneItem.sceneObject.SetActive(false);

    public async Flow PlayOnStartDragAnimation()
    {
        CreateClone();
        await PlaceCell.TakeIcon(m_buttonAnimator);
    }

    public Flow PlayOnReleaseAnimation() => PlaceCell.PutIconDown(m_buttonAnimator);

    /// <summary>The icon has been brought somewhere by the screen and comes down there.</summary>
    public async Flow PlayAutoSetAnimation()
    {
        m_buttonAnimator.PlayOnReturnAnimation();
        await Step.UntilNextFrame(() => m_buttonAnimator.IsFinish(Return));
        DestroyClone();
    }

    /// <summary>Has the icon fly back into its cell.</summary>
    public async Flow ResetDefaultPosition()
    {
        await m_iconController.Fly(transform.position);
        EventID.Play_SE_SYS_STONE_REMOVE.Post();
        DestroyClone();
        m_OnResetDefault.OnNext(Unit.Default);
    }
}
