namespace Kelvo.UI;

using Entry = KeyValuePair<int, Kelvo.Save.CharacterStorage.ManageData>;

/// <summary>Keeps the stored creatures in one of four orders; each press takes the next one. All lists of creatures share the order.</summary>
public sealed class UIGlimbleSortButton : Component
{
    [Authored] private UIAnimator m_button;
    [Authored] private Text m_sortButtonText;

    private List<Entry> m_sortedList = [];
    private Action? m_onSort;

    public enum SortType { Lv, Join, Hp, Atk, Length }

    public UIAnimator button => m_button;

    /// <summary>The creatures with their keys in the storage.</summary>
    public IReadOnlyList<Entry> sortedList => m_sortedList;

    private static SortType currentSortType
    {
        get => hub.customMonsterGameData.m_currentSortType;
        set => hub.customMonsterGameData.m_currentSortType = value;
    }

    /// <summary>To be called once.</summary>
    /// <param name="characterStorage">Where the creatures come from.</param>
    /// <param name="onSort">Told of each new order after this first one.</param>
    public void Initialize(CharacterStorage characterStorage, Action? onSort)
    {
        m_onSort = onSort;
        m_button.Initialize(ButtonStates.general);
        m_button.RegistButtonAnimation();
        m_button.OnSubmit.Subscribe(_ => ChangeSortState()).AddTo(this);
        if (!TutorialProgress.IsFinished())
            currentSortType = SortType.Lv; // whoever played before on this machine may have chosen another
        m_sortedList = [.. characterStorage.characterDataDictionary];
        Sort();
    }

    /// <summary>Takes in who has come and lets go of who has left.</summary>
    public void UpdateList(CharacterStorage characterStorage)
    {
        m_sortedList = [.. characterStorage.characterDataDictionary];
        Sort();
        m_onSort?.Invoke();
    }

    private void ChangeSortState()
    {
        currentSortType = (SortType)(((int)currentSortType + 1) % (int)SortType.Length);
        Sort();
        m_onSort?.Invoke();
    }

    /// <summary>The largest first. Who is equal in that stands by species, and then as before.</summary>
    private void Sort()
    {
        m_sortButtonText.text = (Words.TeamCustom_SortByLevel + (int)currentSortType).text;
        Func<Entry, long> key = currentSortType switch
        {
            SortType.Lv => static entry => entry.Value.data.level,
            SortType.Join => static entry => entry.Value.timeTicks,
            SortType.Hp => static entry => StoredCreature.Read(entry.Key).potential.hp,
            _ => static entry => StoredCreature.Read(entry.Key).potential.attack,
        };
        m_sortedList = [.. m_sortedList.OrderByDescending(key).ThenBy(static entry => entry.Value.data.monsterNo)];
    }
}
