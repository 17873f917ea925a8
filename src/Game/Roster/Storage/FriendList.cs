namespace Kelvo.UI;

/// <summary>
/// All friends, page by page, in the order that the player has chosen. Screens on which friends are dragged to places share it:
/// they say who is placed already and what a drop does.
/// </summary>
internal sealed class FriendList
{
    /// <summary>An entry without a friend.</summary>
    private const int NONE = -1;

    private readonly List<CellMonster> m_cells = [];
    private UIGlimbleSortButton.SortType m_shownOrder = selection.m_currentSortType;

    /// <summary>The last one who was meant, and not only pressed in haste where something else lay before.</summary>
    private int m_wanted = NONE;

    public required Component screen { private get; init; }
    public required CharacterStorage storage { private get; init; }
    public required UIPageScroll pages { private get; init; }
    public required CellMonster baseCell { private get; init; }
    public required UIGlimbleSortButton order { private get; init; }
    public required StorageCount count { private get; init; }

    /// <summary>Where icons go while they are dragged or fly.</summary>
    public required Transform operationField { private get; init; }
    public required IButtonGround? ground { private get; init; }

    /// <summary>The places of the screen. They say the same about their friends as the list does.</summary>
    public required IReadOnlyList<CellTeam> places { private get; init; }

    /// <summary>Whoever is chosen is marked in the places, too.</summary>
    public bool marksPlaces { private get; init; }

    /// <summary>A friend's place in the player's team; -1 if it has none.</summary>
    public required Func<int, int> getTeamIndex { private get; init; }

    /// <summary>Somebody who has a place on the screen can't be taken out of the list.</summary>
    public required Func<int, bool> isPlaced { private get; init; }

    /// <summary>Cells are heard only while the screen is open.</summary>
    public required Func<bool> isOpen { private get; init; }
    public required Action<CellMonster, CellTeam> dropped { private get; init; }

    /// <summary>Whether a place would take a friend: two quick taps take the first one that does.</summary>
    public Func<CellParam, CellTeam, bool> fits { private get; init; } = static (_, _) => true;

    public IReadOnlyList<CellMonster> cells => m_cells;

    /// <summary>The one that the player looks at.</summary>
    public CellParam? chosen { get; set; }

    private static CustomMonsterGameData selection => hub.customMonsterGameData;

    /// <param name="wire">Connects a cell with whatever else the screen wants to know of it.</param>
    public async Flow Create(Action<CellMonster>? wire = null)
    {
        ShowCount();
        pages.OnSetupItem.Subscribe(Fill).AddTo(screen);
        pages.OnChangePage.Subscribe(_ => Choose(chosen)).AddTo(screen);
        await pages.CreateScrollItemList(baseCell.sceneObject, storage.CurrentDataCapacity, item =>
        {
            var cell = item.itemObj.Get<CellMonster>();
            m_cells.Add(cell);
            cell.Initialize(operationField, ground);
            cell.OnPointDownObservable.Where(_ => isOpen()).Subscribe(_ => Touch(cell)).AddTo(screen);
            cell.OnReplace.Where(_ => isOpen()).Subscribe(drop => dropped(drop.source, drop.destination)).AddTo(screen);
            cell.IconController.OnStartDragObservable.Subscribe(_ => Prepare(FindFree(cell))).AddTo(screen);
            cell.IconController.OnEndDragObservable.Subscribe(_ => Prepare(null)).AddTo(screen);
            cell.IconController.OnDoubleTapObservable.Where(_ => isOpen() && cell.CellParam.storageIndex == m_wanted).Subscribe(_ => Place(cell, FindFree(cell))).AddTo(screen);
            wire?.Invoke(cell);
        });
        foreach (var place in places)
            PointerEvents.Of(place.sceneObject).pressed.Where(_ => isOpen() && ground is { isAnswering: true })
                .Subscribe(_ => Place(m_cells.Find(cell => cell.CellParam.storageIndex == chosen?.storageIndex), place)).AddTo(screen);
        Return();
    }

    /// <summary>For who doesn't like to drag: two taps on a friend, or one on the friend and one on a free place.</summary>
    private void Place(CellMonster? friend, CellTeam? place)
    {
        if (friend is { CellParam.storageIndex: not NONE, IconController: { isPossibleDrag: true, isPossibleTap: true } } && place is { CellParam.storageIndex: NONE })
            dropped(friend, place);
    }

