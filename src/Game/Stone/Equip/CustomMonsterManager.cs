namespace Kelvo.CustomMonster;

/// <summary>
/// The scene in which a creature gets its stones: they are dragged out of the list onto its board, from place to place, and back.
/// Each change is stored at once.
/// </summary>
public sealed class CustomMonsterManager : SingletonMonoBehaviourBase<CustomMonsterManager>
{
    private const float UNLOCK_SECONDS = 0.3f;

    /// <summary>The first stone is seen at work before the lesson goes on.</summary>
    private const float PRIDE_SECONDS = 1.5f;

    private const int PICTURE_FIELD = 0;

    /// <summary>How large the hill below the creature is, against the way to the camera.</summary>
    private const float HILL_SHARE = 0.025f;
    private const short NONE = -1;

    private const string SLOT_TAG = "CustomMonster_CellSlot", STORAGE_TAG = "CustomMonster_FieldStone", STONE_TAG = "CustomMonster_CellStone";

    [Authored] private UIPageScroll m_uiPageScroll;
    [Authored] private CellStone m_baseCellStone;
    [Authored] private UIAnimator m_exitButton;

    /// <summary>Where icons go while they are dragged or fly.</summary>
    [Authored] private Transform m_operationField;

    [Authored] private StorageCount m_count;
    [Authored] private StoneChangeLabels m_changeStatus;
    [Authored] private GlimbleIcon[] m_subGlimbleIcon = [];
    [Authored] private Transform m_charmBoardParent;
    [Authored] private RawImage m_glimbleRenderTarget_0;
    [Authored] private StoneGuide m_guide;
    [Authored] private StoneButtons m_stoneButtons;
    [Authored] private StoneRecycling m_recycling;
    [Authored] private EvolveSwitch m_evolveSwitch;
    [Authored] private PowerPage m_powerPage;

    /// <summary>What is seen with the creature.</summary>
    [Authored] private Transform m_stage;

    private readonly UIAnimatorManager m_uiAnimatorManager = new((int)UILayer.Length);
    private readonly List<CellStone> m_cells = [];
    private List<SortStoneParam> m_sortingParamList = [];
    private SaveData m_saveData;
    private Parameter m_parameter;
    private CharmBoard m_charmBoard;
    private StoneFit m_fit;
    private WornStones m_worn;
    private CellParam? m_selectCellParam;

    /// <summary>The last stone of the list that the player has chosen, and not only pressed on in haste where something else lay before.</summary>
    private short m_wantedStone = NONE;

    /// <summary>The screen is open, so cells are heard.</summary>
    private bool m_isInitialized;

    public enum UILayer { Default, Recycle, Length }

    /// <summary>A stone of the storage, unpacked to be put in order.</summary>
    public sealed record SortStoneParam(short stoneStorageID, long timeTicks, PotentialCalculator.PotentialCommandsExecutor executor);

    /// <summary>A member of the team, and the way to it.</summary>
    public sealed class GlimbleIcon
    {
        public required Image iconImage;
        public required UIAnimator iconButton;
    }

    /// <summary>What a cell of the board or of the stone storage shows, so that both can be dragged alike.</summary>
    public sealed record CellParam
    {
        public required SceneObject cellObj { get; init; }

        /// <summary>On its board; -1 for a stone of the storage.</summary>
        public int slotIndex { get; init; } = -1;

        public SkillID skillID { get; init; } = SkillID.Invalid;

        /// <summary>The stone's key in the stone storage; -1 for none.</summary>
        public short stoneStorageID { get; init; } = -1;

        /// <summary>The slot is open.</summary>
        public bool isActive { get; init; }

        public required IconController iconController { get; init; }

        /// <summary>Whose stone it is; -1 for nobody's.</summary>
        public int monsterStorageIndex { get; init; } = -1;

        /// <summary>The unpacked stone.</summary>
        public PotentialCalculator.PotentialCommandsExecutor? executor { get; init; }

        public PotentialType potentialType { get; init; } = PotentialType.Max;
        public StoneGraphicType graphicType { get; init; }
        public SlotPropertyType propertyType { get; init; }
    }

