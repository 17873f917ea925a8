/*
 * Lets the player pick a creature from a sorted list and rework its board through the calls of
 * Bench. Main builds the window once; Prepare then sets the work and Select the creature, which
 * SetupStatus reads anew from the save. Ask and Work act on the slot that the running frame
 * sequence has left in m_deleteSkillSlot, and Work puts the changed slots into m_changedSlots,
 * from which ShowResult has them pointed out. CharmRework holds the prices, the luck and the
 * rules, while the saving and showing happen here.
 */
namespace Kelvo.CustomCharm;

/// <summary>The patch bench: a creature's board gets one more open place, its skills change their slots, or it forgets one of them.</summary>
public sealed class CustomCharmManager : SingletonMonoBehaviourBase<CustomCharmManager>, IBenchWork
{
    /// <summary>
    /// Stands for no creature, for a blank cell, and for a slot without a stone.
    /// </summary>
    private const int NONE = -1;

    /// <summary>How much faster the frames of places beat that have just changed.</summary>
    private const float COEFFICIENT_SPEED = 5;

    [Authored] private Bench m_bench;
    [Authored] private UIPageScroll m_uiPageScroll;
    [Authored] private CustomCharmStorageCell m_baseStorageCell;
    [Authored] private UIGlimbleSortButton m_sortButton;
    [Authored] private StorageCount m_glimbleStorageCount;
    [Authored] private Transform m_glimbleStatusParent;
    [Authored] private Transform m_charmListParent;

    /// <summary>How long each skill in turn is the one to be forgotten.</summary>
    [Authored] private float m_deleteFocusTime = 2;

    /// <summary>How long what has changed is pointed out, from the moment at which it is first seen.</summary>
    [Authored] private float m_showLotteryTime = 2.5f;

    private readonly List<CustomCharmStorageCell> m_cells = [];
    private CharmRework m_rework;
    private GlimbleStatus m_glimbleStatus;
    private CharmBoard m_charmBoard;
    /// <summary>
    /// The chosen creature as last read from the save. Work changes a map of its own, so board
    /// keeps the old state until SetupStatus reads again.
    /// </summary>
    private Parameter m_parameter;
    private StateType m_currentStateType;

    /// <summary>The storage key of the creature whose board lies on the bench.</summary>
    private int m_currentShowMonstorID = NONE;

    /// <summary>
    /// Filled by Work, and empty after a failure. SetupCharmFocus empties it once it has been
    /// pointed out, and Select at each choice.
    /// </summary>
    private PotentialConnectMap.Slot[] m_changedSlots = [];
    /// <summary>
    /// Index in skillSlots of the skill that is framed for forgetting; Work passes it on as the one
    /// to go.
    /// </summary>
    private int m_deleteSkillSlot;
    /// <summary>
    /// Disposed before a new one starts, since two at once would frame different skills and both
    /// write m_deleteSkillSlot.
    /// </summary>
    private StepSequence? m_focus;

    /// <summary>
    /// The values are the work numbers of the bench, cast without a check: work 2 is
    /// ChangeSkillPos, and 0, Content, is no work at all.
    /// </summary>
    public enum StateType { Content, OpenSlot, ChangeSkillPos, DeleteSkill }

    private static CharacterStorage creatures => save.characterStorage;
    private PotentialConnectMap board => m_parameter.potentialConnectMap;

    public Sprite? picture => GlimbleDataManager.LoadIconSprite(m_parameter.monsterNo);
    /// <summary>
    /// Null while the creature's cell lies on a page that isn't shown.
    /// </summary>
    public SceneObject? chosen => m_cells.Find(cell => cell.shown.storageIndex == m_currentShowMonstorID && m_uiPageScroll.IsShowPageItem(cell.shown.pageItemIndex))?.icon;

    protected override void OnStart() => Run(Main());

    private async Flow Main()
    {
        using var start = Controls.Hold(this, Held.None);
        // Needed before the first cell is filled, since SetupStorageCell asks it for an offer.
        m_rework = new(hub.miscData.charmCustom);
        m_currentShowMonstorID = hub.customMonsterGameData.GetSelectMonsterIDWithUpdate(creatures, isFirst: false);
        m_parameter = StoredCreature.Read(m_currentShowMonstorID);
        m_glimbleStatus = GlimbleStatusManager.instance.GetGlimbleStatus();
        m_glimbleStatus.SetupStatus(new() { parent = m_glimbleStatusParent });
        await SetupCharmCellList();
        m_glimbleStorageCount.Show(creatures.GetDataCount(), creatures.CurrentDataCapacity);
        // Subscribed before the cells are created, so that no request to fill one goes by unheard.
        m_uiPageScroll.OnSetupItem.Subscribe(SetupStorageCell).AddTo(this);
        m_sortButton.Initialize(creatures, m_uiPageScroll.UpdateItemList);
        m_bench.buttons.Regist(0, m_sortButton.button);
        await CreateStoregeCellList();
        await m_bench.Open(this, HowToType.CustomPCharm);
    }

