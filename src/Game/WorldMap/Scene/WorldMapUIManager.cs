namespace Kelvo.Worldmap;

using Engine;
using Kelvo.GameSystem;
using Kelvo.Goods;
using Kelvo.Message;
using Kelvo.Save;
using Kelvo.Save.WorkSeq;
using Kelvo.Scene;
using Kelvo.Sound;
using Kelvo.Stage;
using Kelvo.Tutorial;
using Kelvo.UI;
using R3;
using static Kelvo.UI.CommonUIManager;

/// <summary>
/// The screen of the map: its buttons in layers, its dialogs, the standing HUD, and what is told and shown when the player
/// arrives.
/// </summary>
public sealed class WorldMapUIManager : SingletonMonoBehaviourBase<WorldMapUIManager>
{
    /// <summary>Stories of the first place, by its stage that was played last: once, or in the lesson that belongs to them.</summary>
    private static readonly (int stage, DataPath story, Func<bool> isDue)[] s_firstStories =
    [
        (0, DataPath.STORY_1_SCENE_0100, static () => TutorialProgress.Equal(TutorialSeq.Seq_1800_Story_Worldmap)),
        (1, DataPath.STORY_1_SCENE_0200, static () => TutorialProgress.Equal(TutorialSeq.Seq_4200_Story_Worldmap)),
        (2, DataPath.STORY_1_SCENE_0300, static () => !flags.CheckFlag(Flag.ShowStory1Scene300)),
    ];

    // Where the guide marker points.
    [Authored] private Transform m_dungeonGuideMarker;
    [Authored] private Transform m_stageGuideMarker;

    private readonly UIAnimatorManager m_uiAnimatorManager = new((int)UILayer.Max);
    private WorldMapTutorial? m_tutorial;

    /// <summary>While a menu of the standing HUD covers the map.</summary>
    private Hold? m_menuHold;

    /// <summary>Found on this visit.</summary>
    private GoodsTreasureData? m_goodsTreasureData;

    /// <summary>At the end of this visit the player is asked to keep a copy of the game.</summary>
    private bool m_isShowBackupDialog;

    /// <summary>The layers of the scene's buttons.</summary>
    public enum UILayer { Default, Stage, Treasure, Ending, Dialog, Max }

    public UIAnimatorManager UIAnimatorManager => m_uiAnimatorManager;

    private static FlagWork flags => WorldMapManager.instance.FlagWork;
    private static GameData hub => GameData.instance;

    public void ChangeEnabledManager(bool isEnabled) => this.isEnabled = isEnabled;

    // ---- Buttons

    /// <summary>This layer answers and moves, all others keep still.</summary>
    public void ActivateWithBroadcast(UILayer uiLayer) => m_uiAnimatorManager.ActivateWithBroadcast((int)uiLayer);

    public void ActivateButtonWithBroadcast(UILayer uiLayer) => m_uiAnimatorManager.ActivateButtonWithBroadcast((int)uiLayer);
    public void DeactivateButtonAll() => m_uiAnimatorManager.DeactivateButtonAll();

    // ---- Start

    public IEnumerator<Step?> Initialize()
    {
        yield return null;
        SceneObject.Copy(new Asset<Template>("resident/Canvas_screen_worldmap").Load());

        var hud = CommonUIManager.instance;
        hud.Setup(SceneTitleType.WorldMap);
        yield return Step.Until(hud.IsFinishSetup);
        hud.OnStartPrefabMenu.Subscribe(_ => LeaveToMenu()).AddTo(this);
        hud.OnEndPrefabMenu.Subscribe(_ => Run(ReturnFromMenu())).AddTo(this);

        if (TutorialProgress.IsFinished())
            yield break;
        var marker = Util.CreateGuideMarkerAsync();
        yield return Step.Until(() => marker.isDone);
        m_tutorial = new(this, marker.marker, m_dungeonGuideMarker, m_stageGuideMarker);
    }

    private void LeaveToMenu()
    {
        m_menuHold ??= Controls.Open(this);
        WorldMapDungeonPointManager.instance.SetActiveCanvas(false);
    }

    private IEnumerator<Step?> ReturnFromMenu()
    {
        WorldMapDungeonPointManager.instance.SetActiveCanvas(true);
        yield return Step.Run(ShowCommonUI());
        m_menuHold?.Dispose();
        m_menuHold = null;
    }

    // ---- Arrival

    /// <summary>Shows the map. If the last battle has led further, it also tells and shows what has come of it.</summary>
    public IEnumerator<Step?> ShowWorldMapUI()
    {
        m_isShowBackupDialog = false;
        var battles = WorldMapManager.instance.SaveData.battleData;
        var newest = flags.GetWork(battles.challengeDungeon.dungeonProgressWork);
        var before = battles.challengeDungeon.beforeDungeonProgress;
        var isQuiet = TutorialProgress.IsFinished() && (before >= newest || before < GameProgressDefine.OPENED_VALUE);
        if (!isQuiet)
            yield return Step.Run(HideCommonUI());
        yield return Step.Run(CommonUIManager.instance.SetupCookingProgress());
        yield return Step.Run(CommonUIManager.instance.SetupChallengeStage());
        if (isQuiet)
            yield return Step.Run(ShowCommonUI());
        yield return Step.Run(FadeIn());
        yield return Step.Run(hub.titleLogoController.OutEffectAndDestroy());
        if (!isQuiet)
        {
            yield return Step.Run(ShowStory());
            yield return Step.Run(ShowDungeonPoint());
            yield return Step.Run(StartTutorial());
            yield return Step.Run(ShowCommonUI());
        }
        yield return Step.Run(CommonUIManager.instance.PlayChallengeStage());
        battles.UpdateChallengeDungeon(WorldMapManager.instance.BattleData, newest);
        // Not before all is told: who leaves in the middle of a story finds everything as it was.
        if (!isQuiet)
            yield return Step.Run(WorldMapManager.instance.SaveData.SaveCoroutine(isForce: false));
    }