    /// <summary>The storage key of the creature that gets stones.</summary>
    public int CurrentShowMonstorID { get; private set; } = -1;

    public StoneOrder.SortType CurrentSortType { get; private set; } = StoneOrder.SortType.Power;
    public Parameter Parameter => m_parameter;
    public CharmBoard CharmBoard => m_charmBoard;
    public WornStones WornStones => m_worn;
    public UIAnimatorManager UIAnimatorManager => m_uiAnimatorManager;
    public PotentialStorage PotentialStorage => m_saveData.potentialStorage;

    /// <summary>The one that answers.</summary>
    private UILayer layer => m_recycling.isRecycleState ? UILayer.Recycle : UILayer.Default;

    /// <summary>Whoever only presses on where a window or a button was gets to read about a stone, but doesn't put it on. A lesson leads the hand itself.</summary>
    private static bool isMeant => !Sight.isRepeated || StoneGuide.isSetting;

    private static CustomMonsterMessageManager texts => CustomMonsterMessageManager.instance;
    private static CustomMonsterStatusManager statusPanel => CustomMonsterStatusManager.instance;

    protected override void OnStart() => Run(Main());

    private async Flow Main()
    {
        using var hold = Controls.Hold(this);
        m_saveData = save;
        CurrentShowMonstorID = hub.customMonsterGameData.GetSelectMonsterIDWithUpdate(m_saveData.characterStorage, isFirst: false);
        m_parameter = StoredCreature.Read(CurrentShowMonstorID);
        m_fit = new(m_parameter.potentialConnectMap, hub.skillDataResourceSet);
        m_worn = new(m_saveData, hub.achievementSaveAccessor, CurrentShowMonstorID, m_parameter);

        texts.Initialize();
        await statusPanel.Initialize(m_parameter);
        ShowCreature();
        SetupButtons();
        SetupMemberIcon();
        if (!TutorialProgress.IsFinished())
        {
            m_uiPageScroll.KeepPage();
            await m_guide.Initialize(m_exitButton, [.. m_subGlimbleIcon.Select(static icon => icon.iconButton), .. m_stoneButtons.buttons, .. m_recycling.buttons, .. m_evolveSwitch.buttons, m_powerPage.button]);
        }
        await SetupCharmList();
        SetupStoneCount();
        await SetupStoneList();
        if (hub.customMonsterGameData.isRecycling)
            m_recycling.Open();
        hub.customMonsterGameData.isRecycling = false;
        await FadeIn();
        await StartTutorial();
    }

    private void ShowCreature()
    {
        pictures.Initialize(hub.glimbleDataManager);
        pictures.SetRenderTargetTexuture(PICTURE_FIELD, m_glimbleRenderTarget_0);
        var model = pictures.CreateModel(PICTURE_FIELD, m_parameter.monsterNo, m_parameter.formNo, m_parameter.isRare, addShadow: false, GlimbleObjectFactory.RingType.None);
        model.transform.SetParent(m_stage);
        pictures.SetupInFrame(PICTURE_FIELD, m_parameter.monsterNo);
        // The camera goes near to the small ones: below them the same hill would reach beyond the picture.
        m_stage.Child(0).localScale = Vector3.One * (HILL_SHARE * hub.glimbleDataManager.GetInFrameDataSet().GetData(m_parameter.monsterNo).cameraPosition.Length());
        pictures.SetActive(PICTURE_FIELD, true);
    }

    private void SetupButtons()
    {
        m_changeStatus.Initialize();
        m_uiAnimatorManager.AddExit(m_exitButton, OnExitButton);
        m_uiAnimatorManager.BeginAt((int)UILayer.Default, m_uiPageScroll, m_exitButton);
        m_uiAnimatorManager.BeginAt((int)UILayer.Recycle, m_uiPageScroll, m_exitButton);
        m_stoneButtons.Initialize(this);
        m_recycling.Initialize(this);
        m_uiAnimatorManager.Regist((int)UILayer.Recycle, m_exitButton);
        m_evolveSwitch.Initialize(this);
        m_powerPage.Initialize(this);
        foreach (var icon in m_subGlimbleIcon)
            icon.iconButton.sceneObject.SetActive(false);
    }

