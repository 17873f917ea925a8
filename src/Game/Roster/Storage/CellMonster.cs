namespace Kelvo.UI;

/// <summary>
/// A cell in the list of all creatures. Its icon can be dragged onto the cells of a team, while a picture of it stays behind;
/// what a drop means is up to the screen.
/// </summary>
public sealed class CellMonster : CreatureCell
{
    private const float OFF_ALPHA = 0.55f;

    [Authored] private Image m_buttonImage;

    // The cell of a member of the team has the colour of its place.
    [Authored] private Image m_buttonRImage;
    [Authored] private Image m_buttonGImage;
    [Authored] private Image m_buttonBImage;

    [Authored] private SceneObject m_newIcon;

    /// <summary>What stays behind while the icon is away.</summary>
    [Authored] private SceneObject m_cloneItem;

    /// <summary>The creature as it stays behind, and as it is carried.</summary>
    [Authored] private Image[] m_otherImages = [];

    private readonly Subject<ReplaceParam> m_OnReplaceSubject = new();
    private readonly Subject<Unit> m_OnResetDefaultSubject = new();
    private CharacterStorage m_characterStorage;

    /// <param name="source">The cell whose icon was dropped.</param>
    /// <param name="destination">The place in a team that it was dropped on.</param>
    public sealed record ReplaceParam(CellMonster source, CellTeam destination);

    /// <summary>The icon waits where it was dropped until the screen has answered.</summary>
    public Observable<ReplaceParam> OnReplace => m_OnReplaceSubject;

    /// <summary>The icon is back in its cell.</summary>
    public Observable<Unit> OnResetDefault => m_OnResetDefaultSubject;

    public Observable<CellParam> OnStartLongPressObservable => m_iconController.OnStartLongPressObservable.Select(_ => CellParam);

    /// <param name="cellParam">What the cell shows from now on.</param>
    /// <param name="characterStorage">Knows which creatures are new.</param>
    /// <param name="isOff">The creature can't be chosen: it steps back.</param>
    /// <param name="isPossibleDrag">Its icon can be taken away.</param>
    public void Setup(CellParam cellParam, CharacterStorage characterStorage, bool isOff, bool isPossibleDrag)
    {
        (CellParam, m_characterStorage) = (cellParam, characterStorage);
        var isFilled = cellParam.saveCharaData != null;
        m_buttonImage.sceneObject.SetActive(isFilled);
        m_iconController.sceneObject.SetActive(isFilled);
        m_buttonRImage.sceneObject.SetActive(isFilled && cellParam.formationIndex == 0);
        m_buttonGImage.sceneObject.SetActive(isFilled && cellParam.formationIndex == 1);
        m_buttonBImage.sceneObject.SetActive(isFilled && cellParam.formationIndex == 2);
        SetupNewIcon();
        if (cellParam.saveCharaData is { } creature)
        {
            m_iconImage.sprite = GlimbleDataManager.LoadIconSprite((MonsterNo)creature.monsterNo);
            foreach (var image in m_otherImages)
                image.sprite = m_iconImage.sprite;
            m_iconImage.alpha = isOff ? OFF_ALPHA : 1;
        }
        SetupCountText(hub.customMonsterGameData.m_currentSortType);
        m_iconController.SetPossibleDrag(isPossibleDrag);
    }

    public void SetupNewIcon() => m_newIcon.SetActive(CellParam.storageIndex != -1 && m_characterStorage.IsNew(CellParam.storageIndex));

    protected override SceneObject trace => m_cloneItem;

    protected override CellTeam? FindTarget(TriggerArea? area) =>
        area?.tag is CellTeam.FIELD_TAG or CellTeam.TAG ? area.sceneObject.FindInParents<CellTeam>() : null;

    protected override void EndDrag(TriggerArea? area)
    {
        if (FindTarget(area) is { } cell)
            m_OnReplaceSubject.OnNext(new(this, cell));
        else
            ResetDefaultPosition(withSE: true);
    }

    protected override void ComeHome()
    {
        m_OnResetDefaultSubject.OnNext(Unit.Default);
        ResetDefaultPositionAnimation();
    }

    /// <summary>The icon is in its place again.</summary>
    public void ResetDefaultPositionAnimation()
    {
        m_iconController.SetAsDefaultSibling(isSetPosition: true);
        m_buttonAnimator.PlaySelectAnimation();
        m_cloneItem.SetActive(false);
    }
}
