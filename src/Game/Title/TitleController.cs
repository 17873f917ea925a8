/*
 * Runs the title as one sequence in Main: it repeats a half-done lesson, sets the scene up, then
 * waits for the player's choice and changes the scene. Loading starts during the set-up and runs
 * beside it; ControlMain waits for its end only after the player has chosen. A battle that was
 * left is settled first, and m_battleReturnResult carries the outcome of the dialogs back to the
 * waiting loop. GoToNext and GoToMigration end the sequence by asking for the next scene.
 */
namespace Kelvo.Title;

/// <summary>The title: brings in the logo, loads what the whole game needs, and leads to where the player left off.</summary>
public sealed class TitleController : Component
{
    /// <summary>
    /// Yes and No are the bare answers of a dialog. Return and DontReturn are decisions, and only
    /// these two let the loop in ControlMain end after a dialog. Wait stands while a dialog is
    /// open, and also sends the player back to the title.
    /// </summary>
    private enum BattleReturnResult { Wait, Yes, No, Return, DontReturn }

    private TitleUIPresenter m_presenter;
    private BattleReturnResult m_battleReturnResult;

    /// <summary>Brings in what all scenes of play need.</summary>
    private StepSequence m_loading;

    protected override void OnStart() => Run(Main());

    private async Flow Main()
    {
        using var hold = Controls.Hold(this, Held.None);
        if (TutorialProgress.isHalfDone)
            await RepeatLesson();
        await Initialize();
        await ControlMain();
    }

    /// <summary>The lessons go on from where they were stored, also if an error has led here and not a restart.</summary>
    private static async Flow RepeatLesson()
    {
        await save.LoadCoroutine();
        TimeManager.instance.SetupSaveTime(save.time);
        hub.CalculateGoodsEffect();
        if (TutorialProgress.GetNow() < TutorialSeq.Seq_0500_Story_BaseCamp) // nothing is stored before the first battle is won
            hub.introGameData.SkipArrival();
    }

    private async Flow Initialize()
    {
        var logo = hub.titleLogoController;
        // Null means that a logo is already there, and then its sprite and entrance are skipped
        // below. Otherwise it is created while the canvases load.
        var creation = logo.IsExist() ? null : StepRunner.Start(logo.Create());
        m_loading = StepRunner.Start(resources.LoadStaticResourceCoroutine());

        var (background, title) = (new Asset<Template>("prefabs_title/Canvas_title_background"), new Asset<Template>("prefabs_title/Canvas_title"));
        await Step.All(background.Prepare(), title.Prepare());
        SceneObject.Copy(background.Load());
        m_presenter = SceneObject.Copy(title.Load()).Get<TitleUIPresenter>();
        await m_presenter.Initialize();
        m_presenter.SetInputActive(false);
        m_presenter.SetTextActive(false);
        await scenes.FadeIn();

        if (creation != null)
        {
            // LoadSprite and InEffect do nothing while there is no logo, so its creation has to be
            // over first.
            await Step.For(creation);
            await logo.LoadSprite();
            await logo.InEffect(TitleLogo.Type.Normal);
        }
        if (hub.introGameData.IsFinished())
            SoundManager.instance.PlayBGM(EventID.Play_BGM_Title);
        if (scenes.wasSceneMissing)
            await TellThatSceneIsMissing();
        m_presenter.SetInputActive(true);
        m_presenter.SetTextActive(true);
    }

    private static async Flow TellThatSceneIsMissing()
    {
        scenes.wasSceneMissing = false;
        await Dialog.Tell(Words.Option_PlaceDidNotOpen);
    }

    private async Flow ControlMain()
    {
        // Checked before the loop, so that the player isn't asked about resuming a battle whose
        // stage can't be found.
        if (save.battleData is { battleBreakData.isExist: true, challengeDungeon: var last } && new Asset<StageSettingDataSet>("datas_stage/StageSettingDataSet").Load().Find(last.dungeonID, last.localID) == null)
        {
            Log.Error($"The battle that was left took place on stage {last.localID} of '{last.dungeonID}', which this game doesn't have. It is over.");
            await DropBattle();
        }
        // A tap leads on at once if no battle was left, and the migration button does so in either
        // case. If the player neither resumes nor drops the battle, the loop waits for a new tap.
        while (true)
        {
            await Step.Until(() => m_presenter.inputState != TitleUIPresenter.InputState.Idle);
            if (m_presenter.inputState != TitleUIPresenter.InputState.Next || !save.battleData.battleBreakData.isExist)
                break;
            await CheckBattleBreak();
            if (m_battleReturnResult is BattleReturnResult.Return or BattleReturnResult.DontReturn)
                break;
            // Without this the state would still be Next: the wait above would end at once and the
            // question would come straight back.
            m_presenter.ResetInputState();
        }
        m_presenter.SetTextActive(false);
        await Step.For(m_loading);
        if (m_presenter.inputState == TitleUIPresenter.InputState.Migration)
            await GoToMigration();
        else
            await GoToNext();
    }

    // ---- A battle that was left

