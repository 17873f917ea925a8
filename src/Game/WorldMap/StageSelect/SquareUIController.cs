namespace Kelvo.Worldmap;

/// <summary>The stages of a place side by side. The selected one stands in the middle, and the others slide past it one by one.</summary>
public sealed class SquareUIController : Component
{
    private const float TWEEN_TIME = 0.2f;

    /// <summary>
    /// Where cells stand, and how large. First the middle, then to the right up to one place beyond the screen, then to the left from
    /// beyond the screen back to the middle.
    /// </summary>
    [Authored] private RectTransform[] m_targetPosList = [];
    [Authored] private Template m_baseStageIconObj;
    [Authored] private Transform m_stageIconParent;
    [Authored] private SceneObject m_contentObj;

    private readonly List<WorldMapStageCell> m_stageCellList = [];
    private readonly Subject<int> m_selected = new();
    private readonly Subject<Unit> m_confirmed = new();
    private int m_current;
    private StepSequence? m_moving;

    /// <summary>Where the place has been chosen.</summary>
    private Vector2 m_chosenAt;

    public SceneObject? selected => m_current < m_stageCellList.Count ? m_stageCellList[m_current].sceneObject : null;

    /// <summary>A stage has come to rest in the middle.</summary>
    public Observable<int> OnSelected => m_selected;

    public Observable<Unit> OnConfirmed => m_confirmed;

    /// <param name="stages">A row for each stage.</param>
    /// <param name="workValue">How many of them are open; more than there are: all are cleared.</param>
    /// <param name="selected">The one that stands in the middle at first.</param>
    public void SetupSquareUI(IReadOnlyList<StageSettingData> stages, int workValue, int selected, Color dungeonColor)
    {
        m_contentObj.SetActive(true);
        (m_current, m_chosenAt) = (selected, EngineInput.pointerPosition);
        for (var i = 0; i < stages.Count; i++)
        {
            var cell = SceneObject.Copy(m_baseStageIconObj, m_stageIconParent).Get<WorldMapStageCell>();
            var isKept = i != selected && TutorialProgress.Equal(TutorialSeq.Seq_4000_Guide_Worldmap); // that lesson is about the stage that is selected already
            cell.Setup(i, workValue, stages[i], dungeonColor, isLastStage: i + 1 == stages.Count, isKept);
            cell.OnPointerDownObservable.Subscribe(Select).AddTo(cell);
            cell.OnPointerUpObservable.Subscribe(_ => Confirm(cell)).AddTo(cell);
            cell.sceneObject.name = $"Stage{i + 1}";
            cell.sceneObject.SetActive(false);
            m_stageCellList.Add(cell);
        }
        UpdatePage(0);
    }

    public void ShowSquareUI()
    {
        MakeWay();
        foreach (var cell in m_stageCellList)
        {
            cell.sceneObject.SetActive(true);
            cell.OnScreenIn();
        }
        ChangeCurrentStage();
    }

    /// <summary>The words that set out never come where a click has chosen the place: the row then stands a little to the side.</summary>
    private void MakeWay()
    {
        var row = (RectTransform)transform;
        row.shift = default;
        var start = m_stageCellList[m_current].start.screenRect;
        var (way, far) = (m_chosenAt - start.center, start.size / 2 + new Vector2(2 * Sight.REST)); // a hand that clicks on and on wanders, too
        var isResting = !InputManager.isExistAndActive && Vector2.Distance(m_chosenAt, EngineInput.pointerPosition) <= Sight.REST;
        if (isResting && MathF.Abs(way.X) < far.X && MathF.Abs(way.Y) < far.Y)
            row.shift = new(way.X - MathF.CopySign(far.X, way.X), 0);
    }

    /// <summary>
    /// Whoever clicks once more where the place was hasn't seen its stages yet, and is shown the words that set out. On those a click is
    /// meant, after a look at them also without moving the mouse.
    /// </summary>
    private void Confirm(WorldMapStageCell cell)
    {
        if (Sight.isRepeated && (Sight.isHasty || !cell.start.screenRect.Contains(EngineInput.pointerPosition)))
            cell.ShowStart();
        else
            m_confirmed.OnNext(Unit.Default);
    }

    private void Select(int stage)
    {
        if (stage == m_current && m_moving is not { isDone: false }) // one that only slides past is meant to stay
            return;
        m_moving?.Dispose();
        m_moving = Run(MoveOneByOne(stage));
    }

    private async Flow MoveOneByOne(int stage)
    {
        do
        {
            m_current += Math.Sign(stage - m_current);
            EventID.Play_SE_WORLD_SELECT_SLOT.Post();
            foreach (var cell in m_stageCellList)
                cell.OnUnSelect();
            UpdatePage(TWEEN_TIME);
            await Step.Seconds(TWEEN_TIME);
        }
        while (m_current != stage);
        Sight.Bring(); // who clicks on at the same place goes on to the next stage
        ChangeCurrentStage();
        // The cell has slid away from under the hand of pad and keys, and another one lies there now.
        if (InputManager.isExistAndActive && !InputManager.instance.hand.isGuided && selected is { } chosen)
            InputManager.instance.hand.PointAt(chosen);
    }

    private void ChangeCurrentStage()
    {
        m_stageCellList[m_current].OnSelect();
        m_selected.OnNext(m_current);
    }

    private void UpdatePage(float seconds)
    {
        for (var i = 0; i < m_stageCellList.Count; i++)
        {
            var (cell, slot) = (m_stageCellList[i].transform, m_targetPosList[SlotOf(i - m_current, m_targetPosList.Length)]);
            Tweens.CancelAll(cell.sceneObject);
            Tweens.Move(cell, slot.position, seconds, EasingType.easeInOutCubic);
            Tweens.Scale(cell, slot.localScale, seconds, EasingType.easeInOutCubic);
        }
    }

    /// <summary>Cells that are too far away wait together beyond the edge of the screen.</summary>
    /// <param name="offset">Stages between the cell and the selected one, to the right.</param>
    internal static int SlotOf(int offset, int slots) => offset >= 0 ? Math.Min(offset, slots / 2) : Math.Max(offset + slots, slots / 2 + 1);

    public Flow HideSquareUI() => Leave(static cell => cell.OnScreenOut());

    /// <summary>The team sets out.</summary>
    public Flow OnCloseForStageUI()
    {
        EventID.Play_SE_WORLD_STAGE_ENTER.Post();
        return Leave(static cell => cell.OnStartBattle());
    }

    private async Flow Leave(Action<WorldMapStageCell> play)
    {
        m_moving?.Dispose();
        m_stageCellList.ForEach(play);
        await Step.UntilNextFrame(() => m_stageCellList.TrueForAll(static cell => cell.IsFinish()));
        m_contentObj.SetActive(false);
        foreach (var cell in m_stageCellList)
            Destroy(cell.sceneObject);
        m_stageCellList.Clear();
    }
}
