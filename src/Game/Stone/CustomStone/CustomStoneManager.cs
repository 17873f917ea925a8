/*
 * Lets the player pick a stone from a filtered list and rework it through the calls of Bench.
 * Prepare builds the list anew for each work, because the filter and the dimming of cells depend
 * on it, and then chooses a stone. Work has StoneRework make the changed data, stores it and keeps
 * the former stone in m_oldStone; ShowResult then starts the highlight, renews the list and has
 * SetupStatus show old values beside new ones. While m_highlight isn't null, SetupPropertyFocus
 * points out what has been done, otherwise what would be done.
 */
namespace Kelvo.CustomStone;

using FilterType = StoneFilter.FilterType;

/// <summary>The stone bench: a stone gets new values, one more property, or one less.</summary>
public sealed class CustomStoneManager : SingletonMonoBehaviourBase<CustomStoneManager>, IBenchWork
{
    /// <summary>
    /// No stone; in SetupPropertyFocus also a place that matches no property.
    /// </summary>
    private const short NONE = -1;
    private const int SILVER_RIM = 2;

    /// <summary>How long what has changed is pointed out, from the moment at which it is first seen.</summary>
    private const float HIGHLIGHT_SECONDS = 2.5f;

    [Authored] private Bench m_bench;
    [Authored] private UIPageScroll m_uiPageScroll;
    [Authored] private CustomStoneStorageCell m_baseStorageCell;
    [Authored] private StorageCount m_stoneStorageCount;
    [Authored] private StoneFilter m_filter;
    [Authored] private StoneDescription m_stoneStatus;
    [Authored] private StoneProperty[] m_stoneProperties = [];

    /// <summary>
    /// Holds the cells of the present list only, so it is emptied before each rebuilding.
    /// </summary>
    private readonly List<CustomStoneStorageCell> m_cells = [];
    private StoneRework m_rework;
    /// <summary>
    /// What the filter lets through, in order. A cell finds its stone here by its item index.
    /// </summary>
    private List<SortStoneParam> m_sortingParamList = [];
    private StateType m_currentStateType;
    private short m_selectStoneIndex = NONE;

    /// <summary>The chosen stone, and what it was before it has been changed here.</summary>
    private PotentialCalculator.PotentialCommandsExecutor? m_stone, m_oldStone;

    /// <summary>
    /// Has to be null once it is over, as SetupPropertyFocus takes anything else for a change still
    /// being pointed out.
    /// </summary>
    private StepSequence? m_highlight;

    public enum StateType { Content, PropertyValue, AddProperty, DeleteProperty }

    private static PotentialStorage storage => save.potentialStorage;
    private static PotentialDataManager stones => hub.potentialDataManager;

    public Sprite? picture => m_stone?.header is { } header ? StoneDescription.LoadPicture(header) : null;

    public SceneObject? chosen => m_cells.Find(cell => cell.shown.stone == m_selectStoneIndex && m_uiPageScroll.IsShowPageItem(cell.shown.place))?.icon;

    /// <summary>
    /// Makes no list yet: Prepare does that once the work is known, and by then the handlers for
    /// cells and filter are in place.
    /// </summary>
    protected override void OnStart()
    {
        m_rework = new(hub.miscData.stoneCustom, stones);
        foreach (var property in m_stoneProperties)
            property.Initialize();
        m_uiPageScroll.OnSetupItem.Subscribe(SetupStoneCell).AddTo(this);
        m_filter.Initialize(m_bench.buttons, () => Run(SetupFilter()));
        m_stoneStorageCount.Show(storage.GetDataCount(), storage.CurrentDataCapacity);
        Run(m_bench.Open(this, HowToType.CustomPStone));
    }

    public async Flow Prepare(int work)
    {
        m_currentStateType = (StateType)work;
        await CreateStoregeStoneList();
        // The first listed stone is taken only if none has been chosen yet; with an empty list it
        // stays at NONE. An earlier choice is kept even if the filter hides it.
        Select(m_selectStoneIndex == NONE && m_sortingParamList is [var first, ..] ? first.stoneStorageID : m_selectStoneIndex);
        // For a stone that isn't listed FindIndex gives -1, which ShowChosen raises to 0, so the
        // list opens at its start.
        ShowChosen();
    }

