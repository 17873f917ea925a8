namespace Kelvo.Worldmap;

using static Kelvo.Worldmap.MapStaff;

/// <summary>
/// A place on the map. The progress of its dungeon decides what is seen there: nothing yet, its opening, the next stage, the boss,
/// its clearing, or that it is cleared.
/// </summary>
public sealed class WorldMapDungeonPoint : Component
{
    [Authored] private DungeonPin m_pin;
    [Authored] private float m_plusPosY = 5;

    private bool m_isFirstClear;
    private StepSequence? m_showing;

    /// <summary>Of the pin on the screen.</summary>
    private Vector3 m_place;

    public enum PointState
    {
        /// <summary>Still closed.</summary>
        None,

        /// <summary>It has opened, and the map has not shown it yet.</summary>
        AppearEffect,

        /// <summary>It has been cleared, and the map has not shown it yet.</summary>
        ClearEffect,

        Boss, Clear, Normal,
    }

    public StageObject StageObject { get; private set; }
    public WorkObject WorkObject => StageObject.WorkObject;
    public PointState CurrentPointState { get; private set; }

    private int work => map.FlagWork.GetWork(WorkObject.progress);
    private int stageCount => map.StageSettingDataSet.GetStageNum(StageObject.DungeonID);

    protected override void OnStart() => StageObject = Get<StageObject>();

    public void Initialize()
    {
        m_pin.Initialize(map.MiscData.stageCommon.dungeonColor[(int)StageObject.DungeonID]);
        m_pin.OnSubmit.Subscribe(_ => field.Visit(StageObject, transform.position)).AddTo(this);
        Refresh();
    }

    private void Refresh()
    {
        CheckState();
        SetActiveDungeonPoint();
        SetupCanvas();
    }

    // ---- Progress

    public PointState CheckState() => CurrentPointState = work switch
    {
        GameProgressDefine.FIRST_OPENED_VALUE => PointState.AppearEffect,
        GameProgressDefine.ALL_CLEAR_VALUE => PointState.Clear,
        GameProgressDefine.FIRST_CLEAR_VALUE => PointState.ClearEffect,
        var value when value >= stageCount => PointState.Boss, // more than there are, if a newer version of the game has taken stages away
        < GameProgressDefine.OPENED_VALUE => PointState.None,
        _ => PointState.Normal,
    };

    public bool IsFirstClear() => m_isFirstClear = work == GameProgressDefine.FIRST_CLEAR_VALUE;

    /// <summary>Has the save know that the map has shown the opening or the clearing.</summary>
    public void SetDungeonPointWorkValue()
    {
        var shown = CurrentPointState switch
        {
            PointState.AppearEffect => GameProgressDefine.OPENED_VALUE,
            PointState.ClearEffect => GameProgressDefine.ALL_CLEAR_VALUE,
            _ => (int?)null,
        };
        if (shown is { } value)
            map.FlagWork.SetWork(WorkObject.progress, value);
    }

    public bool IsFinishEffect() => CurrentPointState is PointState.Boss or PointState.Clear or PointState.Normal;

    // ---- Pin

    public Component pin => m_pin;

    private void SetActiveDungeonPoint()
    {
        m_pin.Show(CurrentPointState, m_isFirstClear);
        m_pin.ShowLabel(CurrentPointState is PointState.Normal or PointState.Boss);
        m_pin.ShowNewMark(CurrentPointState == PointState.Normal && work == GameProgressDefine.OPENED_VALUE);
    }

    private void SetupCanvas()
    {
        if (m_isFirstClear || CurrentPointState is PointState.None or PointState.ClearEffect or PointState.Clear)
            return;
        var (texts, stages, place) = (WorldMapMessageManager.instance, map.StageSettingDataSet, StageObject.DungeonID);
        if (place == DungeonID.extra1)
        {
            var unknown = Words.PStoneName_Unknown.text;
            m_pin.Write(unknown, isBoss: false, texts.EnemyPowerText, unknown);
            return;
        }
        var stage = Math.Clamp(work, 1, stageCount);
        var isBoss = CurrentPointState == PointState.Boss;
        m_pin.Write(isBoss ? texts.StageIconBossText : texts.GetStageNumber((int)place + 1, stage), isBoss, texts.EnemyPowerText,
            Words.Worldmap_EnemyPower.With(stages.GetData(place, stage - 1).enemyPower, 5));
    }

    protected override void OnLateUpdate()
    {
        var place = field.WorldmapCamera.WorldToScreen(transform.position + new Vector3(0, m_plusPosY, 0));
        if (place == m_place)
            return;
        m_place = place;
        m_pin.transform.position = place;
    }

    // ---- Effects

    /// <summary>Shows what has happened here, then how things stand.</summary>
    /// <param name="isFirstClear">Only gets ready to show that the boss has been beaten.</param>
    public void Setup(bool isFirstClear) => m_showing = Run(SetupCoroutine(isFirstClear));

    /// <summary>The player has seen enough of what has happened here.</summary>
    public void FinishEffect()
    {
        m_showing?.Dispose();
        Refresh();
    }

    private async Flow SetupCoroutine(bool isFirstClear)
    {
        m_isFirstClear = isFirstClear;
        SetActiveDungeonPoint();
        if (isFirstClear)
            return;
        await Step.nextFrame;
        // Seen or not: the tour waits until the place shows how things stand.
        if (await Step.Try(PlayEffect()) is { } error)
            Log.Error(error, $"The pin of '{StageObject.DungeonID}'");
        Refresh();
    }

    private async Flow PlayEffect()
    {
        if (CurrentPointState == PointState.ClearEffect)
        {
            await Step.All(m_pin.PlayClear(), PostLater(EventID.Play_SE_WORLD_DUNGEON_CLEAR, 0.7f));
        }
        else if (CurrentPointState == PointState.AppearEffect)
        {
            EventID.Play_SE_WORLD_DUNGEON_NOTICE.Post();
            await Step.All(m_pin.PlayAppear(), PostLater(EventID.Play_SE_WORLD_DUNGEON_OPEN, 1.75f));
        }
    }

    /// <summary>Unless the effect ends before.</summary>
    private static async Flow PostLater(EventID sound, float seconds)
    {
        await Step.Seconds(seconds);
        sound.Post();
    }
}
