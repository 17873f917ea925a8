namespace Kelvo.UI;

using Engine;
using Kelvo.GameSystem;
using Kelvo.Glimble;
using Kelvo.Save;
using Kelvo.Sound;
using R3;
using SortType = UIGlimbleSortButton.SortType;

/// <summary>
/// A cell in the list of all creatures. Its icon can be dragged onto the cells of a team, while a picture of it stays behind;
/// what a drop means is up to the screen.
/// </summary>
public sealed class CellMonster : Component
{
    private const float OFF_ALPHA = 0.55f;

    [Authored] private Image m_iconImage;
    [Authored] private Image m_buttonImage;

    // The cell of a member of the team has the colour of its place.
    [Authored] private Image m_buttonRImage;
    [Authored] private Image m_buttonGImage;
    [Authored] private Image m_buttonBImage;

    [Authored] private Text m_countText;
    [Authored] private Text m_nameText;
    [Authored] private SceneObject m_newIcon;
    [Authored] private IconController m_iconController;
    [Authored] private UIAnimator m_buttonAnimator;
    [Authored] private SceneObject m_selectMarker;

    /// <summary>What stays behind while the icon is away.</summary>
    [Authored] private SceneObject m_cloneItem;

    /// <summary>The creature as it stays behind, and as it is carried.</summary>
    [Authored] private Image[] m_otherImages = [];

    private readonly Subject<CellMonster> m_OnPointDownSubject = new();
    private readonly Subject<CellParam> m_OnStartDragSubject = new();
    private readonly Subject<ReplaceParam> m_OnReplaceSubject = new();
    private readonly Subject<Unit> m_OnResetDefaultSubject = new();
    private readonly Subject<CellParam> m_OnStartLongPressSubject = new();
    private readonly CreatureCell.Target m_target = new();
    private CharacterStorage m_characterStorage;

    /// <param name="source">The cell whose icon was dropped.</param>
    /// <param name="destination">The place in a team that it was dropped on.</param>
    public sealed record ReplaceParam(CellMonster source, CellTeam destination);

    public CellParam CellParam { get; private set; }
    public IconController IconController => m_iconController;

    public Observable<CellMonster> OnPointDownObservable => m_OnPointDownSubject;
    public Observable<CellParam> OnStartDragObservable => m_OnStartDragSubject;

    /// <summary>The icon waits where it was dropped until the screen has answered.</summary>
    public Observable<ReplaceParam> OnReplace => m_OnReplaceSubject;

    /// <summary>The icon is back in its cell.</summary>
    public Observable<Unit> OnResetDefault => m_OnResetDefaultSubject;

    public Observable<CellParam> OnStartLongPressObservable => m_OnStartLongPressSubject;

    /// <summary>To be called once.</summary>
    /// <param name="operationField">Where the icon goes while it is dragged.</param>
    internal void Initialize(Transform operationField, IButtonGround? ground)
    {
        m_buttonAnimator.Initialize(CreatureCell.states);
        m_buttonAnimator.SetSoundEventID(EventID.None);
        m_iconController.Setup(operationField);
        m_iconController.ground = ground;
        m_iconController.Initialize();
        m_iconController.OnPointerDownObservable.Subscribe(_ => SelectCell()).AddTo(this);
        m_iconController.OnStartDragObservable.Subscribe(_ => Run(StartDrag())).AddTo(this);
        m_iconController.OnDragObservable.Subscribe(_ => m_target.Follow(GetTeamCell(m_iconController.dropTarget))).AddTo(this);
        m_iconController.OnEndDragObservable.Subscribe(EndDrag).AddTo(this);
        m_iconController.OnStartLongPressObservable.Subscribe(_ => m_OnStartLongPressSubject.OnNext(CellParam)).AddTo(this);
    }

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
        m_countText.sceneObject.SetActive(isFilled);
        m_nameText.sceneObject.SetActive(isFilled);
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
            SetupCountText(GameData.instance.customMonsterGameData.m_currentSortType);
        }
        m_iconController.SetPossibleDrag(isPossibleDrag);
    }

    public void SetupNewIcon() => m_newIcon.SetActive(CellParam.storageIndex != -1 && m_characterStorage.IsNew(CellParam.storageIndex));

    public void SetupCountText(SortType sortType) => CreatureValue.Write(CellParam, sortType, m_countText, m_nameText);

    public void OnSelect()
    {
        m_selectMarker.SetActive(true);
        m_buttonAnimator.PlaySelectAnimation();
    }

    /// <summary>Marks the cell if it shows the chosen creature.</summary>
    public void ShowChoice(int chosen)
    {
        if (CellParam.storageIndex == chosen)
            OnSelect();
        else
            OnUnSelect();
    }

    public void OnUnSelect() => m_selectMarker.SetActive(false);

    private void SelectCell()
    {
        SoundManager.instance.PostEvent(EventID.Play_SE_SYS_TOUCH_1);
        m_OnPointDownSubject.OnNext(this);
    }

    private IEnumerator<Step?> StartDrag()
    {
        m_OnStartDragSubject.OnNext(CellParam);
        m_cloneItem.SetActive(true);
        m_buttonAnimator.SetTime(UIAnimator.AnimationType.Press, 0);
        m_buttonAnimator.PlayOnPressAnimation();
        yield return Step.UntilNextFrame(m_buttonAnimator.IsFinish);
        m_buttonAnimator.PlayIdleAnimation();
    }

    /// <summary>The place in the team on which the icon lies.</summary>
    private static CellTeam? GetTeamCell(TriggerArea? area) =>
        area?.tag is CellTeam.FIELD_TAG or CellTeam.TAG ? area.sceneObject.FindInParents<CellTeam>() : null;

    private void EndDrag(TriggerArea? other)
    {
        m_target.Follow(null);
        if (GetTeamCell(other) is { } cell)
            m_OnReplaceSubject.OnNext(new(this, cell));
        else
            ResetDefaultPosition(withSE: true);
    }

    /// <summary>Has the icon fly back.</summary>
    public void ResetDefaultPosition(bool withSE)
    {
        if (withSE)
            SoundManager.instance.PostEvent(EventID.Play_SE_SYS_MENU_BACK);
        m_iconController.PlayTweenAnimation(CellParam.position, isLocal: false, () =>
        {
            m_OnResetDefaultSubject.OnNext(Unit.Default);
            ResetDefaultPositionAnimation();
        }, isSetPosition: true);
    }

    /// <summary>The icon is in its place again.</summary>
    public void ResetDefaultPositionAnimation()
    {
        m_iconController.SetAsDefaultSibling(isSetPosition: true);
        m_buttonAnimator.PlaySelectAnimation();
        m_cloneItem.SetActive(false);
    }
}
