namespace Kelvo.Battle;

using static Kelvo.UI.GeneralDialogWindow;

/// <summary>What becomes of a battle that is over: in the save, for the player, and where the game goes on.</summary>
internal sealed class BattleEnding(BattleManager battle)
{
    private const float GAME_OVER_SECOND = 2;
    private const float FADE_SECOND = 0.7f;
    private const int GAME_STARTED = 2;

    /// <summary>So many stages of the first dungeon tell whether new players find their way.</summary>
    private const int FIRST_STAGES = 4;

    private StageProgress.Outcome m_progress;

    private static BattleInput input => hub.battleData;

    public async Flow MainAfter()
    {
        battle.formationManager.Deactivate();
        battle.enemySpawnObjectManager.DeactivateAllForGameFinish();
        battle.SetControls(false);
        battle.hud.OutButtons();
        var ending = battle.finishState switch
        {
            BattleManager.FinishState.Clear => GameClear(),
            BattleManager.FinishState.Gameover => GameOver(),
            _ => GameBreak(),
        };
        await ending;
        // Progress, growth and finds, so that a battle that is gone on with never counts twice. If this fails, the title offers to go on
        // from where the battle was won.
        await hub.ChangeSave(Reward());
    }

    private async Flow GameClear()
    {
        await new ClearPresentation(battle).ClearEffectCoroutine();
        Log.Info("GameClear Finish !");
    }

    /// <summary>What the victory opens, and what is remembered of it.</summary>
    private void Progress()
    {
        input.StageSuccess(UpdateHighScore());
        m_progress = StageProgress.ProgressStage(save.flagWork, input, hub.stageLayerData);
        foreach (var group in battle.enemySpawnObjectManager.enemySpawnObjects)
            save.glimbleMemory.SetWinFlag((int)group.monsterNo);
        var level = input.stageData.StageLevel;
        if (save.flagWork.GetWork(Work.StageClearRankMax) < level)
            save.flagWork.SetWork(Work.StageClearRankMax, level);
    }

    private async Flow GameOver()
    {
        await battle.SerializeAndSaveBreakData();
        battle.battleCamera.CancelAnimationAll();
        battle.formationManager.ChangeCameraGameOver();
        await Step.Seconds(GAME_OVER_SECOND);
        EventID.Play_ME_GAME_OVER.Post();
        await Step.Seconds(GAME_OVER_SECOND);

        var news = (battle.isTimeUp ? Words.Battle_TimeIsUp : Words.Battle_AllAreAsleep).text;
        await Dialog.Tell(DescribeHelp() is { } help ? $"{news}\n\n{help}" : news, type: WindowType.GameOver);

        battle.PlayOutUIAnimation();
        battle.endMode = await battle.hud.ChooseEndMode();
        input.StageFailed();
        FadeManager.instance.RequestTipsType(TipsType.GameOver);
        Log.Info("GameOver Finish !");
    }

    /// <summary>Whom the place makes stronger, and the dish that draws them, for a player who can cook and has taken others along.</summary>
    private string? DescribeHelp()
    {
        var favoured = input.dungeonData?.targetTypes[^1] ?? Element.None;
        if (!TutorialProgress.IsFinished() || hub.cookRecipeDataSet.FindDish(favoured) is not { } dish ||
            battle.formationManager.members.All(member => member.originalParameter.type1 == favoured || member.originalParameter.type2 == favoured))
            return null;
        messages.RegisterWord(0, DataPath.COOK_RECIPE_GLIM, (Label)dish.no);
        messages.RegisterWord(1, DataPath.COOK_RECIPE_NAME, (Label)dish.no);
        messages.RegisterWord(2, DataPath.COOK_RECIPE_DESC, (Label)dish.no);
        return Words.Battle_WhoWouldHelp.text;
    }

    private async Flow GameBreak()
    {
        await battle.SerializeAndSaveBreakData();
        battle.battleCamera.CancelAnimationAll();
        EventID.Play_ME_GAME_OVER.Post();
        await Step.nextFrame;
        input.StageFailed();
        Log.Info("GameBreak Finish !");
    }

    /// <summary>Only stages of the isles keep their best result.</summary>
    private bool UpdateHighScore()
    {
        if (!input.isExtra)
            return false;
        List<Parameter> team = [.. battle.formationManager.members.Select(static member => member.originalParameter)];
        var score = new DungeonHighScore();
        score.Format();
        for (var i = 0; i < team.Count; i++)
            score.teamMembers[i] = team[i].SerializeSaveCharacterData();
        score.teamPower = Calculator.CalculateGlimblePower(team, hub.achievementSaveAccessor);
        score.stageLevel = input.stageData.StageLevel;
        score.clearSecond = battle.battleTimer.timer;
        if (!save.battleData.ShouldStageHighScore(input.dungeonHighScoreKey, score))
            return false;
        save.battleData.UpdateStageHighScore(input.dungeonHighScoreKey, score);
        return true;
    }

