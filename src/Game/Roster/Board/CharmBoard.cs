namespace Kelvo.UI;

using static UIAnimator.AnimationType;

/// <summary>
/// The picture of a creature's board: four slots of its skills, the nine places for stones, the links between neighbours and the
/// lines that are full. It passes on what is done to its cells and decides nothing. Screens borrow it from <see cref="CharmBoardManager"/>.
/// </summary>
public sealed class CharmBoard : Component
{
    private const int SKILL_CELL_NUM = 4;
    private const float PROMISED = 0.5f;

    private static readonly Dictionary<UIAnimation, int> s_lineStates = new()
    {
        [In] = Crc32.Of("bingo_line_in"),
        [Out] = Crc32.Of("bingo_line_out"),
        [Idle] = Crc32.Of("bingo_line_idle"),
    };

    [Authored] private CharmParam m_charmParam;
    [Authored] private BingoParam m_bingoParam;

    private readonly UIAnimatorManager m_uiAnimatorManager = new((int)UILayer.Length, UIAnimatorManagerAccessor.RegistType.Static);
    private readonly Subject<StoneCellParam> m_OnPointDownSubject = new();
    private readonly Subject<StoneCellParam> m_OnPointUpSubject = new();
    private readonly Subject<CellSlot> m_OnStartDragSubject = new();
    private readonly Subject<CellSlot.EndDragParam> m_OnEndDragSubject = new();
    private readonly Subject<Unit> m_OnResetDefault = new();
    private readonly List<CellSlot> m_skillCharmList = [];
    private readonly List<CellSlot> m_passiveCharmList = [];
    private Description m_desc;

    /// <summary>Lit lamps as of the last look. It outlives a return to the pool, so a new borrower begins without sound.</summary>
    private int m_bingoCount;

    private enum UILayer { Default, Length }

    /// <summary>Only the cells of the first one can be touched.</summary>
    public enum CharmBoardType { CustomMonster, CustomTeam, Result, Length }

    public sealed class CharmParam
    {
        /// <summary>The links between the skill cells, from left to right.</summary>
        public SceneObject[] skillLink = [];
        public required Transform skillSlotList;

        /// <summary>The links between the stone cells, first those along the rows, then those down the columns.</summary>
        public SceneObject[] passiveLink = [];
        public required Transform passiveSlotList;
        public required CellSlot baseCellSlot;
    }

    public sealed class BingoParam
    {
        /// <summary>A lamp for each bonus that full lines can earn.</summary>
        public SceneObject[] bingoPoints = [];

        /// <summary>What each bonus is, and how much.</summary>
        public Text[] bonusNames = [];
        public Text[] bonusValues = [];

        /// <summary>All of them.</summary>
        public required RectTransform bonuses;

        public required UIAnimator bingoHorizontal_1;
        public required UIAnimator bingoHorizontal_2;
        public required UIAnimator bingoHorizontal_3;
        public required UIAnimator bingoVertical_1;
        public required UIAnimator bingoVertical_2;
        public required UIAnimator bingoVertical_3;

        /// <summary>In the order of <see cref="BingoType"/>, which begins with no line at all.</summary>
        internal UIAnimator[] lines => [bingoHorizontal_1, bingoHorizontal_2, bingoHorizontal_3, bingoVertical_1, bingoVertical_2, bingoVertical_3];
    }

    public sealed class Description
    {
        public CharmBoardType charmBoardType;
        public required Parameter parameter;
        public required Transform parent;

        /// <summary>Where icons go while they are dragged.</summary>
        public Transform? operationField;

        internal IButtonGround? ground;
    }

    public List<CellSlot> SkillCharmList => m_skillCharmList;
    public List<CellSlot> PassiveCharmList => m_passiveCharmList;
    public Observable<StoneCellParam> OnPointDownObservable => m_OnPointDownSubject;
    public Observable<StoneCellParam> OnPointUpObservable => m_OnPointUpSubject;
    public Observable<CellSlot> OnStartDragObservable => m_OnStartDragSubject;
    public Observable<CellSlot.EndDragParam> OnEndDragObservable => m_OnEndDragSubject;
    public Observable<Unit> OnResetDefault => m_OnResetDefault;

    private IEnumerable<CellSlot> cells => m_skillCharmList.Concat(m_passiveCharmList);
    private PotentialConnectMap board => m_desc.parameter.potentialConnectMap;

