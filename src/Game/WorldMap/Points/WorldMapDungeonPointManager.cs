namespace Kelvo.Worldmap;

using static Kelvo.UI.GeneralDialogWindow;
using static Kelvo.Worldmap.MapStaff;
using PointState = WorldMapDungeonPoint.PointState;

/// <summary>
/// All places of the map: where the team stands, what has opened or been cleared since the last visit and the camera's tour
/// there, and the treasures.
/// </summary>
public sealed class WorldMapDungeonPointManager : SingletonMonoBehaviourBase<WorldMapDungeonPointManager>
{
    private const int DIALOG_SORT_ORDER = 100;
    private const int TAP_SORT_ORDER = 500;
    private const float TRAVEL_SECONDS = 1;
    private const float PIN_SECONDS = 0.2f;

    private static readonly int s_treasureIn = Crc32.Of("APPEAR");
    private static readonly int s_treasureOut = Crc32.Of("LEAVE");

    [Authored] private float m_cameraIntervalTime = 0.2f;

    /// <summary>Searches take the first that fits.</summary>
    [Authored] private WorldMapDungeonPoint[] m_dungeonPoints = [];
    [Authored] private float m_showTreasureTime = 0.5f;

    /// <summary>All pins with their labels.</summary>
    [Authored] private CanvasGroup m_pins;

    /// <summary>Bar the ways to the islet in the bay and out to sea.</summary>
    [Authored] private SceneObject m_legendDeadEnd;
    [Authored] private SceneObject m_kouroDeadEnd;

    private readonly List<WorldMapDungeonPoint> m_dungeonPointList = [];
    private GeneralDialog m_layerClearGeneralDialog;
    private bool m_layerClearGeneralDialogOpenFlag;

    /// <summary>The player has seen enough of a place that has changed.</summary>
    private bool m_isHurried;

    private IsLandController m_isLandController;
    private SceneObject? m_treasureObj;

    /// <summary>Where something has to be shown, and at the end the place where the team stands. Empty if nothing has changed.</summary>
    public IReadOnlyList<WorldMapDungeonPoint> DungeonPointList => m_dungeonPointList;

    private static FlagWork flags => map.FlagWork;

    public void ChangeEnabledManager(bool isEnabled) => this.isEnabled = isEnabled;

    // ---- Start

    public async Flow Initialize()
    {
        await LoadIsland();
        await SetupUI();
        await Step.nextFrame;
        foreach (var point in m_dungeonPoints)
            point.Initialize();
        await SetupMemberCamera();
    }

    private async Flow LoadIsland()
    {
        var template = new Asset<Template>("prefabs_island/Island");
        await template.Prepare();
        m_isLandController = SceneObject.Copy(template.Load()).Get<IsLandController>();
        m_isLandController.Initialize();
    }

    private async Flow SetupUI()
    {
        await Step.nextFrame;
        m_layerClearGeneralDialog = CreateDialog(WindowType.LayerClearImageText);
        m_layerClearGeneralDialog.SetSortingOrder(DIALOG_SORT_ORDER);
        var taps = TapBackgroundTransparent.instance;
        m_layerClearGeneralDialog.OnFinishIn.Subscribe(_ => taps.Activate(TapType.Press, TAP_SORT_ORDER)).AddTo(this);
        taps.OnPointerDownObservable.Subscribe(_ =>
        {
            m_isHurried = true;
            // Stories are read by the same taps.
            if (!m_layerClearGeneralDialogOpenFlag)
                return;
            EventID.Play_SE_SYS_TOUCH_1.Post();
            taps.Deactivate();
            m_layerClearGeneralDialog.transform.FindChild("Window")?.sceneObject.SetActive(false);
            m_layerClearGeneralDialogOpenFlag = false;
        }).AddTo(this);
    }

    private async Flow SetupMemberCamera()
    {
        await Step.nextFrame;
        var current = GetCurrentDungeonPoint();
        WorldMapCharacterManager.instance.Setup(current.WorkObject);
        field.MoveCamera(current.transform.position, 0);
        SetupEffect(current);
        SetupDeadEnd();
        foreach (var point in m_dungeonPointList)
            if (point.CurrentPointState == PointState.AppearEffect && point.StageObject.DungeonID == DungeonID.extra1)
            {
                WorldMapCharacterManager.instance.SetActive(false);
                field.MoveCamera(point.transform.position, 0);
            }
    }

    // ---- Where the player is