    /// <summary>Progress, experience and drops reach the save; from then on there is no battle to go on with.</summary>
    private async Flow Reward()
    {
        if (battle.finishState == BattleManager.FinishState.Clear)
            Progress();
        var share = GetExpRatio(battle.finishState, battle.waveIndex);
        await ResultSequence.UpdateSequence(new()
        {
            battleManager = battle,
            finishState = battle.finishState,
            exp = (int)(share * ExpCalculator.CalculateStageExp(input.stageData.expRate, hub.miscData.battle.result, hub.goodsEffectParameter.expPercent)),
            isApplyExp = share > 0,
            isApplyDrop = battle.endMode == BattlePause.EndMode.Collect,
        });
        save.visitCharacter.ProgressCookingPotAll(battle.finishState, battle.waveIndex);
        Report();
        save.battleData.battleBreakData.Clear();
        if (battle.finishState != BattleManager.FinishState.Clear && battle.endMode == BattlePause.EndMode.Collect)
        {
            var price = hub.miscData.battle.gameOver.GetCollectUseTicketNum(input.stageData.StageLevel);
            save.misc.UpdateFsGiftTicket(-price);
            KPIManager.SendGiftTicketSpendByItemCollect(price);
        }
    }

    /// <summary>For the log of those who tune the game: how strong teams are, and how far new players get.</summary>
    private void Report()
    {
        KPIManager.SendTeamPower(Calculator.CalculateGlimblePower([.. battle.formationManager.members.Select(static member => member.parameter)], hub.achievementSaveAccessor));
        if (battle.finishState != BattleManager.FinishState.Clear)
            return;
        if (input.isExtra)
            KPIManager.SendExStageClear(input.challengeStage, m_progress.isFirst);
        else if (input.IsEnableOption(BattleInput.Option.Tutotial))
            KPIManager.SendTutorialProcessStage(0);
        else if (m_progress.isFirst && input is { challengeDungeon: DungeonID.grass1, challengeStage: < FIRST_STAGES })
            KPIManager.SendTutorialProcessStage(input.challengeStage + 1);
    }

    /// <summary>Who has not won gets a share that grows with the waves.</summary>
    public static float GetExpRatio(BattleManager.FinishState state, int wave)
    {
        var result = hub.miscData.battle.result;
        var (ratios, most) = state switch
        {
            BattleManager.FinishState.Clear => ([], 1),
            BattleManager.FinishState.Gameover => (result.waveExpRatiosGameOver, result.expRatioMaxGameOver),
            _ => (result.waveExpRatiosBreak, result.expRatioMaxBreak),
        };
        return wave < ratios.Length ? ratios[wave] : most;
    }

    public async Flow Terminate()
    {
        var (scene, color, withTips) = (ScenePath.WORLDMAP_WORLDMAP, Color.white, true);
        if (input.IsEnableOption(BattleInput.Option.Tutotial))
        {
            (scene, withTips) = (ScenePath.BASECAMP_BASECAMP, false);
            save.flagWork.SetWork(Work.GameStart, GAME_STARTED);
        }
        else if (m_progress.isEnding)
            (scene, color, withTips) = (ScenePath.DEMO_DEMOLASTBOSSESCAPE, Color.black, false);
        EventID.Stop_BGM.Post();
        // Before the fade: the place where it happened stays in view.
        if (TutorialProgress.Equal(TutorialSeq.Seq_0400_Story_BaseCamp))
            await TextWindow.Tell([DataPath.STORY_OP_SCENE_0500]);
        FadeManager.instance.tipsPlace = input.challengeDungeon;
        scenes.RequestFadeOut(FadeType.Alpha, color with { a = 0 }, color, FADE_SECOND, withTips: withTips);
        await Step.UntilNextFrame(static () => FadeManager.instance.IsFinished(FadeType.Alpha, withTips: false));

        DropManager.instance?.Destroy();
        battle.formationManager.Terminate();
        battle.formationManager.sceneObject.SetActive(false);
        hub.potentialDataManager.Terminate();
        input.stageData.Delete();
        if (!TutorialProgress.IsFinished())
            TutorialProgress.Progress();
        scenes.Next(scene);
    }
}