    /// <summary>Opens its page, if it is listed.</summary>
    private void ShowChosen() => m_uiPageScroll.Show(Math.Max(0, m_sortingParamList.FindIndex(stone => stone.stoneStorageID == m_selectStoneIndex)));

    // ---- The list

    private void SetupSort() => m_sortingParamList = StoneOrder.SortByLook(StoneOrder.Unpack(storage).Where(stone => m_filter.IsFilter(type => IsOf(type, stone.executor))));

    /// <summary>
    /// A stone can be of several kinds: a Passive one whose rarity is 2 is also Special, with 1 it
    /// is only Passive. Without a header it is none of the first three. SetPossible falls to the
    /// last case and depends on the current work.
    /// </summary>
    private bool IsOf(FilterType type, PotentialCalculator.PotentialCommandsExecutor stone) => type switch
    {
        FilterType.Skill => stone.header?.potentialType == PotentialType.SkillLink,
        FilterType.Passive => stone.header?.potentialType == PotentialType.Passive,
        FilterType.Special => stone.header is { potentialType: PotentialType.Passive } header && stones.GetStoneRarity(header.rarity) >= SILVER_RIM,
        _ => m_rework.GetOffer(m_currentStateType, stone).isPossible,
    };

    /// <summary>From its first page on.</summary>
    private async Flow CreateStoregeStoneList()
    {
        SetupSort();
        // Emptied before the creation, during which SetupTapEvent adds the new cells.
        m_cells.Clear();
        await m_uiPageScroll.CreateScrollItemList(m_baseStorageCell.sceneObject, m_sortingParamList.Count, item => SetupTapEvent(item.itemObj.Get<CustomStoneStorageCell>()));
        m_uiPageScroll.ActivateButtonWithBroadcast();
    }

    /// <summary>
    /// Run at each change of the filter. The chosen stone stays on the bench, whether it is still
    /// listed or not.
    /// </summary>
    private async Flow SetupFilter()
    {
        using var hold = Controls.Hold(this);
        await CreateStoregeStoneList();
    }

    private void SetupStoneCell(UIPageScroll.ItemParam item)
    {
        var cell = item.itemObj.Get<CustomStoneStorageCell>();
        // Places past the end of the list get no stone and are blank, which doesn't count as off.
        var stone = item.itemIndex < m_sortingParamList.Count ? m_sortingParamList[item.itemIndex] : null;
        cell.Setup(item.itemIndex, stone, isOff: stone != null && !m_rework.GetOffer(m_currentStateType, stone.executor).isPossible, m_bench.ground);
        cell.ShowChoice(m_selectStoneIndex);
    }

    private void SetupTapEvent(CustomStoneStorageCell cell)
    {
        m_cells.Add(cell);
        cell.Initialize(transform);
        cell.OnChosen.Subscribe(Select).AddTo(this);
    }

    // ---- The chosen stone

    private void Select(short key)
    {
        (m_selectStoneIndex, m_oldStone) = (key, null);
        storage.Dirty(key);
        m_highlight?.Dispose();
        // Disposing alone isn't enough: a value left here would make SetupPropertyFocus treat the
        // new stone as one just changed.
        m_highlight = null;
        m_cells.ForEach(cell => cell.ShowChoice(key));
        // Before the refresh, since GetOffer and picture read m_stone, which is renewed here.
        SetupStatus();
        m_bench.Refresh();
    }