    private async Flow SetupCharmCellList()
    {
        m_charmBoard = CharmBoardManager.instance.GetCharmBoard();
        await m_charmBoard.SetupCharmBoard(new()
        {
            charmBoardType = CharmBoard.CharmBoardType.CustomTeam,
            parameter = m_parameter,
            parent = m_charmListParent,
        }, withSE: false);
    }

    public async Flow Prepare(int work)
    {
        // Set before the list is shown, because a cell is dimmed by whether this work is possible
        // for its creature.
        m_currentStateType = (StateType)work;
        // The number of keys before the chosen one is its place: if it is third in the list, two
        // stand before it and Show gets 2.
        m_uiPageScroll.Show(m_sortButton.sortedList.TakeWhile(friend => friend.Key != m_currentShowMonstorID).Count());
        // Choosing the same creature again renews the frames and the offer for the new work.
        await Select(m_currentShowMonstorID);
    }

    // ---- The list

    private async Flow CreateStoregeCellList()
    {
        await m_uiPageScroll.CreateScrollItemList(m_baseStorageCell.sceneObject, creatures.GetDataCount(), item => SetupTapEvent(item.itemObj.Get<CustomCharmStorageCell>()));
        m_uiPageScroll.ActivateButtonWithBroadcast();
    }

    private void SetupStorageCell(UIPageScroll.ItemParam item)
    {
        var (all, cell) = (m_sortButton.sortedList, item.itemObj.Get<CustomCharmStorageCell>());
        // Places past the end of the list become blank: with 10 creatures, item 10 gets NONE.
        var creature = item.itemIndex < all.Count ? all[item.itemIndex].Key : NONE;
        // Each creature is judged by a map made from its own record, as board is only that of the
        // chosen one. Without a record the cell isn't dimmed.
        cell.Setup(item.itemIndex, creature, isOff: creatures.GetData(creature) is { } record && !m_rework.GetOffer(m_currentStateType, new(record.potential)).isPossible);
        cell.ShowChoice(m_currentShowMonstorID);
    }

    private void SetupTapEvent(CustomCharmStorageCell cell)
    {
        m_cells.Add(cell);
        cell.Initialize(transform, m_bench.ground);
        cell.OnChosen.Subscribe(creature => Run(Select(creature))).AddTo(this);
    }

    // ---- The chosen creature

    private async Flow Select(int monsterID)
    {
        using var hold = Controls.Hold(this);
        m_currentShowMonstorID = monsterID;
        creatures.Dirty(monsterID);
        // They belong to the board shown before; if they were kept, the same places would be
        // pointed out on this one.
        m_changedSlots = [];
        m_cells.ForEach(cell => cell.ShowChoice(monsterID));
        await SetupStatus();
        // Comes last, as GetOffer reads board, which SetupStatus has only now renewed.
        m_bench.Refresh();
    }

    private async Flow SetupStatus()
    {
        m_focus?.Dispose();
        m_parameter = StoredCreature.Read(m_currentShowMonstorID);
        await m_glimbleStatus.UpdateStatus(m_parameter);
        await m_charmBoard.UpdateCharmBoard(m_parameter, withSE: false);
        // Not awaited, since for DeleteSkill it runs until it is disposed. It starts after the
        // update, so that the frames go to cells that already show the new board.
        m_focus = Run(SetupCharmFocus());
    }