    /// <summary>The place where the team stands.</summary>
    public WorldMapDungeonPoint GetCurrentDungeonPoint()
    {
        var last = map.SaveData.battleData.challengeDungeon;
        // Where a boss has just been beaten the team still stands, also if the game was closed since.
        return Array.Find(m_dungeonPoints, static point => point.WorkObject.datas.Any(static data => flags.GetWork(data.WorkType) == GameProgressDefine.FIRST_CLEAR_VALUE)) ??
            Array.Find(m_dungeonPoints, point => point.WorkObject.datas.Any(data => IsCurrent(point, data.WorkType))) ?? m_dungeonPoints[0];

        bool IsCurrent(WorldMapDungeonPoint point, Work work)
        {
            var value = flags.GetWork(work);
            if (value < GameProgressDefine.OPENED_VALUE)
                return false;
            if (!map.BattleData.isInitialized)
                return value != GameProgressDefine.ALL_CLEAR_VALUE;
            if (work != last.dungeonProgressWork)
                return work >= last.dungeonProgressWork;
            return value != GameProgressDefine.ALL_CLEAR_VALUE || point.StageObject.DungeonID == last.dungeonID;
        }
    }

    /// <summary>Where most players want to go on: where the team stands, until it has cleared that place.</summary>
    public WorldMapDungeonPoint GetNextDungeonPoint() => GetCurrentDungeonPoint() is var current && IsUnfinished(current) ? current : GetMaxProgressDungeonPoint();

    /// <summary>The first place that is open and not cleared; from the end of the story on the far isles.</summary>
    public WorldMapDungeonPoint GetMaxProgressDungeonPoint() => Array.Find(m_dungeonPoints, IsUnfinished) ?? m_dungeonPoints[0];

    private static bool IsUnfinished(WorldMapDungeonPoint point) => point.StageObject.DungeonID == DungeonID.extra1 || point.WorkObject.datas.Any(static data =>
        flags.GetWork(data.WorkType) is not (GameProgressDefine.UNOPEND_VALUE or GameProgressDefine.FIRST_CLEAR_VALUE or GameProgressDefine.ALL_CLEAR_VALUE));

    // ---- What has changed

    /// <summary>Notes the places that have something to show, and shows all others as they are.</summary>
    public void SetupEffect(WorldMapDungeonPoint currentDungeonPoint)
    {
        m_dungeonPointList.Clear();
        foreach (var point in m_dungeonPoints)
        {
            point.CheckState();
            if (point.IsFirstClear())
                point.Setup(isFirstClear: true);
            if (point.CurrentPointState is PointState.AppearEffect or PointState.ClearEffect)
                m_dungeonPointList.Add(point);
            else
                point.Setup(isFirstClear: false);
        }
        if (m_dungeonPointList.Count > 0)
            m_dungeonPointList.Add(currentDungeonPoint);

        var farthest = GetMaxProgressDungeonPoint();
        var isNew = flags.GetWork(farthest.WorkObject.datas[^1].WorkType) == GameProgressDefine.FIRST_OPENED_VALUE;
        m_isLandController.ChangeState(farthest.StageObject.DungeonID switch
        {
            DungeonID.special1 => isNew ? IsLandController.EffectType.LegendIdle : IsLandController.EffectType.LegendAfterIdle,
            DungeonID.extra1 => isNew ? IsLandController.EffectType.LegendAfterIdle : IsLandController.EffectType.KouroIdle,
            _ => IsLandController.EffectType.LegendIdle,
        });
    }

    public void SetupDeadEnd()
    {
        var farthest = GetMaxProgressDungeonPoint().StageObject.DungeonID;
        m_legendDeadEnd.SetActive(farthest is not (DungeonID.special1 or DungeonID.extra1));
        m_kouroDeadEnd.SetActive(farthest != DungeonID.extra1);
    }

    /// <summary>Takes the camera to all that has changed and back to the team. A tap leads on to the next place.</summary>
    public async Flow PlayMoveEffect()
    {
        if (m_dungeonPointList.Count > 0)
            map.ChangeEnabled(WorldMapManager.EnabledStateType.Treasure);
        using var end = Disposable.Create(static () => TapBackgroundTransparent.instance?.Deactivate());
        var isSpecial = false;
        for (var i = 0; i < m_dungeonPointList.Count; i++)
        {
            var point = m_dungeonPointList[i];
            var place = point.transform.position;
            InviteTaps(false);
            if (point.StageObject.DungeonID == DungeonID.special1)
            {
                isSpecial = true;
                await UnZoom();
                await Step.Seconds(0.5f);
                await Travel(place);
                await PlayDungeonPointEffect(point);
                InviteTaps(true); // not before: the mist lifts only once
            }
            else if (i == m_dungeonPointList.Count - 1)
            {
                if (isSpecial)
                    await Travel(place);
                else
                    await UnZoom();
            }
            else
            {
                InviteTaps(true);
                await Step.Callback(done => field.ZoomCamera(place, done));
                await PlayDungeonPointEffect(point);
            }
            await Step.UntilNextFrame(() => m_isHurried || point.IsFinishEffect());
            if (m_isHurried)
                point.FinishEffect();
            else
                await Step.Seconds(m_cameraIntervalTime);
        }

        void InviteTaps(bool isMeant)
        {
            m_isHurried = false;
            if (isMeant)
                TapBackgroundTransparent.instance.Activate(TapType.Press, TAP_SORT_ORDER, isLeftByKey: true);
            else
                TapBackgroundTransparent.instance.Deactivate();
        }

        Step UnZoom() => Step.Callback(field.UnZoomCamera);
        Step Travel(Vector3 place) => Step.Callback(done => field.MoveCamera(place, TRAVEL_SECONDS, done));
    }