    private void SetupStatus()
    {
        // Built anew from the save, so after Work this is the changed stone, while m_oldStone
        // still holds the former one.
        m_stone = storage.GetData(m_selectStoneIndex) is { } data ? CreatePotentialExecutor.CreatePotentialCommandsExecutor(data) : null;
        m_stoneStatus.sceneObject.SetActive(m_stone != null);
        if (m_stone != null)
            m_stoneStatus.Show(m_stone);
        for (var i = 0; i < m_stoneProperties.Length; i++)
        {
            // Old and new are compared by place. After a property has been added, its place has a
            // value but no old one; where only the old stone has a property, its old name and
            // value are shown.
            var (value, oldValue) = (ValueOf(m_stone, i), ValueOf(m_oldStone, i));
            // The old value is passed on only if it differs: +5 that became +8 shows both, +5 that
            // stayed +5 shows one.
            m_stoneProperties[i].Show(value != null ? StoneDescription.NameOf(m_stone!, i) : oldValue != null ? StoneDescription.NameOf(m_oldStone!, i) : null, value, oldValue == value ? null : oldValue);
        }
        SetupPropertyFocus();

        // Null past the last property and also without a stone, because a comparison with null is
        // false.
        static string? ValueOf(PotentialCalculator.PotentialCommandsExecutor? stone, int property) =>
            property < stone?.commands.Count ? stones.GetPropertyValueString(stone.commands[property], isPlusMinus: true) : null;
    }

    /// <summary>Points out what the work will change, or what it has just changed.</summary>
    private void SetupPropertyFocus()
    {
        var isDone = m_highlight != null;
        // While a change is pointed out, the old stone's count gives the right place: if it had 2
        // properties, the added one is at index 2. If the last of 4 has gone, its place is 3,
        // though the new stone ends at 2.
        var count = (isDone ? m_oldStone : m_stone)?.commands.Count ?? 0;
        var isBoardStone = m_stone?.header?.potentialType == PotentialType.Passive;
        // At PropertyMin nothing can be taken away, so no place is marked.
        var place = m_currentStateType switch
        {
            StateType.AddProperty => count,
            StateType.DeleteProperty when count > StoneLimits.PropertyMin => count - 1,
            _ => NONE,
        };
        // Only stones of the board get a focus: a single place for adding and deleting, all
        // present properties for new values.
        for (var i = 0; i < m_stoneProperties.Length; i++)
            m_stoneProperties[i].SetFocus(isBoardStone && i == place, isBoardStone && m_currentStateType == StateType.PropertyValue && i < count, isDone);
    }

    private async Flow Highlight()
    {
        await Step.Seconds(HIGHLIGHT_SECONDS);
        // Cleared first, so that the focus turns from what was done to what can be done next. The
        // old values stay in view.
        m_highlight = null;
        SetupPropertyFocus();
    }

    // ---- The work

    public BenchOffer GetOffer(int work) => m_rework.GetOffer((StateType)work, m_stone);

    public async Flow<bool> Ask() => true;

    public bool Work(int work)
    {
        // Cleared before the attempt, or a failure would still be shown beside the values of an
        // earlier success.
        m_oldStone = null;
        if (m_rework.Try((StateType)work, storage.GetData(m_selectStoneIndex)!) is not { } changed)
            return false;
        // m_stone is still the stone from before the work, as only SetupStatus replaces it.
        m_oldStone = m_stone;
        storage.UpdateData(changed, m_selectStoneIndex);
        return true;
    }

    public void ShowResult(bool isSuccess)
    {
        // An earlier highlight that ran on would set m_highlight to null at its end and cut the
        // new one short.
        m_highlight?.Dispose();
        m_highlight = isSuccess ? Run(Highlight()) : null;
        // Only the chosen stone has changed, so a longer list means that it has come in: 12 before
        // and 13 now need a new cell. If it drops out, 11 are left and the twelfth cell turns
        // blank.
        var listed = m_sortingParamList.Count;
        SetupSort();
        if (m_sortingParamList.Count > listed)
            Run(ListNewcomer());
        else
            m_uiPageScroll.UpdateItemList();
        // After m_highlight has been set, because the focus is drawn from it.
        SetupStatus();
    }

    /// <summary>The work has made the stone one of those that the player wants listed: there is no cell for it yet.</summary>
    private async Flow ListNewcomer()
    {
        // Awaited first, since the new list begins at its first page and the stone's page can only
        // be opened then.
        await CreateStoregeStoneList();
        ShowChosen();
    }

    /// <summary>
    /// The filter is the only window that can lie over this one.
    /// </summary>
    public bool TryClose()
    {
        if (!m_filter.isShowFilter)
            return false;
        m_filter.Show(false);
        return true;
    }

    /// <summary>
    /// Otherwise the highlight would still reach for the properties when its time is up.
    /// </summary>
    public void Rest() => m_highlight?.Dispose();
}