    /// <summary>They rest while stones are recycled.</summary>
    internal IEnumerable<UIAnimator> boardButtons =>
        [.. m_subGlimbleIcon.Select(static icon => icon.iconButton).Where(static button => !button.Get<ButtonLook>().isChosen), .. m_evolveSwitch.buttons, m_powerPage.button];

    /// <summary>The team, if the creature is one of it and not alone. Each keeps their place: whoever clicks on there stays with the one who has come.</summary>
    private void SetupMemberIcon()
    {
        var team = m_saveData.battleData.selectFormationData.memberDatas.Select(static member => member.storageIndex).ToArray();
        if (!team.Contains(CurrentShowMonstorID) || team.Count(static member => member != NONE) < 2)
            return;
        foreach (var (icon, member) in m_subGlimbleIcon.Zip(team).Where(static pair => pair.Second != NONE))
        {
            icon.iconButton.sceneObject.SetActive(true);
            icon.iconImage.sprite = GlimbleDataManager.LoadIconSprite((MonsterNo)m_saveData.characterStorage.GetCreature(member).monsterNo);
            if (member == CurrentShowMonstorID)
            {
                var look = icon.iconButton.Get<ButtonLook>();
                look.isOff = look.isChosen = true;
            }
            else
                m_uiAnimatorManager.Add(icon.iconButton, () => ChangeScene(member));
        }
    }

    private IEnumerable<CellSlot> places => m_charmBoard.SkillCharmList.Concat(m_charmBoard.PassiveCharmList);

    private async Flow SetupCharmList()
    {
        m_charmBoard = CharmBoardManager.instance.GetCharmBoard();
        m_charmBoard.OnPointDownObservable.Subscribe(OnPointDownSlotCell).AddTo(this);
        m_charmBoard.OnStartDragObservable.Subscribe(cell => Run(OnStartDragSlotCell(cell))).AddTo(this);
        m_charmBoard.OnEndDragObservable.Subscribe(drop => Run(OnEndDragSlotCell(drop))).AddTo(this);
        m_charmBoard.OnResetDefault.Subscribe(_ => Run(OnResetDefaultCell())).AddTo(this);
        await m_charmBoard.SetupCharmBoard(new()
        {
            charmBoardType = CharmBoard.CharmBoardType.CustomMonster,
            parameter = m_parameter,
            parent = m_charmBoardParent,
            operationField = m_operationField,
            ground = m_uiAnimatorManager.GetGround((int)UILayer.Default),
        }, withSE: false);
        foreach (var place in places)
            PointerEvents.Of(place.CellParam.iconController.sceneObject).pressed.Where(_ => m_uiAnimatorManager.GetGround((int)UILayer.Default) is { isAnswering: true } && isMeant)
                .Subscribe(_ => Run(PutOn(FindShownCell(m_selectCellParam?.stoneStorageID ?? NONE), place))).AddTo(this);
    }

    private async Flow FadeIn()
    {
        await scenes.FadeIn();
        scenes.ActivateEventSystem();
        m_uiAnimatorManager.ChangeButtonInterruptBroadcast(TutorialProgress.GetNow());
        m_uiAnimatorManager.ActivateWithBroadcast((int)layer);
        // The lesson points at a stone of the first page.
        if (TutorialProgress.IsFinished())
            m_uiPageScroll.ActivateButtonWithBroadcast();
        m_isInitialized = true;
    }

    // ---- The list

    public void SetupStoneCount()
    {
        m_count.Show(PotentialStorage.GetDataCount(), PotentialStorage.CurrentDataCapacity);
        m_recycling.ShowNeed(PotentialStorage.IsFullOrOver());
    }

    private async Flow SetupStoneList()
    {
        m_uiPageScroll.OnSetupItem.Subscribe(SetupStoneCell).AddTo(this);
        m_uiPageScroll.OnChangePage.Subscribe(_ =>
        {
            ShowPage();
            SetupSelectStorageCell(m_selectCellParam);
        }).AddTo(this);
        SetupSort();
        await m_uiPageScroll.CreateScrollItemList(
            m_baseCellStone.sceneObject, Math.Max(PotentialStorage.GetDataCount(), PotentialStorage.CurrentDataCapacity), item => SetupStoneTapEvent(item.itemObj.Get<CellStone>()));
        ShowPage();
    }