    /// <summary>To be run once.</summary>
    public async Flow Initialize()
    {
        foreach (var line in m_bingoParam.lines)
            line.Initialize(s_lineStates);
        await Step.nextFrame;

        Create(m_skillCharmList, SKILL_CELL_NUM, m_charmParam.skillSlotList);
        Create(m_passiveCharmList, CreatureLimits.PotentialSlotMax, m_charmParam.passiveSlotList);
    }

    private void Create(List<CellSlot> list, int count, Transform parent)
    {
        for (var i = 0; i < count; i++)
        {
            var cell = SceneObject.Copy(m_charmParam.baseCellSlot, parent);
            cell.sceneObject.SetActive(true);
            cell.Initialize();
            cell.OnPointDownObservable.Subscribe(m_OnPointDownSubject.OnNext).AddTo(this);
            cell.OnPointUpObservable.Subscribe(m_OnPointUpSubject.OnNext).AddTo(this);
            cell.OnStartDragObservable.Subscribe(m_OnStartDragSubject.OnNext).AddTo(this);
            cell.OnEndDragObservable.Subscribe(m_OnEndDragSubject.OnNext).AddTo(this);
            cell.OnResetDefault.Subscribe(m_OnResetDefault.OnNext).AddTo(this);
            m_uiAnimatorManager.Regist((int)UILayer.Default, cell.ButtonAnimator);
            list.Add(cell);
        }
    }

    // ---- Showing a creature

    /// <summary>Hangs the board up with a creature's stones and skills.</summary>
    /// <param name="withSE">More full lines than before are heard.</param>
    public async Flow SetupCharmBoard(Description desc, bool withSE)
    {
        m_desc = desc;
        foreach (var cell in cells)
        {
            cell.HideFocus(); // whoever had the board before may have left in the middle of something
            cell.StandOn(desc.ground);
            if (desc.operationField != null)
                cell.Setup(desc.operationField);
        }
        if (desc.charmBoardType == CharmBoardType.CustomMonster)
            m_uiAnimatorManager.ActivateWithBroadcast((int)UILayer.Default);
        else
            m_uiAnimatorManager.DeactivateAll();
        transform.SetParentClean(desc.parent);
        // Where three boards stand side by side, the names of the bonuses can still be read.
        var isNarrow = desc.charmBoardType == CharmBoardType.Result;
        m_bingoParam.bonuses.localScale = isNarrow ? new(1.18f, 1.26f, 1) : Vector3.One;
        m_bingoParam.bonuses.anchoredPosition = new(0, isNarrow ? -6 : 0);
        ShowCharmBoard();
        await ShowBoard(withSE);
    }

    /// <summary>
    /// Shows what has become of the board. It stays where it hangs: a scene that is about to go may still ask for this when its
    /// board has been given back already.
    /// </summary>
    public async Flow UpdateCharmBoard(Parameter parameter, bool withSE)
    {
        m_desc.parameter = parameter;
        await ShowBoard(withSE);
    }

    private async Flow ShowBoard(bool withSE)
    {
        foreach (var line in m_bingoParam.lines)
            line.sceneObject.SetActive(false);
        var isDisableDrag = m_desc.charmBoardType != CharmBoardType.CustomMonster;
        for (var i = 0; i < m_skillCharmList.Count; i++)
            m_skillCharmList[i].Setup(board.skillSlots[i], board, isDisableDrag);
        for (var i = 0; i < board.slots.Count; i++)
            m_passiveCharmList[i].Setup(board.slots[i], board, isDisableDrag);
        foreach (var cell in cells)
            cell.DeActiveSelect();
        await Step.nextFrame;

        foreach (var link in board.skillLinks.Take(m_charmParam.skillLink.Length))
            m_charmParam.skillLink[link.index].SetActive(link.isActive);
        foreach (var link in board.links)
            m_charmParam.passiveLink[link.index].SetActive(link.isActive);
        await Step.nextFrame;

        await SetupBingo(m_desc.parameter.monsterNo, withSE);
    }

    /// <summary>Shows what has become of one place, and nothing that follows from it.</summary>
    public async Flow UpdateCharmBoardSlot(int slotIndex, Parameter parameter)
    {
        m_desc.parameter = parameter;
        foreach (var cell in m_passiveCharmList)
            if (cell.CellParam.slotIndex == slotIndex)
                cell.Setup(board.slots[slotIndex], board, isDisableDrag: true);
        await Step.nextFrame;
    }

