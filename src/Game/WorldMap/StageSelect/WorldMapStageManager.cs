namespace Kelvo.Worldmap;

using static Kelvo.UI.CommonUIManager;
using static Kelvo.UI.GeneralDialogWindow;
using static Kelvo.UI.UIAnimator.AnimationType;
using static Kelvo.Worldmap.MapStaff;

/// <summary>
/// The panel on which a stage is chosen: what the place is like, its stages, and the way out to the battle, once there is a
/// charge for it and room for stones.
/// </summary>
public sealed class WorldMapStageManager : SingletonMonoBehaviourBase<WorldMapStageManager>
{
    private const int DIALOG_SORT_ORDER = 100;

    /// <summary>So long the stages take to come, and answer then.</summary>
    private const float ARRIVAL_SECONDS = 0.3f;

    [Authored] private SquareUIController m_squareUIController;
    [Authored] private UIAnimator m_backGround;
    [Authored] private UIAnimator m_thread;
    [Authored] private UIAnimator m_stageUIAnimator;
    [Authored] private UIAnimator m_exitButton;
    [Authored] private DungeonDescription m_dungeonInfoUI;
    [Authored] private HighScoreWindow m_highScoreUI;

    private StepSequence? m_highScore;
    private WorkObject m_workObject;
    private DungeonID m_dungeonID;

    /// <summary>The selected stage, from 0.</summary>
    private int m_stageNo;

    private UIAnimator[] panel => [m_backGround, m_thread, m_stageUIAnimator];

    // ---- Start

    public async Flow Initialize()
    {
        await Step.nextFrame;
        foreach (var part in panel)
        {
            part.Initialize(ButtonStates.stagePanel);
            part.sceneObject.SetActive(false);
        }
        m_highScoreUI.Initialize();
        m_squareUIController.OnSelected.Subscribe(SetCurrentStage).AddTo(this);
        m_squareUIController.OnConfirmed.Subscribe(_ => Run(StartBattle())).AddTo(this);
        InitializeExit();
    }

    private void InitializeExit()
    {
        ui.UIAnimatorManager.AddExit(m_exitButton, () => Run(HideSquareStage()), (int)WorldMapUIManager.UILayer.Stage);
        ui.UIAnimatorManager.BeginAt((int)WorldMapUIManager.UILayer.Stage, () => m_squareUIController.selected);
        if (TutorialProgress.IsFinished())
            return;
        // The lessons lead from the stages into the battle, not back.
        m_exitButton.SetupButtonInterrupt(new() { seqDataDictionary = { [TutorialSeq.Finish] = new(isForce: false) } });
    }

    // ---- Opening

    /// <summary>Opens the stages of a place. In the lessons it does so only when they ask for it.</summary>
    public async Flow SetupStageUI(StageObject stageObject)
    {
        var isLesson = !TutorialProgress.IsFinished();
        if (isLesson)
        {
            if (TutorialProgress.GetNow() is not (TutorialSeq.Seq_1500_Guide_Worldmap or TutorialSeq.Seq_3900_Guide_Worldmap))
                return;
            TutorialProgress.Progress();
            ui.SetActiveGuideMarker(false);
        }
        using var hold = Controls.Hold(this);
        EventID.Play_SE_SYS_TOUCH_1.Post();

        m_workObject = stageObject.WorkObject;
        m_dungeonID = stageObject.DungeonID;
        if (IsLeftInPeace(stageObject))
        {
            await ui.ShowOneButtonDialog(texts.FinalDungeonClear, texts.CloseText, null, isCancelTapBackground: true);
            return;
        }
        await ShowSquareStage();
        // The hand points at a stage, so it comes after the list.
        if (isLesson)
            Run(ui.StartTutorial());
    }

    /// <summary>Nobody goes to the Cold Hearth again.</summary>
    internal static bool IsLeftInPeace(StageObject place) =>
        place.DungeonID == DungeonID.special1 && place.WorkObject.datas.Any(static data => map.FlagWork.GetWork(data.WorkType) == GameProgressDefine.ALL_CLEAR_VALUE);

