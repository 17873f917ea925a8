namespace Kelvo.Intro;

/// <summary>
/// The opening of a new game, in two visits with the title between them: the ship reaches the isle, and the player chooses a
/// first friend, who goes along into the first battle.
/// </summary>
public sealed class IntroManager : KvMonoBehaviour
{
    /// <summary>The page of the story on which Brim wakes.</summary>
    private const Label WAKE_UP_PAGE = (Label)6;
    private const float WAKE_UP_SECONDS = 5;

    [Authored] private EngineCamera m_camera;
    [Authored] private BattleCamera m_battleCamera;
    private ControlData m_controlData;

    /// <summary>How often the player has been in the intro scene.</summary>
    public enum Seq { First, ArriveIsland, SelectGlimble, Finish }

    private static IntroGameData progress => hub.introGameData;

    protected override void OnStart() => Run(Main());

    private async Flow Main()
    {
        using var hold = Controls.Hold(this, Held.None);
        if (progress.IsFirst())
        {
            progress.Progress();
            await InitializeFirst();
            await InitializeCommon();
            await ArriveIsland();
        }
        else if (progress.seq == Seq.ArriveIsland)
            await Step.While(static () => scenes.isSceneChangeRunning); // after an error in it; the title comes next all the same
        else
        {
            await InitializeCommon();
            await InitializeSelectGlimble();
            await hub.ChangeSave(SelectGlimble()); // or a friend would stay when an error has the player choose again
        }
        await Terminate();
        Log.Info("Finish");
    }

    private static async Flow InitializeFirst()
    {
        await hub.titleLogoController.Create();
        await hub.titleLogoController.LoadSprite();
    }

    private async Flow InitializeCommon() => m_controlData = new() { owner = sceneObject, textWindow = await TextWindow.Util.Create() };

    private async Flow InitializeSelectGlimble()
    {
        m_controlData.textWindow.onPageChange.Subscribe(WakeUpDrone).AddTo(m_controlData.textWindow);
        await Step.nextFrame;
        m_camera.sceneObject.SetActive(false);
        m_battleCamera.sceneObject.SetActive(true);
    }

    private void WakeUpDrone(TextWindow.PageChagneParam page)
    {
        if (page is not { dataPath: DataPath.STORY_OP_SCENE_0200, labelID: WAKE_UP_PAGE })
            return;
        EventID.Play_SE_STORY_WAKEUP.Post();
        (m_controlData.userData as SelectGlimbleData)?.droneAnimator.Play(Drone.STATE_HASH_DRONE_WAKEUP);
        messages.GetStoryWork().waitSecond = WAKE_UP_SECONDS;
    }

    private async Flow ArriveIsland()
    {
        var sequence = Create<ArriveIslandSequence>();
        await sequence.Initialize(m_camera, m_controlData);
        await sequence.Execute();
        await sequence.Terminate();
    }

    private async Flow SelectGlimble()
    {
        var sequence = Create<SelectGlimbleSequence>();
        await sequence.Initialize(m_battleCamera, m_controlData);
        await sequence.Execute();
        await sequence.Terminate();
    }

    private static T Create<T>() where T : Component =>
        SceneObject.Copy(resources.GetAsset<Template>("prefabs_intro", typeof(T).Name)).Get<T>();

    private static async Flow Terminate()
    {
        await Step.nextFrame;
        progress.Progress();
        var next = ScenePath.TITLE_TITLE;
        if (progress.IsFinished())
        {
            PrepareFirstBattle();
            next = ScenePath.BATTLE_NORMAL_00;
        }
        scenes.Next(next, isAutoFadeIn: false, isDontSave: true);
    }

    private static void PrepareFirstBattle()
    {
        var stages = new Asset<StageSettingDataSet>("datas_stage/StageSettingDataSet").Load();
        var dungeons = new Asset<DungeonDataSet>("datas_stage/DungeonDataSet").Load();
        hub.battleData.Initialize(new BattleInput.Description
        {
            stageSettingData = stages.GetData(DungeonID.tutorial1, 0),
            dungeonData = dungeons.GetData((int)DungeonID.tutorial1),
            stageNum = 1,
            challengeDungeon = DungeonID.tutorial1,
            challengeStage = 0,
            option = BattleInput.Option.Tutotial | BattleInput.Option.NotDead | BattleInput.Option.NotDropBrekable,
        });
    }
}