    private void SetupSort() => m_sortingParamList = StoneOrder.Sort(UnpackStones(), CurrentSortType);

    internal void ChangeOrder(StoneOrder.SortType type)
    {
        CurrentSortType = type;
        SetupSort();
        m_uiPageScroll.Show(0);
    }

    /// <summary>Shows the stones that there are now, and no page behind the last of them.</summary>
    internal void RefreshList()
    {
        SetupSort();
        var last = m_sortingParamList.Count - 1;
        if (m_uiPageScroll.currentPageIndex > m_uiPageScroll.PageOf(last))
            m_uiPageScroll.Show(last);
        else
            m_uiPageScroll.UpdateItemList();
        SetupSelectStorageCell(m_selectCellParam);
    }

    internal List<SortStoneParam> UnpackStones() => StoneOrder.Unpack(PotentialStorage);

    private void SetupStoneCell(UIPageScroll.ItemParam item)
    {
        var stone = item.itemIndex < m_sortingParamList.Count ? m_sortingParamList[item.itemIndex] : null;
        var key = stone?.stoneStorageID ?? NONE;
        var cell = item.itemObj.Get<CellStone>();
        cell.Setup(item.itemIndex, key, stone?.executor, PotentialStorage.GetCharacterStorageIndex(key), CurrentShowMonstorID, m_recycling.isRecycleState,
            m_uiAnimatorManager.GetGround((int)layer));
        cell.SetRecycle(m_recycling.IsChosen(key));
        cell.SetOnShownPage(m_uiPageScroll.IsShowPageItem(item.itemIndex));
    }

    private void SetupStoneTapEvent(CellStone cell)
    {
        m_cells.Add(cell);
        cell.OnPointDownObservable.Where(_ => m_isInitialized).Subscribe(OnPointDownStorageCell).AddTo(this);
        cell.OnStartDragObservable.Where(_ => m_isInitialized).Subscribe(dragged => Run(OnStartDragStorageCell(dragged))).AddTo(this);
        cell.OnEndDragObservable.Where(_ => m_isInitialized).Subscribe(drop => Run(OnEndDragStorageCell(drop))).AddTo(this);
        cell.OnResetDefault.Where(_ => m_isInitialized).Subscribe(_ => Run(OnResetDefaultCell())).AddTo(this);
        cell.Initialize(m_operationField);
        cell.CellParam.iconController.OnDoubleTapObservable.Where(_ => m_isInitialized && cell.CellParam.stoneStorageID == m_wantedStone).Subscribe(_ => Run(PutOn(cell, FindFreePlace(cell)))).AddTo(this);
    }

    private void ShowPage()
    {
        foreach (var cell in m_cells)
            cell.SetOnShownPage(m_uiPageScroll.IsShowPageItem(cell.PageItemIndex));
    }

    /// <summary>The cell of the page on view that shows a stone.</summary>
    internal CellStone? FindShownCell(short stoneStorageID) => stoneStorageID == NONE ? null
        : m_cells.Find(cell => cell.CellParam.stoneStorageID == stoneStorageID && m_uiPageScroll.IsShowPageItem(cell.PageItemIndex));

    public void Dirty(short stoneStorageID) => PotentialStorage.Dirty(stoneStorageID);

    // ---- Which stone is chosen

    private void OnPointDownStorageCell(CellStone cell)
    {
        if (!TutorialProgress.IsFinished() && !StoneGuide.isSetting)
            return;
        if (isMeant || !Sight.isHasty)
            m_wantedStone = cell.CellParam.stoneStorageID;
        EventID.Play_SE_SYS_TOUCH_1.Post();
        Dirty(cell.CellParam.stoneStorageID);
        cell.SetupNewIcon();
        if (m_recycling.isRecycleState)
            m_recycling.Select(cell);
        Choose(cell.CellParam);
    }