    private async Flow SetupBingo(MonsterNo monsterNo, bool withSE)
    {
        for (var i = 0; i < CreatureLimits.BingoMax; i++)
        {
            if (board.GetBingo(i) is not { isBingo: true } bingo)
                continue;
            Run(ShowBingoLine(m_bingoParam.lines[bingo.type - BingoType.Horizon_0]));
            foreach (var slot in bingo.slots)
            {
                var cell = GetCellSlot(slot.index, SlotType.Other);
                cell.Run(cell.ShowBingoEffect());
            }
        }

        var bonuses = hub.glimbleDataManager.GetBingoData(monsterNo).CreateCommands(board.GetBingoPropertyIndices());
        var count = 0;
        for (var i = 0; i < m_bingoParam.bingoPoints.Length; i++)
        {
            var isLit = i < bonuses.Count && board.GetBingo(i) is { isBingo: true };
            m_bingoParam.bingoPoints[i].SetActive(isLit);
            count += isLit ? 1 : 0;
            ShowBonus(i, i < bonuses.Count ? bonuses[i] : null, isLit);
        }
        if (withSE && count > m_bingoCount)
            EventID.Play_SE_SYS_STONE_BINGO.Post();
        m_bingoCount = count;
        await Step.nextFrame;
    }

    private void ShowBonus(int index, ICommand? bonus, bool isLit)
    {
        var (stones, name, value) = (hub.potentialDataManager, m_bingoParam.bonusNames[index], m_bingoParam.bonusValues[index]);
        name.text = bonus == null ? "" : stones.GetPropertyName(bonus);
        value.text = bonus == null ? "" : stones.GetPropertyValueString(bonus, isPlusMinus: true);
        // A promise is paler than what holds already.
        name.color = value.color = name.color.WithAlpha(isLit ? 1 : PROMISED);
    }

    private static async Flow ShowBingoLine(UIAnimator line)
    {
        line.sceneObject.SetActive(true);
        line.SetTime(In, 0);
        line.PlayInAnimation();
        await Step.UntilNextFrame(line.IsFinish);
        line.PlayIdleAnimation();
    }

    // ---- Cells

    /// <summary>Marks the cells that hold a stone, and no others.</summary>
    public void SetupSelectSlotCell(short stoneStorageID, bool isAnimSkip)
    {
        foreach (var cell in cells)
        {
            if (cell.CellParam.stoneStorageID == stoneStorageID)
                cell.OnSelect();
            else if (isAnimSkip)
                cell.DeActiveSelect();
            else
                Run(cell.OnUnSelect());
        }
    }

    public bool IsSetCharmBoard(short stoneStorageID) => cells.Any(cell => cell.CellParam.stoneStorageID == stoneStorageID);

    /// <summary>The cell of a slot; the first stone cell if there is none.</summary>
    public CellSlot GetCellSlot(int slotIndex, SlotType slotType) =>
        GetCellSlotList(slotType).Find(cell => cell.CellParam.slotIndex == slotIndex) ?? m_passiveCharmList[0];

    public List<CellSlot> GetCellSlotList(SlotType slotType) => slotType == SlotType.SkillLink ? m_skillCharmList : m_passiveCharmList;
    public bool IsContainsStone(SlotType slotType) => GetCellSlotList(slotType).Exists(static cell => cell.CellParam.stoneStorageID != -1);

    /// <summary>Skills never move.</summary>
    public void SetPossibleDrag(bool isPossibleDrag)
    {
        foreach (var cell in cells)
            if (cell.CellParam.skillID == SkillID.Invalid)
                cell.CellParam.iconController.SetPossibleDrag(isPossibleDrag);
    }

    public void SetPossibleTap(bool isPossibleTap)
    {
        foreach (var cell in cells)
            cell.CellParam.iconController.SetPossibleTap(isPossibleTap);
    }

    /// <summary>For all cells but those of one slot.</summary>
    public void SetPossibleDrag(bool isPossibleDrag, int slotIndex)
    {
        foreach (var cell in cells)
            if (cell.CellParam.slotIndex != slotIndex)
                cell.CellParam.iconController.SetPossibleDrag(isPossibleDrag);
    }

    /// <summary>For all cells but those of one slot.</summary>
    public void SetPossibleTap(bool isPossibleTap, int slotIndex)
    {
        foreach (var cell in cells)
            if (cell.CellParam.slotIndex != slotIndex)
                cell.CellParam.iconController.SetPossibleTap(isPossibleTap);
    }

    public void ShowCharmBoard() => sceneObject.SetActive(true);
    public void HideCharmBoard() => sceneObject.SetActive(false);
}
