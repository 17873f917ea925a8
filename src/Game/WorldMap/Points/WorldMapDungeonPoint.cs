namespace Kelvo.Worldmap;

using System.Numerics;
using Engine;
using Kelvo.Message;
using Kelvo.Save;
using Kelvo.Sound;
using Kelvo.Stage;
using Kelvo.UI;
using R3;
using static Kelvo.UI.UIAnimator.AnimationType;

/// <summary>
/// A place on the map with the pin that floats above it. The dungeon's progress decides what is seen: nothing yet, its opening,
/// the next stage, the boss, its clearing, or that it is cleared.
/// </summary>
public sealed class WorldMapDungeonPoint : Component
{
    private static readonly Dictionary<UIAnimator.AnimationType, int> s_effectStates = new() { [In] = Crc32.Of("point_effect_in") };

    [Authored] private UIAnimator? m_dungeonPointAppearNormalEffect;
    [Authored] private UIAnimator? m_dungeonPointAppearBossEffect;
    [Authored] private UIAnimator? m_dungeonPointClearEffect;
    [Authored] private SceneObject? m_dungeonPointBossButton;
    [Authored] private SceneObject? m_dungeonPointClearButton;
    [Authored] private SceneObject? m_dungeonPointNormalButton;

    /// <summary>The whole pin; a tap on it is one on the place.</summary>
    [Authored] private UIAnimator m_dungeonPoint = null!;

    /// <summary>The label beside the pin. It comes in by itself whenever it is switched on.</summary>
    [Authored] private SceneObject m_dungeonPointCanvas = null!;
    [Authored] private Image m_iconColorImage = null!;
    [Authored] private Text m_stageNumberText = null!;
    [Authored] private Text m_stageBossText = null!;
    [Authored] private Text m_levelTitleText = null!;
    [Authored] private Text m_levelValueText = null!;
    [Authored] private float m_plusPosY = 10;

    private bool m_isFirstClear;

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

    public WorkObject WorkObject => StageObject.WorkObject;
    public StageObject StageObject { get; private set; } = null!;
    public PointState CurrentPointState { get; private set; }

    private int work => WorldMapManager.instance.FlagWork.GetWork(WorkObject.datas[0].WorkType);
    private int stageCount => WorldMapManager.instance.StageSettingDataSet.GetStageNum(StageObject.DungeonID);

    protected override void OnStart() => StageObject = Get<StageObject>();

    public void Initialize()
    {
        foreach (var effect in new[] { m_dungeonPointAppearNormalEffect, m_dungeonPointAppearBossEffect, m_dungeonPointClearEffect })
            effect?.Initialize(s_effectStates);

        m_dungeonPoint.Initialize(ButtonStates.general);
        m_dungeonPoint.SetSoundEventID(EventID.None);
        m_dungeonPoint.RegistButtonAnimation();
        m_dungeonPoint.OnSubmit.Subscribe(_ => WorldMapFieldManager.instance.Visit(StageObject, transform.position)).AddTo(this);
        WorldMapUIManager.instance.UIAnimatorManager.Regist((int)WorldMapUIManager.UILayer.Default, m_dungeonPoint);
        Refresh();
    }

    private void Refresh()
    {
        CheckState();
        SetActiveDungeonPoint();
        SetActiveCanvas();
    }

    // ---- Progress

    public PointState CheckState() => CurrentPointState = work switch
    {
        GameProgressDefine.FIRST_OPENED_VALUE => PointState.AppearEffect,
        GameProgressDefine.ALL_CLEAR_VALUE => PointState.Clear,
        GameProgressDefine.FIRST_CLEAR_VALUE => PointState.ClearEffect,
        var value when value == stageCount => PointState.Boss,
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
            WorldMapManager.instance.FlagWork.SetWork(WorkObject.datas[0].WorkType, value);
    }

    public bool IsFinishEffect() => CurrentPointState is PointState.Boss or PointState.Clear or PointState.Normal;

    // ---- Pin

