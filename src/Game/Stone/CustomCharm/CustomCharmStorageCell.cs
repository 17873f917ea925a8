namespace Kelvo.CustomCharm;

/// <summary>A creature in the list of the bench. One chooses it there; it can't be carried away.</summary>
public sealed class CustomCharmStorageCell : Component
{
    private const int NONE = -1;

    [Authored] private CellMonster m_cell;

    private readonly Subject<int> m_onChosen = new();

    /// <summary>Tells the storage key of the creature that has been touched.</summary>
    public Observable<int> OnChosen => m_onChosen;

    internal CellParam shown => m_cell.CellParam;
    internal SceneObject icon => m_cell.IconController.sceneObject;

    /// <summary>To be called once.</summary>
    internal void Initialize(Transform screen, IButtonGround? ground)
    {
        m_cell.Initialize(screen, ground);
        m_cell.OnPointDownObservable.Where(static touched => touched.storageIndex != NONE).Subscribe(touched => m_onChosen.OnNext(touched.storageIndex)).AddTo(this);
    }

    /// <param name="monsterStorageID">-1 for a blank cell.</param>
    /// <param name="isOff">There is nothing to do for the creature: it steps back, but can be looked at.</param>
    public void Setup(int place, int monsterStorageID, bool isOff) => m_cell.Setup(
        new(place, sceneObject, monsterStorageID, save.characterStorage.GetData(monsterStorageID), save.battleData.selectFormationData.GetMemberIndex(monsterStorageID)),
        save.characterStorage, isOff, isPossibleDrag: false);

    /// <summary>Marks the cell if it shows the chosen creature.</summary>
    public void ShowChoice(int chosen)
    {
        m_cell.ShowChoice(chosen);
        m_cell.SetupNewIcon();
    }
}