    private async Flow CheckBattleBreak()
    {
        // A victory only waits for its result. If that could not be shown, the player may give it up.
        var isWon = save.battleData.battleBreakData.finishState == BattleManager.FinishState.Clear && scenes.beforeScene != ScenePath.BATTLE_NORMAL_00;
        // A won battle goes on without a question, unless the player has just come from the battle
        // scene.
        if (!isWon)
            await DialogCoroutine(Words.MiscSystem_ResumeAsk);
        if (isWon || m_battleReturnResult == BattleReturnResult.Yes)
        {
            m_battleReturnResult = BattleReturnResult.Return;
            await hub.titleLogoController.OutEffectAndDestroy();
            return;
        }
        await Step.Seconds(0.5f);
        await DialogCoroutine(Words.MiscSystem_DropExpeditionAsk, leadsToNo: true);
        // Here Yes means to drop the battle. No to both questions ends in Wait, so the battle is
        // kept and the title asks again after the next tap.
        if (m_battleReturnResult != BattleReturnResult.Yes)
        {
            m_battleReturnResult = BattleReturnResult.Wait;
            return;
        }
        m_battleReturnResult = BattleReturnResult.DontReturn;
        await DropBattle();
    }

    /// <summary>The pots have gone on cooking meanwhile.</summary>
    private static Flow DropBattle()
    {
        // The pots need waveIndex, which comes out of the record, so the record is cleared only
        // after both steps. The save then stores the pots and the cleared record together.
        save.battleData.battleBreakData.DeserializeForTitle(out var waveIndex);
        save.visitCharacter.ProgressCookingPotAll(BattleManager.FinishState.Break, waveIndex);
        save.battleData.battleBreakData.Clear();
        return save.SaveCoroutine(isForce: false);
    }

    private async Flow DialogCoroutine(Words question, bool leadsToNo = false)
    {
        m_battleReturnResult = BattleReturnResult.Wait;
        m_battleReturnResult = await Dialog.Ask(question, mustAnswer: true, leadsToNo) ? BattleReturnResult.Yes : BattleReturnResult.No;
    }

    // ---- Where to

    private async Flow GoToNext()
    {
        await Step.nextFrame;
        var flags = save.flagWork;
        string target;
        // The first match wins: the ending, then an unfinished intro, then a battle that was left,
        // then the map or the camp.
        if (flags.CheckFlag(Flag.Ending))
            target = ScenePath.DEMO_DEMOLASTBOSSESCAPE;
        else if (!hub.introGameData.IsFinished())
            target = ScenePath.INTRO_INTRO;
        else
        {
            EventID.Play_SE_GAME_START.Post();
            if (save.battleData.battleBreakData.isExist)
            {
                ResumeBattle();
                return;
            }
            target = flags.GetWork(Work.TitleAfterScene) == (int)TitleAfterScene.Worldmap ? ScenePath.WORLDMAP_WORLDMAP : ScenePath.BASECAMP_BASECAMP;
            // With new DLC the shop replaces either target. A player due on the world map is sent
            // there too, and it is still the camp that is pushed as the exit scene.
            if (flags.CheckFlag(Flag.OpenFriendryShop) && TutorialProgress.IsFinished() && hub.dlcManager.GetNewDLCResults().Count > 0)
            {
                target = ScenePath.FRIENDLYSHOP_FRIENDLYSHOP;
                SoundManager.instance.PlayBGM(EventID.Play_BGM_BASE);
                hub.exitSceneGameData.Push(ScenePath.BASECAMP_BASECAMP);
            }
        }
        if (target != ScenePath.FRIENDLYSHOP_FRIENDLYSHOP) // a page full of words
            hub.titleLogoController.StayAboveFade();
        scenes.Next(target, FadeType.Wipe_Title, AlphaFade.OUT_START_WHITE, AlphaFade.OUT_END_WHITE, 1);
    }

    private static void ResumeBattle()
    {
        var stages = new Asset<StageSettingDataSet>("datas_stage/StageSettingDataSet").Load();
        var dungeons = new Asset<DungeonDataSet>("datas_stage/DungeonDataSet").Load();
        var last = save.battleData.challengeDungeon;
        // The names shift here: stageNum takes the saved stageMax, while the saved stageNum goes
        // to challengeStage.
        hub.battleData.Initialize(new BattleInput.Description
        {
            stageSettingData = stages.GetData(last.dungeonID, last.localID),
            dungeonData = dungeons.GetData((int)last.dungeonID),
            stageProgressWork = last.dungeonProgressWork,
            stageNum = last.stageMax,
            challengeDungeon = last.dungeonID,
            challengeStage = last.stageNum,
            prevLocalID = last.localID,
            dungeonHighScoreKey = last.dungeonHighScoreKey,
        });
        scenes.Next(Battle.Scene.GetScenePath(Battle.Scene.SceneType.Normal), FadeType.Alpha, AlphaFade.OUT_START_WHITE, AlphaFade.OUT_END_WHITE,
            AlphaFade.DefaultTime, soundEventID: EventID.Play_SE_WORLD_ENTER_WIPE);
    }

    private static async Flow GoToMigration()
    {
        await Step.nextFrame;
        // Waits until the logo has left and been destroyed, so that it doesn't outlive this title
        // as it may after GoToNext.
        await hub.titleLogoController.OutEffectAndDestroy();
        var fade = hub.miscData.fade;
        scenes.Next(ScenePath.PREVIOUSGAME_MIGRATIONBACKUP, FadeType.Alpha, fade.defaultColorStart, fade.defaultColorEnd, fade.defaultSecond);
    }
}