    /// <summary>The place to which keys carry a friend first is the one that two taps choose.</summary>
    private void Prepare(CellTeam? expecting)
    {
        foreach (var place in places)
            place.Get<TriggerArea>().isWaiting = place == expecting;
    }

    /// <summary>If none would take the friend, the screen says why not.</summary>
    private CellTeam? FindFree(CellMonster friend)
    {
        var free = places.Where(static place => place.CellParam.storageIndex == NONE).ToList();
        return free.Find(place => fits(friend.CellParam, place)) ?? free.FirstOrDefault();
    }

    /// <summary>
    /// The list opens at the friend that was chosen last. Only whoever comes back from its stones finds it chosen: others read first what
    /// can be done here, and place nobody with their first tap.
    /// </summary>
    private void Return()
    {
        var isBack = selection.isReturning;
        selection.isReturning = false;
        var index = order.sortedList.Index().FirstOrDefault(static entry => entry.Item.Key == selection.m_selectMonstorID, (NONE, default)).Index;
        if (index == NONE || !TutorialProgress.IsFinished())
            return;
        pages.Show(index);
        if (isBack && m_cells.Find(cell => cell.CellParam.pageItemIndex == index) is { } cell)
            Show(cell.CellParam);
    }

    /// <summary>Where the hand of pad and keys begins: on whom the player looks at, or on the first.</summary>
    public SceneObject? FindFirst() =>
        m_cells.Find(cell => cell.CellParam.storageIndex == chosen?.storageIndex && pages.IsShowPageItem(cell.CellParam.pageItemIndex))?.IconController.sceneObject ?? Pressables.FindFirst(pages);

    public void ShowCount() => count.Show(storage.GetDataCount(), storage.CurrentDataCapacity);

    private void Fill(UIPageScroll.ItemParam item)
    {
        var all = order.sortedList;
        var storageIndex = item.itemIndex < all.Count ? all[item.itemIndex].Key : NONE;
        var isTaken = storageIndex != NONE && isPlaced(storageIndex);
        item.itemObj.Get<CellMonster>().Setup(
            new(item.itemIndex, item.itemObj, storageIndex, storage.GetData(storageIndex), storageIndex == NONE ? NONE : getTeamIndex(storageIndex)), storage, isOff: isTaken, isPossibleDrag: !isTaken);
    }

    /// <summary>Who is placed, or who there is, has changed.</summary>
    public void Refresh()
    {
        pages.UpdateItemList();
        Choose(chosen);
    }

    /// <summary>The player has chosen another order.</summary>
    public void ShowSorted()
    {
        foreach (var place in places)
            place.SetupCountText(selection.m_currentSortType);
        if (m_shownOrder == selection.m_currentSortType)
        {
            Refresh();
            return;
        }
        m_shownOrder = selection.m_currentSortType;
        pages.Show(0); // there are the first ones
    }

    // ---- Who is chosen

    private void Touch(CellMonster cell)
    {
        if (!Sight.isRepeated || !Sight.isHasty || !TutorialProgress.IsFinished()) // lessons lead the hand themselves
            m_wanted = cell.CellParam.storageIndex;
        storage.Dirty(cell.CellParam.storageIndex);
        cell.SetupNewIcon();
        Show(cell.CellParam);
    }

    /// <summary>Chooses somebody and tells all about them beside the list.</summary>
    public void Show(CellParam friend)
    {
        if (friend.storageIndex == NONE)
            return;
        selection.SetSelectMonsterID(storage, friend.storageIndex);
        var panel = GlimbleStatusWithCharmButtonManager.instance;
        panel.Run(panel.ShowGlimbleStatus(storage.GetCreature(friend.storageIndex)));
        Choose(friend);
    }

    public void Choose(CellParam? friend)
    {
        if (friend == null)
            return;
        chosen = friend;
        if (marksPlaces)
            foreach (var place in places)
                place.ShowChoice(friend.storageIndex);
        foreach (var cell in m_cells)
            cell.ShowChoice(friend.storageIndex);
    }

    /// <summary>Where an icon flies that leaves its place: to its own cell, if that is to be seen.</summary>
    public Vector3 GetPosition(int storageIndex) =>
        m_cells.Find(cell => cell.CellParam.storageIndex == storageIndex) is { } cell && storageIndex != NONE && pages.IsShowPageItem(cell.CellParam.pageItemIndex)
            ? cell.transform.position : pages.transform.position;
}