    private async Flow ShowSquareStage()
    {
        var (isExtra, table, last) = (m_dungeonID == DungeonID.extra1, map.StageSettingDataSet, map.BattleData);
        List<StageSettingData> stages = isExtra
            ? [.. table.GetStageLevelList(m_dungeonID).Select(level => table.GetStageDataList(m_dungeonID, level)[0])]
            : [.. Enumerable.Range(0, table.GetStageNum(m_dungeonID)).Select(stage => table.GetData(m_dungeonID, stage))];
        var work = map.FlagWork.GetWork(m_workObject.progress);
        m_stageNo = isExtra
            ? StageSelection.GetExtraStageNum(last.challengeDungeon, last.challengeStage, stages.Count)
            : StageSelection.GetStageNum(m_dungeonID, work, stages.Count, last.challengeDungeon, last.challengeStage);

        var color = map.MiscData.stageCommon.dungeonColor[(int)m_dungeonID];
        m_dungeonInfoUI.SetupDungeonDescription(stages[m_stageNo], color);
        var isAllOpen = isExtra || work >= GameProgressDefine.FIRST_CLEAR_VALUE;
        m_squareUIController.SetupSquareUI(stages, isAllOpen ? GameProgressDefine.ALL_CLEAR_VALUE : StageSelection.CountOpenStages(work, stages.Count), m_stageNo, color);
        await Step.nextFrame;

        points.SetActiveCanvas(false);
        m_exitButton.sceneObject.SetActive(false);
        await Step.All(
            MoveHud(AnimationType.Out, UIType.UnderLeft, UIType.UnderRight, UIType.ChallengeStage), MoveHud(AnimationType.SpecialIn, UIType.UnderCenter), PlayIn());
        m_squareUIController.ShowSquareUI();
        ShowExit();
        await Step.Seconds(ARRIVAL_SECONDS);
        m_open = Controls.Cover(this, ui.UIAnimatorManager, (int)WorldMapUIManager.UILayer.Stage).With(hud.uiAnimatorManager, (int)UILayer.Default);
    }

    /// <summary>The list reports what stands in its middle.</summary>
    private void SetCurrentStage(int selectStageIndex)
    {
        m_stageNo = selectStageIndex;
        // A window that is still closing must not take the next result along.
        m_highScore?.Dispose();
        if (m_dungeonID == DungeonID.extra1)
            m_highScore = Run(m_highScoreUI.TryShowHighScore(map.SaveData.battleData.stageHighScoreDictionary.Find(selectStageIndex)));
    }

    // ---- Closing

    private async Flow HideSquareStage()
    {
        using var hold = Controls.Hold(this);
        hud.HideTypeBonus();
        await Step.All(
            m_squareUIController.HideSquareUI(), m_highScoreUI.TryHideHighScore(isStartBattle: false),
            MoveHud(AnimationType.In, UIType.UnderLeft, UIType.UnderRight, UIType.ChallengeStage),
            MoveHud(AnimationType.SpecialOut, UIType.UnderCenter), PlayOut(Out));
        points.SetActiveCanvas(true);
        map.ChangeEnabled(WorldMapManager.EnabledStateType.Default);
        m_open?.Dispose();
    }

    /// <summary>From the list's arrival until the map is free again.</summary>
    private Hold? m_open;

    // ---- Setting out