    private void OnPointDownSlotCell(CellParam cell)
    {
        if (!TutorialProgress.IsFinished())
            return;
        EventID.Play_SE_SYS_TOUCH_1.Post();
        if (cell.skillID != SkillID.Invalid)
        {
            var position = cell.cellObj.transform.position;
            statusPanel.SkillStatus.Setup(m_parameter.potentialConnectMap, cell.slotIndex, cell.skillID);
            statusPanel.SkillStatus.Show(position.X, position.Y, position.Z);
        }
        else if (cell.stoneStorageID != NONE)
        {
            Dirty(cell.stoneStorageID);
            Choose(cell);
        }
    }

    private void Choose(CellParam cell)
    {
        SetupSelectStorageCell(cell);
        m_charmBoard.SetupSelectSlotCell(cell.stoneStorageID, isAnimSkip: false);
        statusPanel.ShowStoneStatus(cell.executor);
    }

    public void SetupSelectStorageCell(CellParam? cellParam)
    {
        m_selectCellParam = cellParam;
        foreach (var cell in m_cells)
            cell.ShowChoice(cellParam?.stoneStorageID ?? NONE);
    }

    internal void ForgetChoice()
    {
        SetupSelectStorageCell(null);
        foreach (var place in places)
            Run(place.OnUnSelect());
    }

    // ---- Carrying stones

    private async Flow OnStartDragStorageCell(CellStone dragged)
    {
        Dirty(dragged.CellParam.stoneStorageID);
        BeginDrag(dragged.CellParam);
        if (StoneGuide.isSetting)
            m_guide.Show(StoneGuide.GuideFocusType.Draging, FindFreePlace(dragged));
        await dragged.PlayOnStartDragAnimation();
    }

    private async Flow OnStartDragSlotCell(CellSlot dragged)
    {
        BeginDrag(dragged.CellParam);
        await dragged.PlayOnStartDragAnimation();
    }

    /// <summary>The places that take the stone are framed.</summary>
    private void BeginDrag(CellParam stone)
    {
        foreach (var cell in places)
            if (cell.CellParam.isActive && m_fit.IsPossibleSetStone(stone, cell.CellParam))
                cell.ShowFocus(cell.CellParam.potentialType);
        storageArea.isWaiting = stone.slotIndex != NONE;
        m_operationField.SetAsLastSibling();
    }

    private void EndDrag()
    {
        foreach (var cell in places)
            cell.HideFocus();
        storageArea.isWaiting = false;
    }

    /// <summary>Around the whole list: stones of the board can go back there.</summary>
    private TriggerArea storageArea => m_uiPageScroll.sceneObject.FindInParents<TriggerArea>()!;

    private async Flow OnEndDragStorageCell(CellStone.EndDragParam drop)
    {
        using var hold = Controls.Hold(this);
        var (cell, stone) = (drop.cellStone, drop.cellStone.CellParam);
        EndDrag();
        await cell.PlayOnReleaseAnimation();
        var target = FindSlot(drop.other);
        if (target != null && m_fit.CanExchange(stone, target.CellParam))
        {
            if (IsUsefulOn(stone, target.CellParam))
            {
                await ReplaceStorage(cell, target);
                return;
            }
            await cell.ResetDefaultPosition();
            Run(Dialog.Tell(texts.SkillSetStoneText));
        }
        else
            await cell.ResetDefaultPosition();
        if (StoneGuide.isSetting)
            ShowFirstDrag();
    }

    private async Flow OnEndDragSlotCell(CellSlot.EndDragParam drop)
    {
        using var hold = Controls.Hold(this);
        var (cell, stone) = (drop.cellSlot, drop.cellSlot.CellParam);
        EndDrag();
        await cell.PlayOnReleaseAnimation();
        if (drop.other is { tag: STORAGE_TAG or STONE_TAG })
        {
            await RemoveCellSlot(cell);
            return;
        }
        var isRefused = false;
        if (FindSlot(drop.other) is { } target)
        {
            cell.DeActiveSelect();
            target.DeActiveSelect();
            if (m_fit.CanExchange(stone, target.CellParam))
            {
                if (IsUsefulOn(stone, target.CellParam))
                {
                    await ReplaceSlot(cell, target);
                    return;
                }
                isRefused = true;
            }
        }
        await cell.ResetDefaultPosition();
        if (isRefused)
            Run(Dialog.Tell(texts.SkillSetStoneText));
    }

