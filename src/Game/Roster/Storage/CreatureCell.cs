namespace Kelvo.UI;

using SortType = UIGlimbleSortButton.SortType;
using static UIAnimator.AnimationType;

/// <summary>
/// What the cells of lists and teams have in common: a creature that can be chosen, and carried to a place in a team. What a touch
/// or a drop means is up to the screen.
/// </summary>
public abstract class CreatureCell : Component
{
    private static readonly Dictionary<UIAnimation, int> s_states = new()
    {
        [Press] = Crc32.Of("creature_press"),
        [Return] = Crc32.Of("creature_return"),
        [Release] = Crc32.Of("creature_release"),
        [Idle] = Crc32.Of("creature_idle"),
        [Select] = Crc32.Of("creature_select"),
        [UnSelect] = Crc32.Of("creature_unselect"),
    };

    [Authored] protected Image m_iconImage;
    [Authored] protected Text m_countText;
    [Authored] protected Text m_nameText;
    [Authored] protected IconController m_iconController;
    [Authored] protected UIAnimator m_buttonAnimator;
    [Authored] protected SceneObject m_selectMarker;

    /// <summary>The place in a team over which the icon is held.</summary>
    private CellTeam? m_target;

    public CellParam CellParam { get; protected set; }
    public IconController IconController => m_iconController;
    public Observable<CellParam> OnPointDownObservable => m_iconController.OnPointerDownObservable.Select(_ => CellParam);
    public Observable<CellParam> OnStartDragObservable => m_iconController.OnStartDragObservable.Select(_ => CellParam);

    /// <summary>To be called once.</summary>
    /// <param name="operationField">Where the icon goes while it is dragged.</param>
    internal void Initialize(Transform operationField, IButtonGround? ground)
    {
        m_buttonAnimator.Initialize(s_states);
        m_buttonAnimator.SetSoundEventID(EventID.None);
        m_iconController.Setup(operationField);
        m_iconController.ground = ground;
        m_iconController.Initialize();
        m_iconController.OnPointerDownObservable.Subscribe(static _ => SelectCell()).AddTo(this);
        m_iconController.OnStartDragObservable.Subscribe(_ => Run(StartDrag())).AddTo(this);
        m_iconController.OnDragObservable.Subscribe(_ => MarkTarget(FindTarget(m_iconController.dropTarget))).AddTo(this);
        m_iconController.OnEndDragObservable.Subscribe(area =>
        {
            MarkTarget(null);
            EndDrag(area);
        }).AddTo(this);
    }

    private static void SelectCell() => EventID.Play_SE_SYS_TOUCH_1.Post();

    public virtual void SetupCountText(SortType sortType) => CreatureValue.Write(CellParam, sortType, m_countText, m_nameText);

    /// <summary>Marks the cell if it shows the chosen creature.</summary>
    public void ShowChoice(int chosen)
    {
        if (CellParam.storageIndex == chosen)
            OnSelect();
        else
            OnUnSelect();
    }

    public void OnSelect()
    {
        m_selectMarker.SetActive(true);
        m_buttonAnimator.PlaySelectAnimation();
    }

    public void OnUnSelect() => m_selectMarker.SetActive(false);

    // ---- Dragging

    /// <summary>Seen while the icon is away.</summary>
    protected abstract SceneObject trace { get; }

    /// <summary>The place in a team that an area belongs to, if the icon may be dropped there.</summary>
    protected abstract CellTeam? FindTarget(TriggerArea? area);

    protected abstract void EndDrag(TriggerArea? area);

    /// <summary>The icon has flown home.</summary>
    protected abstract void ComeHome();

    private async Flow StartDrag()
    {
        trace.SetActive(true);
        m_buttonAnimator.SetTime(Press, 0);
        m_buttonAnimator.PlayOnPressAnimation();
        await Step.UntilNextFrame(m_buttonAnimator.IsFinish);
        m_buttonAnimator.PlayIdleAnimation();
    }

    private void MarkTarget(CellTeam? cell)
    {
        if (cell == m_target)
            return;
        m_target?.ShowTarget(false);
        cell?.ShowTarget(true);
        m_target = cell;
    }

    /// <summary>Has the icon fly home.</summary>
    public void ResetDefaultPosition(bool withSE)
    {
        if (withSE)
            EventID.Play_SE_SYS_MENU_BACK.Post();
        m_iconController.PlayTweenAnimation(CellParam.position, isLocal: false, ComeHome, isSetPosition: true);
    }
}