    private async Flow StartBattle()
    {
        if (!TryCheckStartBattle() || !TryPassLesson())
            return;
        using var hold = Controls.Hold(this);
        field.StartCameraZoom();
        FadeManager.instance.tipsPlace = m_dungeonID;
        scenes.RequestFadeOut(FadeType.Alpha, AlphaFade.OUT_START_WHITE, AlphaFade.OUT_END_WHITE, AlphaFade.DefaultTime,
            EventID.Play_SE_WORLD_ENTER_WIPE, withTips: TutorialProgress.IsFinished());

        // The battle takes the charge; here it is only seen to go.
        await Step.Callback(done => hud.SetupBatteryUI(map.Misc.battery - 1, isPlaySlider: true, done));
        await Step.All(
            m_squareUIController.OnCloseForStageUI(), m_highScoreUI.TryHideHighScore(isStartBattle: true), MoveHud(AnimationType.Out, UIType.BatteryGift, UIType.SceneTitle, UIType.ChallengeStage),
            MoveHud(AnimationType.StartBattle, UIType.UnderCenter), PlayOut(SpecialOut));

        var isExtra = m_dungeonID == DungeonID.extra1;
        var localID = isExtra ? StageSelection.LotteryLocalID(map.StageSettingDataSet, m_dungeonID, m_stageNo, map.BattleData.prevLocalID) : m_stageNo;
        map.StartBattle(map.StageSettingDataSet.GetData(m_dungeonID, localID), map.DungeonDataSet, m_workObject, map.StageSettingDataSet.GetStageNum(m_dungeonID),
            m_stageNo, localID, plusStageLevel: 0, extraKey: isExtra ? m_stageNo : -1);
    }

    /// <summary>A charge in the battery and room for stones. What is missing is offered.</summary>
    private bool TryCheckStartBattle()
    {
        if (map.Misc.isBatteryEmpty)
        {
            hud.OfferBattery();
            return false;
        }
        if (!map.SaveData.potentialStorage.IsFullOrOver())
            return true;
        Run(OfferRoom());
        return false;
    }

    private async Flow OfferRoom()
    {
        using var hold = Controls.Hold(this);
        var recycles = await Dialog.Show(WindowType.StorageOver, dialog =>
        {
            dialog.SetSortingOrder(DIALOG_SORT_ORDER);
            dialog.SetupText(texts.RecycleOrAddStorage);
            dialog.SetupButtonText(texts.Recycle, texts.AddStorage);
            dialog.SetupButtonSound();
        }, mustAnswer: true);
        if (recycles)
        {
            hub.customMonsterGameData.isRecycling = true;
            scenes.Next(ScenePath.CUSTOMMONSTER_CUSTOMMONSTER, FadeType.Wipe_M);
            return;
        }
        hub.friendlyShopGameData.SetDefaultTabID(FriendlyShopManager.TabID.Case);
        scenes.Next(ScenePath.FRIENDLYSHOP_FRIENDLYSHOP, FadeType.Wipe_Shop);
    }

    /// <summary>Two lessons are about one stage each.</summary>
    private bool TryPassLesson()
    {
        int? wanted = TutorialProgress.GetNow() switch
        {
            TutorialSeq.Seq_1600_Guide_Worldmap => 0,
            TutorialSeq.Seq_4000_Guide_Worldmap => 1,
            _ => null,
        };
        if (wanted == null)
            return true;
        if (wanted != m_stageNo)
            return false;
        TutorialProgress.Progress();
        ui.SetActiveGuideMarker(false);
        return true;
    }

    // ---- Movements

    private static Flow MoveHud(AnimationType type, params UIType[] parts) => hud.SetupCommonUICoroutine(parts, type);

    /// <summary>With the stages, since it answers when they do.</summary>
    private void ShowExit()
    {
        m_exitButton.sceneObject.SetActive(true);
        m_exitButton.transform.localScale = new(0.1f);
        Tweens.Scale(m_exitButton.transform, Vector3.One, ARRIVAL_SECONDS, EasingType.easeInOutCubic);
    }

    private async Flow PlayIn()
    {
        foreach (var part in panel)
        {
            part.sceneObject.SetActive(true);
            part.PlayInAnimation();
        }
        await Step.UntilNextFrame(() => Array.TrueForAll(panel, static part => part.IsFinish(In)));
    }

    private async Flow PlayOut(UIAnimation type)
    {
        foreach (var part in panel)
            if (type == SpecialOut)
                part.PlaySpecialOutAnimation();
            else
                part.PlayOutAnimation();
        await Step.UntilNextFrame(() => Array.TrueForAll(panel, part => part.IsFinish(type)));
        foreach (var part in panel)
            part.sceneObject.SetActive(false);
    }
}
