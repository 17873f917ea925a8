namespace Kelvo.Tests.Play;

using Kelvo.Tests.Story;

/// <summary>A game in the hands of a <see cref="Toddler"/>. It may neither end in a state without a way out nor log an error. The same seed plays the same game.</summary>
internal sealed class RandomGame : IDisposable
{
    private static readonly string[] s_screens =
    [
        ScenePath.CUSTOMTEAM_CUSTOMTEAM, ScenePath.CUSTOMMONSTER_CUSTOMMONSTER, ScenePath.SPECIALTRAINING_SPECIALTRAINING, ScenePath.CUSTOMCHARM_CUSTOMCHARM, ScenePath.CUSTOMSTONE_CUSTOMSTONE,
        ScenePath.FRIENDLYSHOP_FRIENDLYSHOP, ScenePath.ACHIEVEMENT_ACHIEVEMENT, ScenePath.OPTION_OPTION, ScenePath.OPTION_TANDORGUIDE, ScenePath.OPTION_SP_DATABACKUP, ScenePath.PREVIOUSGAME_MIGRATIONBACKUP,
        ScenePath.DEMO_DEMOLASTBOSSESCAPE, ScenePath.DEMO_DEMOENDING, ScenePath.DEMO_DEMOEXTRAAPPEAR, ScenePath.STAFFROLL_STAFFROLL,
    ];

    private static readonly Key[] s_keys = [Key.Enter, Key.Enter, Key.Enter, Key.Left, Key.Right, Key.Up, Key.Down];

    /// <summary>Once in so many turns somebody closes the window.</summary>
    private const int CLOSED = 400;

    /// <summary>How many things have been done in each scene, over all games.</summary>
    public static SortedDictionary<string, int> seen { get; } = [];

    private readonly Misfortune m_misfortune;
    private readonly MemoryKeyStore m_keys = new();
    private readonly Random m_random;
    private readonly Toddler m_toddler;
    private GameHost m_game;

    private RandomGame(int seed, bool isNewGame)
    {
        (m_random, m_toddler, m_misfortune) = (new(seed), new(new(seed + 1)), new(new(seed + 2)));
        m_game = new(m_misfortune.disk, m_keys, isFirstStart: isNewGame);
        m_misfortune.Begin();
        Rng.Seed(seed);
    }

    public void Dispose() => m_game.Dispose();

    // ---- Lessons

    /// <summary>A new game up to the end of all lessons, with a toddler beside the pupil.</summary>
    public static void PlayLessons(int seed)
    {
        const int PATIENCE = 150, LONG_FIGHT = 600, LONGEST = 900;
        using var play = new RandomGame(seed, isNewGame: true);
        play.m_game.WaitForScene(ScenePath.LANGUAGESELECT_LANGUAGESELECT);
        var (step, since) = (TutorialProgress.GetNow(), 0);
        for (var turn = 0; !TutorialProgress.IsFinished(); turn++)
        {
            if (TutorialProgress.GetNow() != step)
                (step, since) = (TutorialProgress.GetNow(), turn);
            play.Check($"lesson {step}");
            if (play.m_random.Next(CLOSED) == 0)
            {
                play.Restart();
                since = turn;
            }
            // After a while the pupil is left alone, so that a lesson that doesn't go on is a dead end.
            if (turn - since < PATIENCE)
                play.m_misfortune.Strike(play.m_toddler.Note);
            else
                play.m_misfortune.End();
            if (turn - since < PATIENCE && play.m_random.Next(10) < 3)
                play.m_toddler.Play();
            else if (turn - since >= PATIENCE && turn % 10 == 0 && Leave())
                GameHost.Step(60);
            else if (turn - since > LONG_FIGHT && BattleManager.instance is { isMainRunning: true } battle)
                EndBattle(battle);
            else
                Pupil.DoWhatIsAsked();
            if (turn - since > LONGEST)
                play.Stop($"Lesson {step} doesn't go on.");
        }
    }

    /// <summary>Closes what the pupil has no business with.</summary>
    private static bool Leave()
    {
        if (SaveTrouble.isAsked && GeneralDialog.answering is GeneralDialog { leadsToNo: false } question)
        {
            GameHost.Tap(((RectTransform)question.parts.leftButtonAnim!.transform).screenRect.center); // there is room again
            return true;
        }
        if (!SaveTrouble.isAsked && GameQuitManager.instance is not { isChecking: true } && GameHost.Find("Hud/BattlePause/Menu/Ways/Exit") == null && scenes.currentScene != ScenePath.PREVIOUSGAME_MIGRATIONBACKUP)
            return false;
        Press(Key.Escape);
        return true;
    }

    // ---- Everything else

