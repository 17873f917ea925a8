/*
 * Changes the order of the stone list, fills the empty places of the board with the best free
 * stones, or takes all worn stones off. Both changes to the board follow the same path: controls
 * are held, the data is changed for all stones at once and saved, and only then do the stones fly
 * one by one. The animations thus show what has already been saved, and the screen is brought up
 * to date at the end.
 */
namespace Kelvo.CustomMonster;

/// <summary>The buttons beside the list: its order, the best stones at a touch, and all stones off again.</summary>
public sealed class StoneButtons : Component
{
    /// <summary>
    /// The pause that replaces a flight when the stone has no shown cell, so that the steps still
    /// follow each other visibly.
    /// </summary>
    private const float UNSEEN_SECONDS = 0.1f;

    [Authored] private UIAnimator m_sortButton;
    [Authored] private Text m_sortButtonText;
    [Authored] private UIAnimator m_autoSetButton;
    [Authored] private UIAnimator m_resetButton;

    private CustomMonsterManager m_screen;

    public IEnumerable<UIAnimator> buttons => [m_sortButton, m_autoSetButton, m_resetButton];

    public void Initialize(CustomMonsterManager screen)
    {
        m_screen = screen;
        screen.UIAnimatorManager.Add(m_sortButton, ChangeSortState);
        // The order can be changed while recycling too, so this button alone is also registered
        // for that layer.
        screen.UIAnimatorManager.Regist((int)CustomMonsterManager.UILayer.Recycle, m_sortButton);
        screen.UIAnimatorManager.Add(m_autoSetButton, () => Run(SetCalculateBestStone()));
        screen.UIAnimatorManager.Add(m_resetButton, () => Run(AllRemoveSlot()));
        SetupSortText();
    }

    private void ChangeSortState()
    {
        // Comes before the text, which is read from the screen's current order.
        m_screen.ChangeOrder(StoneOrder.Next(m_screen.CurrentSortType));
        SetupSortText();
    }

    private void SetupSortText()
    {
        var texts = CustomMonsterMessageManager.instance;
        m_sortButtonText.text = m_screen.CurrentSortType switch
        {
            StoneOrder.SortType.HpStone => texts.SortHpText,
            StoneOrder.SortType.Atk => texts.SortAtkText,
            StoneOrder.SortType.Skill => texts.SortSkillText,
            StoneOrder.SortType.Get => texts.SortGetText,
            _ => texts.SortPowerText,
        };
    }

    // ---- The best stones

    private async Flow SetCalculateBestStone()
    {
        var storage = m_screen.PotentialStorage;
        // Stones worn by any creature are left out, so none is taken from another. The choice is
        // complete before the storage is changed below.
        var choices = BestStones.Choose(m_screen.Parameter, m_screen.UnpackStones().Where(stone => !storage.IsAttachCharacter(stone.stoneStorageID)));
        using var hold = Controls.Hold(m_screen, isLong: choices.Count > 0);
        m_screen.ShowFlightsOnTop();
        // A stone's wearer is noted in the storage and its place on the board; both have to be
        // set, or the two would disagree about who wears it.
        foreach (var (slot, stone) in choices)
        {
            storage.RegistAttachCharacterStorageIndex(stone, m_screen.CurrentShowMonstorID);
            m_screen.Dirty(stone);
            m_screen.WornStones.UpdateConnectMap(slot, stone, SlotType.Other);
        }
        if (choices.Count == 0)
        {
            // Closed places don't count as empty, so a board whose open places are all taken is
            // full. Otherwise no free stone would help.
            var isFull = m_screen.Parameter.potentialConnectMap.slots.All(static slot => !slot.isActive || slot.hasStone);
            await Dialog.Tell(isFull ? Words.MonsterCustom_PatchFull : Words.MonsterCustom_NothingBetter);
            return;
        }
        m_screen.WornStones.Count();
        await save.SaveCoroutine(isForce: false);
        // The choices come by kind of place, life first, then attack, then any. Sorted, places 4,
        // 1 and 6 are filled as 1, 4, 6.
        foreach (var (slot, stone) in choices.OrderBy(static choice => choice.slotIndex))
            await PlayAutoSetAnimation(slot, stone);
        await m_screen.ShowWorn(withSE: true);
    }

    /// <summary>The stone flies to its place. From another page it is just there.</summary>
    private async Flow PlayAutoSetAnimation(int slot, short stone)
    {
        if (m_screen.FindShownCell(stone) is { } cell)
        {
            cell.CreateClone();
            cell.ButtonAnimator.PlayIdleAnimation();
            await cell.CellParam.iconController.Fly(m_screen.CharmBoard.GetCellSlot(slot, SlotType.Other).transform.position);
            cell.Run(cell.PlayAutoSetAnimation());
        }
        else
            await Step.Seconds(UNSEEN_SECONDS);
        EventID.Play_SE_SYS_STONE_SET.Post();
        // The place is redrawn only now, so the stone doesn't appear there before its flight has
        // ended.
        await m_screen.CharmBoard.UpdateCharmBoardSlot(slot, m_screen.Parameter);
    }

    // ---- All stones off

    private async Flow AllRemoveSlot()
    {
        // Its cells show the stones until each has flown.
        var worn = m_screen.CharmBoard.PassiveCharmList.Where(static cell => cell.CellParam is { isActive: true, stoneStorageID: not -1 })
            .OrderBy(static cell => cell.CellParam.slotIndex).ToList();
        using var hold = Controls.Hold(m_screen, isLong: worn.Count > 0);
        m_screen.ShowFlightsOnTop();
        // The whole list is taken off before the save, so the saved board is never half cleared.
        // The flights below still find each stone's number and place in its cell.
        foreach (var cell in worn)
            m_screen.WornStones.Remove(cell.CellParam);
        await save.SaveCoroutine(isForce: false);
        foreach (var cell in worn)
            await PlayRemoveAnimation(cell);
        await m_screen.ShowWorn(withSE: false);
    }

    private async Flow PlayRemoveAnimation(CellSlot cell)
    {
        cell.DeActiveSelect();
        if (m_screen.FindShownCell(cell.CellParam.stoneStorageID) is { } home)
            await cell.CellParam.iconController.Fly(home.transform.position);
        else
            await Step.Seconds(UNSEEN_SECONDS);
        EventID.Play_SE_SYS_STONE_REMOVE.Post();
        await m_screen.CharmBoard.UpdateCharmBoardSlot(cell.CellParam.slotIndex, m_screen.Parameter);
    }
}
