namespace Kelvo.CustomStone;

/// <summary>A stone in the list of the bench. One chooses it there; it can't be carried away.</summary>
public sealed class CustomStoneStorageCell : Component
{
    private const short NONE = -1;

    [Authored] private CellStone m_cell;

    private readonly Subject<short> m_onChosen = new();

    /// <summary>Tells the storage key of the stone that has been touched.</summary>
    public Observable<short> OnChosen => m_onChosen;

    /// <summary>Its place in the list, and the stone there.</summary>
    internal (int place, short stone) shown => (m_cell.PageItemIndex, m_cell.CellParam.stoneStorageID);

    internal SceneObject icon => m_cell.CellParam.iconController.sceneObject;

    private static Save.PotentialStorage storage => save.potentialStorage;

    /// <summary>To be called once.</summary>
    public void Initialize(Transform screen)
    {
        m_cell.Initialize(screen);
        m_cell.OnPointDownObservable.Subscribe(_ =>
        {
            EventID.Play_SE_SYS_TOUCH_1.Post();
            m_onChosen.OnNext(m_cell.CellParam.stoneStorageID);
        }).AddTo(this);
    }

    /// <param name="stone">None for a blank cell.</param>
    /// <param name="isOff">There is nothing to do for the stone: it steps back, but can be looked at.</param>
    internal void Setup(int place, CustomMonsterManager.SortStoneParam? stone, bool isOff, IButtonGround? ground)
    {
        var key = stone?.stoneStorageID ?? NONE;
        m_cell.Setup(place, key, stone?.executor, storage.GetCharacterStorageIndex(key), shownCreature: NONE, isRecycleState: false, ground);
        m_cell.SetupForChoice(isOff);
    }

    /// <summary>Marks the cell if it shows the chosen stone.</summary>
    public void ShowChoice(short chosen)
    {
        m_cell.ShowChoice(chosen);
        m_cell.SetupNewIcon();
    }
}
