namespace Kelvo.Worldmap;

using static Kelvo.UI.CommonUIManager;
using static Kelvo.Worldmap.MapStaff;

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

    private static FlagWork flags => map.FlagWork;

    public void ChangeEnabledManager(bool isEnabled) => this.isEnabled = isEnabled;

    // ---- Buttons

    /// <summary>This layer answers and moves, all others keep still.</summary>
    public void ActivateWithBroadcast(UILayer uiLayer) => m_uiAnimatorManager.ActivateWithBroadcast((int)uiLayer);

    public void ActivateButtonWithBroadcast(UILayer uiLayer) => m_uiAnimatorManager.ActivateButtonWithBroadcast((int)uiLayer);
    public void DeactivateButtonAll() => m_uiAnimatorManager.DeactivateButtonAll();

    // ---- Start

    public async Flow Initialize()
    {
        await Step.nextFrame;
        SceneObject.Copy(new Asset<Template>("resident/Canvas_screen_worldmap").Load());

        hud.Setup(SceneTitleType.WorldMap);
        await Step.Until(hud.IsFinishSetup);
        hud.OnStartPrefabMenu.Subscribe(_ => LeaveToMenu()).AddTo(this);
        hud.OnEndPrefabMenu.Subscribe(_ => Run(ReturnFromMenu())).AddTo(this);

        if (TutorialProgress.IsFinished())
            return;
        var marker = GuideMarkers.CreateGuideMarkerAsync();
        await Step.Until(() => marker.isDone);
        m_tutorial = new(this, marker.marker, m_dungeonGuideMarker, m_stageGuideMarker);
    }

    private void LeaveToMenu()
    {
        m_menuHold ??= Controls.Cover(this);
        points.SetActiveCanvas(false);
    }

    private async Flow ReturnFromMenu()
    {
        points.SetActiveCanvas(true);
        await ShowCommonUI();
        m_menuHold?.Dispose();
        m_menuHold = null;
    }

    // ---- Arrival

    /// <summary>Shows the map. If the last battle has led further, it also tells and shows what has come of it.</summary>
    public async Flow ShowWorldMapUI()
    {
        m_isShowBackupDialog = false;
        var battles = map.SaveData.battleData;
        var newest = flags.GetWork(battles.challengeDungeon.dungeonProgressWork);
        var before = battles.challengeDungeon.beforeDungeonProgress;
        var isQuiet = TutorialProgress.IsFinished() && (before >= newest || before < GameProgressDefine.OPENED_VALUE);
        if (!isQuiet)
            await HideCommonUI();
        await hud.SetupCookingProgress();
        await hud.SetupChallengeStage();
        if (isQuiet)
        {
            points.SetActiveCanvas(true);
            await ShowCommonUI();
        }
        await FadeIn();
        await hub.titleLogoController.OutEffectAndDestroy();
        if (!isQuiet)
        {
            // Not before all is told, whoever asks for it: who leaves in the middle of a story finds everything as it was.
            using (map.SaveData.Hold())
            {
                await ShowStory();
                await ShowDungeonPoint();
            }
            await StartTutorial();
            await ShowCommonUI();
        }
        await hud.PlayChallengeStage();
        // With the progress as it is now: showing that a place is cleared moves it on, too.
        battles.UpdateChallengeDungeon(map.BattleData, flags.GetWork(map.BattleData.stageProgressWork));
        if (!isQuiet)
            await map.SaveData.SaveCoroutine(isForce: false);
    }

    public Flow ShowCommonUI() => hud.SetupAllCommonUICoroutine(AnimationType.In);
    public Flow HideCommonUI() => hud.SetupAllCommonUICoroutine(AnimationType.Out);

    private static Flow FadeIn() => scenes.FadeIn();

    private async Flow ShowStory()
    {
        var cleared = hub.stageLayerData.GetClearDungeonNum(flags);
        if (map.GoodsTreasureDataSet.GetData(cleared, map.Goods) is { } treasure)
        {
            await FindTreasure(treasure);
            return;
        }
        var last = map.SaveData.battleData.challengeDungeon;
        if (last.dungeonID != DungeonID.grass1)
            return;
        foreach (var (stage, story, isDue) in s_firstStories)
            if (stage == last.stageNum && isDue())
            {
                if (story == DataPath.STORY_1_SCENE_0300)
                    flags.SetFlag(Flag.ShowStory1Scene300);
                await Step.Seconds(1);
                await TellStoryWithMusic([story], withBackBlack: true);
            }
    }

    private async Flow FindTreasure(GoodsTreasureData treasure)
    {
        var (map, points) = (WorldMapManager.instance, WorldMapDungeonPointManager.instance);
        var here = points.GetCurrentDungeonPoint();
        m_goodsTreasureData = treasure;
        map.Goods.AddGoods(treasure.goodsID, hub);
        m_isShowBackupDialog = true;
        await Step.Seconds(1);
        await points.PlayTreasureEffect(here, treasure);

        DataPath[] stories = treasure.storyID_B == 0 ? [treasure.storyID_A] : [treasure.storyID_A, treasure.storyID_B];
        await TellStoryWithMusic(stories, withBackBlack: false, (window, told) =>
        {
            if (told > 0)
                return;
            points.OutTreasureObject();
            // The memory is seen on black.
            if (stories.Length > 1)
                window.PlayInBackFade();
        });
    }

    private async Flow ShowDungeonPoint()
    {
        if (points.DungeonPointList.Count > 1)
        {
            points.SetActiveCanvas(true);
            points.SaveDungeonWork(); // the tour waits for it
            await points.PlayMoveEffect();
        }
        if (m_goodsTreasureData is { storyID_C: not 0 } treasure)
        {
            await Step.Seconds(1);
            await TextWindow.Tell([treasure.storyID_C], withBackBlack: true);
        }
        points.SetActiveCanvas(true);
    }

    /// <param name="told">Called after each story with its place in the list.</param>
    private static Flow TellStoryWithMusic(DataPath[] stories, bool withBackBlack, Action<TextWindow, int>? told = null) =>
        TextWindow.Tell(stories, withBackBlack, told, EventID.Play_BGM_Story_Talk, EventID.Play_BGM_Stage_Select);

    // ---- Lessons

    public Flow StartTutorial() => m_tutorial?.Start() ?? Nothing();
    public void SetActiveGuideMarker(bool isActive) => m_tutorial?.SetActiveGuideMarker(isActive);

    private static async Flow Nothing() { }

    /// <summary>Explains something once and waits until it is read.</summary>
    public async Flow ShowTutorialHowtoDialog(HowToType howToType)
    {
        if (howToType == HowToType.AddStageLevel && !flags.CheckFlag(Flag.EndingBackup))
        {
            m_isShowBackupDialog = true;
            flags.SetFlag(Flag.EndingBackup);
        }
        await hub.howToManager.StartHowTo(howToType, this);
    }

    // ---- Dialogs

    /// <summary>Asks the player to keep a copy of the game, if this visit gave a reason.</summary>
    /// <returns>Whether the player leaves the map for it.</returns>
    public async Flow<bool> ShowBackupDialog()
    {
        var leaves = false;
        if (m_isShowBackupDialog)
            await ShowTwoButtonDialog(Words.Option_BackUpNowAsk.text, Words.Option_Backup.text, Words.CommonDialog_No.text, () => leaves = true, null, isCancelTapBackground: true);
        if (leaves)
            scenes.Next(ScenePath.OPTION_SP_DATABACKUP, FadeType.Wipe_S);
        return leaves;
    }

    public async Flow ShowOneButtonDialog(string descText, string buttonText, Action? callback, bool isCancelTapBackground)
    {
        await Dialog.Tell(descText, buttonText, mustAnswer: !isCancelTapBackground);
        callback?.Invoke();
    }

    public async Flow ShowTwoButtonDialog(string descText, string positiveText, string negativeText, Action? positiveCallback, Action? negativeCallback, bool isCancelTapBackground)
    {
        var isYes = await Dialog.Ask(descText, positiveText, negativeText, mustAnswer: !isCancelTapBackground);
        (isYes ? positiveCallback : negativeCallback)?.Invoke();
    }
}