    private static CellSlot? FindSlot(TriggerArea? area) => area is { tag: SLOT_TAG } ? area.sceneObject.FindInParents<CellSlot>() : null;

    private bool IsUsefulOn(CellParam stone, CellParam place) =>
        stone.potentialType != PotentialType.SkillLink || m_fit.TrySetStoneType(place.slotIndex, stone.graphicType);

    // ---- Changing the board

    private async Flow ReplaceStorage(CellStone cell, CellSlot target)
    {
        var giver = cell.CellParam.monsterStorageIndex is not NONE and var wearer ? m_saveData.characterStorage.GetData(wearer) : null;
        // A stone that lay there flies to its own cell, if that is to be seen.
        await Exchange(cell.CellParam, target.CellParam, FindShownCell(target.CellParam.stoneStorageID)?.transform.position);
        cell.DestroyClone();
        if (giver != null)
            statusPanel.ShowStoneStatus(cell.CellParam.executor, giver);
        await EndExchange(cell.CellParam);
    }

    private async Flow ReplaceSlot(CellSlot cell, CellSlot target)
    {
        var from = cell.CellParam;
        await Exchange(from, target.CellParam, target.CellParam.stoneStorageID == NONE ? null : cell.transform.position);
        await EndExchange(from);
    }

    /// <summary>For who doesn't like to drag: two taps on a stone that nobody wears, or one on the stone and one on a free place.</summary>
    private async Flow PutOn(CellStone? cell, CellSlot? place)
    {
        if (cell is not { CellParam.monsterStorageIndex: NONE } || place == null || !IsFreeFor(cell.CellParam, place) || m_recycling.isRecycleState || !TutorialProgress.IsFinished() && !StoneGuide.isSetting)
            return;
        using var hold = Controls.Hold(this);
        cell.CreateClone();
        await ReplaceStorage(cell, place);
    }

    private CellSlot? FindFreePlace(CellStone stone) => places.FirstOrDefault(place => IsFreeFor(stone.CellParam, place));

    private bool IsFreeFor(CellParam stone, CellSlot place) => place.CellParam is { isActive: true, stoneStorageID: NONE } && m_fit.IsPossibleSetStone(stone, place.CellParam);

    /// <param name="way">Where the other stone flies, if it does.</param>
    private async Flow Exchange(CellParam from, CellParam to, Vector3? way)
    {
        var (icon, otherIcon) = (from.iconController, to.iconController);
        otherIcon.SetLockDrag(true);
        m_worn.Exchange(from, to);
        m_saveData.StartSave(isForce: false);

        var flight = icon.Fly(to.cellObj.transform.position);
        if (way is { } goal)
            await Step.All(flight, otherIcon.Fly(goal));
        else
            await flight;
        EventID.Play_SE_SYS_STONE_SET.Post();
        await m_charmBoard.UpdateCharmBoard(m_parameter, withSE: true);
        otherIcon.SetLockDrag(false);
    }

    private async Flow EndExchange(CellParam moved)
    {
        m_uiPageScroll.UpdateItemList();
        m_charmBoard.SetupSelectSlotCell(moved.stoneStorageID, isAnimSkip: false);
        SetupSelectStorageCell(moved);
        await statusPanel.SetupGlimbleStatus(m_parameter);
        if (!StoneGuide.isSetting)
            return;
        TutorialProgress.Progress();
        await Step.Seconds(PRIDE_SECONDS);
        await StartTutorial();
    }