    /// <summary>A game that has got far, from any of its screens or a battle, in any language.</summary>
    public static void PlayAnywhere(int seed, int things = 300)
    {
        using var play = new RandomGame(seed, isNewGame: false);
        play.m_game.WaitForScene(ScenePath.TITLE_TITLE);
        play.Speak((Language)(1 + seed % (int)Language.ChineseTraditional));
        play.Begin();
        for (var done = 1; done <= things; done++)
        {
            play.m_toddler.Play();
            play.m_misfortune.Strike(play.m_toddler.Note);
            play.Check("the game");
            if (play.m_random.Next(CLOSED) == 0)
                play.Restart();
            if (done % 100 == 0)
                play.GoHome();
        }
    }

    private void Speak(Language language)
    {
        hub.language = language;
        var change = StepRunner.Start(messages.SetLanguageCoroutine(language));
        m_game.Wait(() => change.isDone, $"The language {language}");
    }

    private void Begin()
    {
        m_game.WaitForTitle();
        hub.titleLogoController.Destroy();
        FillSave(save);
        switch (m_random.Next(5))
        {
            case < 2:
                var stages = resources.GetAsset<StageSettingDataSet>("datas_stage", "StageSettingDataSet").m_datas;
                var stage = stages[m_random.Next(stages.Length)];
                BattleEntrance.Enter(stage.dungeonID, stages.Where(other => other.dungeonID == stage.dungeonID).DistinctBy(static other => other.stageLevel).TakeWhile(other => other.stageLevel != stage.stageLevel).Count());
                break;
            case 2:
                hub.customMonsterGameData.SetSelectMonsterID(save.characterStorage, save.battleData.selectFormationData.memberDatas[0].storageIndex);
                hub.exitSceneGameData.Push(ScenePath.WORLDMAP_WORLDMAP);
                Open(s_screens[m_random.Next(s_screens.Length)]);
                break;
            case 3:
                Open(ScenePath.WORLDMAP_WORLDMAP);
                break;
            default:
                Open(ScenePath.BASECAMP_BASECAMP);
                break;
        }

        static void Open(string scene) => scenes.Next(scene, FadeType.Alpha, AlphaFade.OUT_START_WHITE, AlphaFade.OUT_END_WHITE, 0.1f);
    }

    private void FillSave(SaveData save)
    {
        for (var guide = Flag.Tutorial_0; guide <= Flag.Tutorial_70; guide++)
            if (m_random.Next(8) > 0)
                save.flagWork.SetFlag(guide);
        save.flagWork.SetFlagRange(Flag.OpenCooking, Flag.OpenGoodsEffect);
        for (var dungeon = Work.Dungeon00_00; dungeon < Work.Dungeon00_00 + 4; dungeon++)
            save.flagWork.SetWork(dungeon, (short)m_random.Next(5));
        save.misc.UpdateFsGiftTicket(m_random.Next(1000));
        for (var item = Ingredient.RedCommon; item <= Ingredient.Legend; item++)
            save.itemStorage.UpdateNum(item, (short)m_random.Next(60));
        for (var i = 0; i < 12; i++)
            save.characterStorage.Add(CreateFriend());
        for (var i = 0; i < 3; i++)
            save.battleData.selectFormationData.memberDatas[i].storageIndex = save.characterStorage.Add(CreateFriend());
        FindStones(save, 25);
    }

    private SaveCharacterData CreateFriend() => ParameterCreator.CreateSaveCharacterData(
        new() { monsterNo = (MonsterNo)m_random.Next(1, 100), level = (ushort)m_random.Next(1, 100), rareRandom = InitialSpec.RareColorFalse }, hub.glimbleDataManager)!;

    private static void FindStones(SaveData save, int count)
    {
        const int LEVEL = 30;
        var stones = hub.potentialDataManager;
        stones.Initialize(LEVEL, isTutorial: false);
        for (var found = 0; found < count; found++)
        {
            stones.stoneCreator.Create(out var stone, out _, out _, out _, out _, LEVEL, found % 4 == 3 ? PotentialType.SkillLink : PotentialType.Passive, isRareDrop: false);
            if (stone != null)
                save.potentialStorage.AddData(stone);
        }
    }

    /// <summary>Somebody sensible takes over and closes, reads and leaves until camp or map answer. Now and then there is no mouse.</summary>
    private void GoHome()
    {
        const int LONGEST = 1500;
        var hasMouse = m_random.Next(3) > 0;
        m_toddler.LetGo();
        m_misfortune.End();
        for (var turn = 0; !IsHome(); turn++)
        {
            Check("the way home");
            if (turn > LONGEST)
                Stop($"There is no way home{(hasMouse ? "" : " for the keys")}.");
            GameHost.Step(30);
            if (GeneralDialog.windowInCount == 0 && BattleManager.instance is { isFinished: false, isPauseRunning: false } battle)
                EndBattle(battle);
            else if (m_random.Next(4) == 0)
                Press(Key.Escape);
            else if (!hasMouse)
                Press(GameQuitManager.instance is { isChecking: true } && !SaveTrouble.isAsked ? Key.Escape : s_keys[m_random.Next(s_keys.Length)]);
            else if (m_random.Next(3) > 0 && Array.FindAll([.. EventSystem.current?.FindPressable() ?? []], Answers) is { Length: > 0 } buttons)
                GameHost.Tap(buttons[m_random.Next(buttons.Length)].screenRect.center);
            else
                GameHost.Tap(m_random.Next(2) == 0 ? Screen.size / 2 : new(5, 500));
        }
        GameHost.Step(90);
        if (IsHome() && Bookkeeping.FindOldNumbers(save).FirstOrDefault() is { } fault)
            Stop(fault);
    }