    public async Flow PlayDungeonPointEffect(WorldMapDungeonPoint dungeonPoint)
    {
        if (dungeonPoint.CurrentPointState == PointState.AppearEffect)
        {
            var change = dungeonPoint.StageObject.DungeonID switch
            {
                DungeonID.special1 => IsLandController.EffectType.LegendApper,
                DungeonID.extra1 => IsLandController.EffectType.KouroIdle,
                _ => IsLandController.EffectType.LegendIdle,
            };
            SetActiveCanvas(change != IsLandController.EffectType.LegendApper); // there is only the islet to see
            m_isLandController.ChangeState(change);
            await Step.UntilNextFrame(() => m_isLandController.IsFinish(change));
            SetupDeadEnd();
            if (change == IsLandController.EffectType.LegendApper)
                await TextWindow.Tell([DataPath.STORY_4_SCENE_0500]);
            SetActiveCanvas(true);
        }
        await Step.nextFrame;
        dungeonPoint.Setup(isFirstClear: false);
    }

    /// <summary>Has the save know that all openings and clearings are shown; the tour waits for that. The caller stores it afterwards.</summary>
    public void SaveDungeonWork()
    {
        foreach (var point in m_dungeonPoints)
        {
            point.CheckState();
            point.SetDungeonPointWorkValue();
        }
    }

    /// <summary>Pins make room for whatever covers the map.</summary>
    public void SetActiveCanvas(bool isActive) =>
        Tweens.Value(m_pins, m_pins.alpha, isActive ? 1 : 0, FadeManager.instance.isCovered ? 0 : PIN_SECONDS, alpha => m_pins.alpha = alpha);

    // ---- Treasures

    public async Flow PlayTreasureEffect(WorldMapDungeonPoint currentDungeonPoint, GoodsTreasureData goodsTreasure)
    {
        SetActiveCanvas(false);
        field.LookAtFind(currentDungeonPoint.transform.position);
        var request = resources.LoadAssetBundleAsync<Template>("fbx_treasure", goodsTreasure.modelPath);
        await Step.Until(() => request.isDone);
        if (request.asset is Template template)
        {
            m_treasureObj = SceneObject.Copy(template);
            m_treasureObj.transform.position = currentDungeonPoint.transform.position;
            m_treasureObj.Find<Animator>()?.SetTrigger(s_treasureIn);
        }
        EventID.Play_SE_WORLD_OTAKARA_IN.Post();
        await Step.Seconds(m_showTreasureTime);
        await ShowLayerClearDialog(goodsTreasure.goodsID);
    }

    private async Flow ShowLayerClearDialog(int goodsID)
    {
        EventID.Play_ME_OTAKARA.Post();
        m_layerClearGeneralDialog.SetupTitleText(GetText("00"));
        m_layerClearGeneralDialog.SetupText(GetText("01"));
        m_layerClearGeneralDialog.WindowIn();
        m_layerClearGeneralDialogOpenFlag = true;
        await Step.UntilNextFrame(() => !m_layerClearGeneralDialogOpenFlag);

        string GetText(string part) => new Words(
            DataPath.TREASURE_GET, Enum.Parse<Label>($"MsgTreasureGet_Worldmap_tresure_get_{goodsID}_{part}")).text;
    }

    public void OutTreasureObject() => Run(OutTreasure());

    private async Flow OutTreasure()
    {
        field.LeaveFind();
        m_treasureObj?.Find<Animator>()?.SetTrigger(s_treasureOut);
        m_layerClearGeneralDialog.WindowOut(UIAnimator.ButtonType.None);
        await Step.UntilNextFrame(m_layerClearGeneralDialog.IsFinishDialog);
        if (m_treasureObj.IsAlive())
            Destroy(m_treasureObj);
        m_treasureObj = null;
    }
}