    public void SetActiveDungeonPoint()
    {
        Show(m_dungeonPointAppearNormalEffect?.sceneObject, CurrentPointState == PointState.AppearEffect);
        Show(m_dungeonPointAppearBossEffect?.sceneObject, CurrentPointState == PointState.AppearEffect);
        Show(m_dungeonPointClearEffect?.sceneObject, CurrentPointState == PointState.ClearEffect);
        Show(m_dungeonPointBossButton, CurrentPointState == PointState.Boss || m_isFirstClear);
        Show(m_dungeonPointClearButton, CurrentPointState == PointState.Clear);
        Show(m_dungeonPointNormalButton, CurrentPointState == PointState.Normal);

        static void Show(SceneObject? part, bool isActive) => part?.SetActive(isActive);
    }

    public void SetActiveCanvas()
    {
        SetActiveCanvas(CurrentPointState is not (PointState.None or PointState.Clear or PointState.ClearEffect));
        SetupCanvas();
    }

    /// <summary>Only a place that can be played has a label.</summary>
    public void SetActiveCanvas(bool isActive)
    {
        if (CurrentPointState is PointState.Normal or PointState.Boss)
            m_dungeonPointCanvas.SetActive(isActive);
    }

    public void SetupCanvas()
    {
        if (m_isFirstClear || CurrentPointState is PointState.None or PointState.ClearEffect or PointState.Clear)
            return;
        var (map, texts, place) = (WorldMapManager.instance, WorldMapMessageManager.instance, StageObject.DungeonID);
        m_iconColorImage.color = map.MiscData.stageCommon.dungeonColor[(int)place];

        var isBoss = CurrentPointState == PointState.Boss && place != DungeonID.extra1;
        m_stageBossText.sceneObject.SetActive(isBoss);
        m_stageNumberText.sceneObject.SetActive(!isBoss);
        if (place == DungeonID.extra1)
        {
            m_stageNumberText.text = m_levelValueText.text = texts.GetMessage(DataPath.P_STONE_NAME, Label.MsgPStoneName_PStoneName_008);
            return;
        }
        var stage = Math.Clamp(work, 1, stageCount);
        if (isBoss)
            m_stageBossText.text = texts.StageIconBossText;
        else
            m_stageNumberText.text = texts.GetStageNumber((int)place + 1, stage);
        m_levelTitleText.text = texts.EnemyPowerText;
        m_levelValueText.text = texts.GetMessage(DataPath.WORLDMAP, Label.MsgWorldmap_Worldmap_enemy_power_count, map.StageSettingDataSet.GetData(place, stage - 1).enemyPower, 5);
    }

    protected override void OnLateUpdate()
    {
        var place = WorldMapFieldManager.instance.WorldmapCamera.WorldToScreen(transform.position + new Vector3(0, m_plusPosY, 0));
        m_dungeonPoint.transform.position = place;
    }

    // ---- Effects

    /// <summary>Shows what has happened here, then how things stand.</summary>
    public void Setup(bool isFirstClear) => Run(SetupCoroutine(isFirstClear));

    private IEnumerator<Step?> SetupCoroutine(bool isFirstClear)
    {
        m_isFirstClear = isFirstClear;
        SetActiveDungeonPoint();
        if (isFirstClear)
            yield break;
        yield return Step.Run(StartDungeonPointAnimation());
        Refresh();
    }

    private IEnumerator<Step?> StartDungeonPointAnimation()
    {
        yield return null;
        if (CurrentPointState == PointState.ClearEffect)
        {
            SoundManager.instance.PostEvent(EventID.Play_SE_WORLD_DUNGEON_CLEAR, 0.7f);
            yield return Step.Run(Play(m_dungeonPointClearEffect));
        }
        else if (CurrentPointState == PointState.AppearEffect)
        {
            SoundManager.instance.PostEvent(EventID.Play_SE_WORLD_DUNGEON_NOTICE);
            SoundManager.instance.PostEvent(EventID.Play_SE_WORLD_DUNGEON_OPEN, 1.75f);
            yield return Step.Run(Play(m_dungeonPointAppearNormalEffect));
            yield return Step.Run(Play(m_dungeonPointAppearBossEffect));
        }
    }

    private static IEnumerator<Step?> Play(UIAnimator? effect)
    {
        if (effect == null)
            yield break;
        effect.PlayInAnimation();
        yield return Step.UntilNextFrame(() => effect.IsFinish(In));
    }
}
