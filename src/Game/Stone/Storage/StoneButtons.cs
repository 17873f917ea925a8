namespace Kelvo.CustomMonster;

/// <summary>The buttons beside the list: its order, the best stones at a touch, and all stones off again.</summary>
public sealed class StoneButtons : Component
{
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
        screen.UIAnimatorManager.Regist((int)CustomMonsterManager.UILayer.Recycle, m_sortButton);
        screen.UIAnimatorManager.Add(m_autoSetButton, () => Run(SetCalculateBestStone()));
        screen.UIAnimatorManager.Add(m_resetButton, () => Run(AllRemoveSlot()));
        SetupSortText();
    }

    private void ChangeSortState()
    {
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
        using var hold = Controls.Hold(m_screen);
        m_screen.ShowFlightsOnTop();
        var (storage, creature) = (m_screen.PotentialStorage, m_screen.CurrentShowMonstorID);
        var stones = m_screen.UnpackStones().FindAll(stone => storage.GetCharacterStorageIndex(stone.stoneStorageID) is var wearer && (wearer == -1 || wearer == creature));
        var choices = BestStones.Choose(m_screen.Parameter, stones);
        var exchange = BestStones.Choose(m_screen.Parameter, stones, isExchange: true);
        var isBetter = PowerWith(exchange) > PowerWith(choices);
        if (isBetter && await Dialog.Ask(Words.MonsterCustom_ExchangeAsk))
            choices = exchange;
        foreach (var (slot, stone) in choices)
        {
            storage.UnRegistAttachCharacterStorageIndex(m_screen.Parameter.potentialConnectMap.slots[slot].stoneStrageID);
            storage.RegistAttachCharacterStorageIndex(stone, creature);
            m_screen.Dirty(stone);
            m_screen.WornStones.UpdateConnectMap(slot, stone, SlotType.Other);
        }
        if (choices.Count == 0)
        {
            if (!isBetter)
                await Dialog.Tell(Words.MonsterCustom_NothingBetter);
            return;
        }
        m_screen.WornStones.Count();
        await save.SaveCoroutine(isForce: false);
        foreach (var (slot, stone) in choices.OrderBy(static choice => choice.slotIndex))
            await PlayAutoSetAnimation(slot, stone);
        await m_screen.ShowWorn(withSE: true);
    }

    /// <summary>How strong the creature would be with these stones in their places.</summary>
    private int PowerWith(List<BestStones.Choice> choices)
    {
        var creature = new Parameter(m_screen.Parameter);
        foreach (var (slot, stone) in choices)
            creature.potentialConnectMap.AttachStone(slot, stone, SlotType.Other);
        creature.ApplyPotential(hub.potentialCalculator, m_screen.PotentialStorage, hub.glimbleDataManager.GetBingoData(creature.monsterNo));
        return creature.potential.hp + creature.potential.attack;
    }

    /// <summary>The stone flies to its place, and one that lay there to its cell. From another page it is just there.</summary>
    private async Flow PlayAutoSetAnimation(int slot, short stone)
    {
        var place = m_screen.CharmBoard.GetCellSlot(slot, SlotType.Other);
        place.DeActiveSelect();
        if (m_screen.FindShownCell(stone) is { } cell)
        {
            cell.CreateClone();
            cell.ButtonAnimator.PlayIdleAnimation();
            var flight = cell.CellParam.iconController.Fly(place.transform.position);
            if (m_screen.FindShownCell(place.CellParam.stoneStorageID) is { } home)
                await Step.All(flight, place.CellParam.iconController.Fly(home.transform.position));
            else
                await flight;
            cell.Run(cell.PlayAutoSetAnimation());
        }
        else
            await Step.Seconds(UNSEEN_SECONDS);
        EventID.Play_SE_SYS_STONE_SET.Post();
        await m_screen.CharmBoard.UpdateCharmBoardSlot(slot, m_screen.Parameter);
    }

    // ---- All stones off

    private async Flow AllRemoveSlot()
    {
        using var hold = Controls.Hold(m_screen);
        m_screen.ShowFlightsOnTop();
        // Its cells show the stones until each has flown.
        var worn = m_screen.CharmBoard.PassiveCharmList.Where(static cell => cell.CellParam is { isActive: true, stoneStorageID: not -1 })
            .OrderBy(static cell => cell.CellParam.slotIndex).ToList();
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