    private static bool Answers(RectTransform element) => !Toddler.EndsProgram(element) && element.sceneObject.Find<UIAnimator>() is { IsActive: true, IsActiveButton: true, IsActiveButtonBC: true }
        && UIUtility.IsGUIHit(element.screenRect.center, element.sceneObject);

    /// <summary>Whether a team gets at its enemies is not asked here.</summary>
    private static void EndBattle(BattleManager battle)
    {
        if (battle.isMainRunning && !battle.isShowRunning)
            foreach (var enemy in battle.enemySpawnObjectManager.GetAliveEnemys(EnemySpawnObjectManager.SearchOption.All))
                if (enemy.isActiveInHierarchy)
                    enemy.Get<CharacterComponent>().ApplyDeath();
        GameHost.Step(60);
    }

    private static bool IsHome() => SceneChanger.instance is { isSceneChangeRunning: false } scenes && GeneralDialog.windowInCount == 0 && GameQuitManager.instance is { isActive: true, isChecking: false }
        && (scenes.currentScene == ScenePath.BASECAMP_BASECAMP && BaseCampFieldManager.instance is { fieldStateType: BaseCampFieldManager.FieldStateType.Free }
            || scenes.currentScene == ScenePath.WORLDMAP_WORLDMAP && WorldMapFieldManager.instance is { isEnabled: true, fieldStateType: WorldMapFieldManager.FieldStateType.Free })
        && Engine.Time.scale > 0 && GameHost.Find("Canvas_Common_UI(Clone)/Right/Travel") is { transform: RectTransform travel } && Answers(travel);

    private static void Press(Key key)
    {
        EngineInput.feed.KeyDown(key);
        GameHost.Step(3);
        EngineInput.feed.KeyUp(key);
        GameHost.Step(3);
    }

    /// <summary>An error ends the run. Where the program was ended it starts again.</summary>
    private void Check(string what)
    {
        var scene = scenes?.currentScene?.Split('/')[^1] ?? "";
        seen[scene] = seen.GetValueOrDefault(scene) + 1;
        m_game.errors.RemoveAll(Misfortune.Explains);
        if (m_game.errors.Count > 0)
            Stop($"An error in {what}:\n{string.Join('\n', m_game.errors)}");
        if (scenes is { isSceneChangeRunning: false } && save is { flagWork: not null } && Bookkeeping.FindFaults(save).Concat(Bookkeeping.FindBadTexts()).FirstOrDefault() is { } fault)
            Stop($"{what}: {fault}");
        if (GameLoop.isQuitting)
            Restart();
    }

    /// <summary>The program ends at once, and what was not stored is lost.</summary>
    private void Restart()
    {
        m_misfortune.End();
        m_game.Dispose();
        m_game = new(m_misfortune.disk, m_keys, isNewGame: true);
        m_misfortune.Begin();
        m_game.Wait(static () => scenes is { isSceneChangeRunning: false, currentScene: not (null or ScenePath.LOGO_LOGO) }, "The game again");
    }

    private void Stop(string why) => throw new InvalidOperationException($"{why}\n{m_toddler.diary}\n{Controls.Describe()}\n{m_game.Describe()}\n{DescribeBattle()}{DescribeButtons()}");

    private static string DescribeBattle() => BattleManager.instance is not { isMainRunning: true } battle ? "" : $"Wave {battle.waveIndex}, team {(battle.formationManager.isActive ? "on" : "off")}, show {battle.isShowRunning}\n" + string.Join('\n',
        battle.formationManager.members.Select(static member => member.characterComponent).Concat(battle.enemySpawnObjectManager.GetAliveEnemys(EnemySpawnObjectManager.SearchOption.All).Select(static enemy => enemy.Get<CharacterComponent>()))
            .Select(static body => $"{body.name} at {body.transform.position}, {body.parameter.calc.hp} HP, way {body.navMeshAgent.pathStatus}{(body.isActive ? "" : ", off")}{(body.navMeshAgent.isStopped ? ", stopped" : "")}, {body.status.actionState} at {body.status.targetGameObjectID}, id {body.sceneObject.id}")) + "\n";

    private static string DescribeButtons() => string.Join('\n', (EventSystem.current?.FindPressable() ?? []).Select(static element => element.sceneObject.path +
        (element.sceneObject.Find<UIAnimator>() is { } button ? $": {(button.IsActive ? "" : "still ")}{(button.IsActiveButton ? "" : "off ")}{(button.IsActiveButtonBC ? "" : "covered")}" : "")));
}
