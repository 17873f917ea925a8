/*
 * Draws four skill cells and the links between them, with dragging switched off. Initialize has to
 * come first: it copies the cells, stands them on the caller's animator layer and passes their
 * presses on through two subjects. Setup then redraws those same cells for whichever creature it
 * is given.
 */
namespace Kelvo.UI;

/// <summary>Only the row of skills of a creature's board.</summary>
public sealed class SkillBoard : Component
{
    private const int CELL_NUM = 4;

    [Authored] private UIParam m_uiParam;

    private readonly Subject<StoneCellParam> m_OnPointDownSubject = new();
    private readonly Subject<StoneCellParam> m_OnPointUpSubject = new();
    private readonly List<CellSlot> m_skillCharmList = [];

    public sealed class UIParam
    {
        public SceneObject[] skillLink = [];
        public required Transform skillSlotList;
        public required CellSlot baseCellSlot;
    }

    public Observable<StoneCellParam> OnPointDownObservable => m_OnPointDownSubject;
    public Observable<StoneCellParam> OnPointUpObservable => m_OnPointUpSubject;

    /// <summary>To be called once.</summary>
    /// <param name="uiAnimatorManager">Takes the cells in, on this layer.</param>
    public void Initialize(UIAnimatorManager uiAnimatorManager, int layer)
    {
        for (var i = 0; i < CELL_NUM; i++)
        {
            var cell = SceneObject.Copy(m_uiParam.baseCellSlot, m_uiParam.skillSlotList);
            cell.sceneObject.SetActive(true);
            cell.Initialize();
            cell.StandOn(uiAnimatorManager.GetGround(layer));
            // All cells feed the same two subjects, so a listener subscribes once and tells the
            // cells apart by the StoneCellParam it receives.
            cell.OnPointDownObservable.Subscribe(m_OnPointDownSubject.OnNext).AddTo(this);
            cell.OnPointUpObservable.Subscribe(m_OnPointUpSubject.OnNext).AddTo(this);
            uiAnimatorManager.Regist(layer, cell.ButtonAnimator);
            m_skillCharmList.Add(cell);
        }
        sceneObject.SetActive(true);
    }

    /// <summary>Shows a creature's skills.</summary>
    public void Setup(Parameter parameter)
    {
        var board = parameter.potentialConnectMap;
        // Before Initialize the list is empty and no cell is drawn; afterwards the map needs a
        // skill slot for each of the four.
        for (var i = 0; i < m_skillCharmList.Count; i++)
            m_skillCharmList[i].Setup(board.skillSlots[i], board, isDisableDrag: true);
        // Links are matched by position, so the map needs at least as many as were authored here.
        for (var i = 0; i < m_uiParam.skillLink.Length; i++)
            m_uiParam.skillLink[i].SetActive(board.skillLinks[i].isActive);
    }
}