    /// <summary>Puts a stone of the board back into the storage.</summary>
    private async Flow RemoveCellSlot(CellSlot cell)
    {
        var stone = cell.CellParam;
        m_worn.Remove(stone);
        m_saveData.StartSave(isForce: false);
        cell.DeActiveSelect();
        var icon = stone.iconController;
        await icon.Fly(FindShownCell(stone.stoneStorageID)?.transform.position ?? icon.transform.position);
        EventID.Play_SE_SYS_STONE_REMOVE.Post();
        await m_charmBoard.UpdateCharmBoard(m_parameter, withSE: true);
        await statusPanel.SetupGlimbleStatus(m_parameter);
        var (hp, attack) = statusPanel.GetDiffStatus();
        m_changeStatus.Show(cell.transform.position, hp, attack);
        await OnResetDefaultCell();
        SetupSelectStorageCell(stone);
    }

    private async Flow OnResetDefaultCell()
    {
        using var hold = Controls.Hold(this);
        m_uiPageScroll.UpdateItemList();
        SetupSelectStorageCell(m_selectCellParam);
        if (!TutorialProgress.IsFinished())
            return;
        await RefreshBoard(withSE: true);
    }

    private async Flow RefreshBoard(bool withSE)
    {
        await m_charmBoard.UpdateCharmBoard(m_parameter, withSE);
        if (m_selectCellParam is { stoneStorageID: not NONE and var chosen } && m_charmBoard.IsSetCharmBoard(chosen))
            m_charmBoard.SetupSelectSlotCell(chosen, isAnimSkip: true);
    }

    /// <summary>Whatever flies from now on does so above the rest.</summary>
    internal void ShowFlightsOnTop() => m_operationField.SetAsLastSibling();

    /// <summary>Shows what the creature wears now.</summary>
    internal async Flow ShowWorn(bool withSE)
    {
        await statusPanel.SetupGlimbleStatus(m_parameter);
        await Step.Seconds(UNLOCK_SECONDS);
        await RefreshBoard(withSE);
        RefreshList();
    }

    // ---- Ways out

    private void OnExitButton()
    {
        if (m_recycling is { isRecycleState: true, isErrand: false })
        {
            m_recycling.Leave();
            return;
        }
        var scene = hub.exitSceneGameData.Pop();
        scenes.Next(scene, scene is ScenePath.BASECAMP_BASECAMP or ScenePath.WORLDMAP_WORLDMAP ? FadeType.Wipe_Glimble_End : FadeType.Wipe_M);
    }

    private void ChangeScene(int nextStorageID)
    {
        hub.customMonsterGameData.SetSelectMonsterID(m_saveData.characterStorage, nextStorageID);
        scenes.Next(ScenePath.CUSTOMMONSTER_CUSTOMMONSTER, FadeType.Wipe_M);
    }

    /// <summary>No other scene needs the picture.</summary>
    protected override void OnDestroyed()
    {
        if (pictures.IsAlive())
            pictures.SetActive(PICTURE_FIELD, false);
        base.OnDestroyed();
    }

    // ---- Lessons

    private async Flow StartTutorial()
    {
        if (TutorialProgress.Equal(TutorialSeq.Seq_0800_Howto_CustomMonster))
            await Teach(HowToType.CustomMonster);
        if (StoneGuide.isSetting)
        {
            TellButtons();
            ShowFirstDrag();
        }
        if (TutorialProgress.Equal(TutorialSeq.Seq_0910_Howto_CustomMonster))
            await Teach(HowToType.SetEvolveStone);
        if (!TutorialProgress.Equal(TutorialSeq.Seq_1000_Guide_CustomMonster))
            return;
        TellButtons();
        m_guide.Show(StoneGuide.GuideFocusType.Exit);
        foreach (var cell in m_cells)
            cell.CellParam.iconController.SetPossibleDrag(false);
        m_charmBoard.SetPossibleDrag(false);
    }

    private async Flow Teach(HowToType topic)
    {
        await hub.howToManager.StartHowTo(topic, this);
        TutorialProgress.Progress();
    }

    private void TellButtons() => m_uiAnimatorManager.ChangeButtonInterruptBroadcast(TutorialProgress.GetNow());

    /// <summary>From the first stone of the list to a place that takes it.</summary>
    private void ShowFirstDrag() => m_guide.Show(StoneGuide.GuideFocusType.StartDrag, FindShownCell(m_sortingParamList[0].stoneStorageID) is { } first ? FindFreePlace(first) : null);
}