    /// <summary>Points out what has just changed, and then what the work can change.</summary>
    private async Flow SetupCharmFocus()
    {
        if (m_changedSlots.Length > 0)
        {
            ShowFocus(m_changedSlots, COEFFICIENT_SPEED);
            await Step.Seconds(m_showLotteryTime);
            // From here on Ask lets a further skill be forgotten.
            m_changedSlots = [];
        }
        ShowFocus([]);
        // Content ends here as well: its offer is the default one, with isPossible false.
        if (!m_rework.GetOffer(m_currentStateType, board).isPossible)
            return;
        if (m_currentStateType != StateType.DeleteSkill)
        {
            ShowFocus(m_currentStateType == StateType.OpenSlot ? CharmRework.GetNoneSlot(board) : CharmRework.GetSkillSlot(board));
            return;
        }
        var skills = CharmRework.GetSkillSlot(board);
        // Goes round until m_focus is disposed: three skills are framed in the order 0, 1, 2, 0.
        // The offer is possible only with more than one skill, so the remainder is never taken by
        // zero.
        for (var i = 0; ; i = (i + 1) % skills.Count)
        {
            // Set together with the frame, with no wait between them, so that the skill to be
            // forgotten is the one seen framed.
            m_deleteSkillSlot = skills[i].index;
            ShowFocus([skills[i]]);
            await Step.Seconds(m_deleteFocusTime);
        }
    }

    /// <summary>
    /// Also takes the frame off every cell that isn't among the slots, so an empty list clears the
    /// whole board.
    /// </summary>
    private void ShowFocus(IReadOnlyCollection<PotentialConnectMap.Slot> slots, float speed = 1)
    {
        // The index alone isn't enough: slots and skillSlots are numbered separately, so both can
        // have a slot 2.
        foreach (var cell in m_charmBoard.SkillCharmList.Concat(m_charmBoard.PassiveCharmList))
            if (slots.Any(slot => slot.index == cell.Slot.index && slot.slotType == cell.Slot.slotType))
                cell.ShowFocus(cell.CellParam.potentialType, speed);
            else
                cell.HideFocus();
    }

    // ---- The work

    public BenchOffer GetOffer(int work) => m_rework.GetOffer((StateType)work, board);

    /// <summary>The frame could move on during the tap: the question names the skill that is to be forgotten, and that stays framed.</summary>
    public async Flow<bool> Ask()
    {
        m_focus?.Dispose();
        if (m_currentStateType == StateType.DeleteSkill && m_changedSlots.Length > 0)
        {
            // Quick fingers: the last one that has gone is still pointed out, and not yet which one would be next.
            m_changedSlots = [];
            // With the changed slots gone, the sequence skips its first wait and frames the first
            // skill at once.
            m_focus = Run(SetupCharmFocus());
            return false;
        }
        messages.RegisterSkillName(0, board.skillSlots[m_deleteSkillSlot].skillID);
        // Work takes all stones off before it tries its luck, so a single stone in either list is
        // reason enough to ask.
        var losesStones = board.slots.Concat(board.skillSlots).Any(static slot => slot.stoneStrageID != NONE);
        Words? question = (losesStones, m_currentStateType == StateType.DeleteSkill) switch
        {
            (true, true) => Words.CharmCustom_StonesComeOffForgetAsk,
            (true, false) => Words.CharmCustom_StonesComeOffAsk,
            (false, true) => Words.CharmCustom_ForgetAsk,
            _ => null,
        };
        // Opening a place or moving skills on a board without stones needs no question and goes
        // ahead at once.
        var answer = question == null || await Dialog.Ask(question.Value, leadsToNo: true);
        // After a yes the frames stand still until ShowResult starts them anew.
        if (!answer)
            m_focus = Run(SetupCharmFocus());
        return answer;
    }

    public bool Work(int work)
    {
        var record = creatures.GetCreature(m_currentShowMonstorID);
        // The changes are made on this map and reach the save only through Serialize and Update
        // below.
        var reworked = new PotentialConnectMap(record.potential);
        creatures.RemoveStone(m_currentShowMonstorID, reworked, PotentialConnectMap.RemoveStoneMode.All);
        // No slots means failure. The record is stored all the same, as the stones have come off
        // by then.
        m_changedSlots = m_rework.Try((StateType)work, reworked, m_deleteSkillSlot);
        record.potential = reworked.Serialize();
        creatures.Update(record, m_currentShowMonstorID);
        return m_changedSlots.Length > 0;
    }

    /// <summary>
    /// Has to come after Work, because SetupStatus reads the creature back from the save and
    /// m_changedSlots decides whether anything is pointed out first.
    /// </summary>
    public void ShowResult(bool isSuccess)
    {
        m_sortButton.UpdateList(creatures); // without its stones the creature has less life and attack
        Run(SetupStatus());
    }

    public bool TryClose() => false;

    /// <summary>
    /// The round of frames for DeleteSkill wouldn't end by itself.
    /// </summary>
    public void Rest() => m_focus?.Dispose();
}