    public IEnumerator<Step?> ShowCommonUI() => CommonUIManager.instance.SetupAllCommonUICoroutine(AnimationType.In);
    public IEnumerator<Step?> HideCommonUI() => CommonUIManager.instance.SetupAllCommonUICoroutine(AnimationType.Out);

    private static IEnumerator<Step?> FadeIn() => SceneChanger.instance.FadeIn();

    private IEnumerator<Step?> ShowStory()
    {
        var map = WorldMapManager.instance;
        var cleared = hub.stageLayerData.GetClearDungeonNum(flags);
        if (map.GoodsTreasureDataSet.GetData(cleared, map.Goods) is { } treasure)
        {
            yield return Step.Run(FindTreasure(treasure));
            yield break;
        }
        var last = map.SaveData.battleData.challengeDungeon;
        if (last.dungeonID != DungeonID.grass1)
            yield break;
        foreach (var (stage, story, isDue) in s_firstStories)
            if (stage == last.stageNum && isDue())
            {
                if (story == DataPath.STORY_1_SCENE_0300)
                    flags.SetFlag(Flag.ShowStory1Scene300);
                yield return Step.Seconds(1);
                yield return Step.Run(TellStoryWithMusic([story], withBackBlack: true));
            }
    }

    private IEnumerator<Step?> FindTreasure(GoodsTreasureData treasure)
    {
        var (map, points) = (WorldMapManager.instance, WorldMapDungeonPointManager.instance);
        var here = points.GetCurrentDungeonPoint();
        m_goodsTreasureData = treasure;
        map.Goods.AddGoods(treasure.goodsID, hub);
        m_isShowBackupDialog = true;
        yield return Step.Seconds(1);
        yield return Step.Run(points.PlayTreasureEffect(here, treasure));

        DataPath[] stories = treasure.storyID_B == 0 ? [treasure.storyID_A] : [treasure.storyID_A, treasure.storyID_B];
        yield return Step.Run(TellStoryWithMusic(stories, withBackBlack: false, (window, told) =>
        {
            if (told > 0)
                return;
            points.OutTreasureObject();
            // The memory is seen on black.
            if (stories.Length > 1)
                window.PlayInBackFade();
        }));
    }

    private IEnumerator<Step?> ShowDungeonPoint()
    {
        var points = WorldMapDungeonPointManager.instance;
        points.SetActiveCanvas(true);
        if (points.DungeonPointList.Count > 1)
        {
            points.SaveDungeonWork(); // the tour waits for it
            yield return Step.Run(points.PlayMoveEffect());
        }
        if (m_goodsTreasureData is { storyID_C: not 0 } treasure)
        {
            yield return Step.Seconds(1);
            yield return Step.Run(TextWindow.Tell([treasure.storyID_C], withBackBlack: true));
        }
    }

    /// <param name="told">Called after each story with its place in the list.</param>
    private static IEnumerator<Step?> TellStoryWithMusic(DataPath[] stories, bool withBackBlack, Action<TextWindow, int>? told = null) =>
        TextWindow.Tell(stories, withBackBlack, told, EventID.Play_BGM_Story_Talk, EventID.Play_BGM_Stage_Select);

    // ---- Lessons

    public IEnumerator<Step?> StartTutorial() => m_tutorial?.Start() ?? Nothing();
    public void SetActiveGuideMarker(bool isActive) => m_tutorial?.SetActiveGuideMarker(isActive);

    private static IEnumerator<Step?> Nothing()
    {
        yield break;
    }

    /// <summary>Explains something once and waits until it is read.</summary>
    public IEnumerator<Step?> ShowTutorialHowtoDialog(HowToType howToType)
    {
        if (howToType == HowToType.AddStageLevel && !flags.CheckFlag(Flag.EndingBackup))
        {
            m_isShowBackupDialog = true;
            flags.SetFlag(Flag.EndingBackup);
        }
        yield return Step.Run(hub.howToManager.StartHowTo(howToType, this));
    }

    // ---- Dialogs

    /// <summary>Asks the player to keep a copy of the game, if this visit gave a reason.</summary>
    public IEnumerator<Step?> ShowBackupDialog()
    {
        if (!m_isShowBackupDialog)
            yield break;
        yield return Step.Run(ShowTwoButtonDialog(
            Words.Option_Backup_063.text, Words.Option_Backup_064.text, Words.CommonDialog_005.text,
            static () => SceneChanger.instance.Next(ScenePath.OPTION_SP_DATABACKUP, Fade.Type.Wipe_S),
            null, isCancelTapBackground: true));
    }

    public IEnumerator<Step?> ShowOneButtonDialog(string descText, string buttonText, Action? callback, bool isCancelTapBackground)
    {
        yield return Step.Run(Dialog.Tell(descText, buttonText, mustAnswer: !isCancelTapBackground));
        callback?.Invoke();
    }

    public IEnumerator<Step?> ShowTwoButtonDialog(string descText, string positiveText, string negativeText, Action? positiveCallback, Action? negativeCallback, bool isCancelTapBackground)
    {
        yield return Step.Run(Dialog.Ask(descText, positiveText, negativeText, mustAnswer: !isCancelTapBackground), out var answer);
        (answer.result is true ? positiveCallback : negativeCallback)?.Invoke();
    }
}
