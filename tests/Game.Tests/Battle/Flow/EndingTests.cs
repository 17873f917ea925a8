/*
 * Brings battles to an end by victory, defeat, timeout or leaving, and checks what is decided,
 * shown and stored. A test usually starts a stage through BattleHost, waits for the fight, forces
 * the end with ApplyDeath, Leave or the timer, and then reads the finish state, the windows or the
 * save. Where a restart matters, one host after another gets the same MemoryFiles and
 * MemoryKeyStore, so that the later one loads what the earlier one stored. Each host sits in its
 * own using block there, since save, hub and scenes are reached without naming a host and must
 * belong to the one that is running.
 */
namespace Kelvo.Battle;

using Kelvo.Tests;
using Xunit;
using FinishState = Kelvo.Battle.BattleManager.FinishState;

public class EndingTests
{
    /// <summary>
    /// Counted from 0, as Start takes it. The progress of a dungeon is kept one higher: 5 means
    /// that stage 4 is open.
    /// </summary>
    private const int LAST_STAGE = 4;

    /// <summary>
    /// Asks the hub at each use, so after a restart it gives the loaded number and not the one from
    /// before.
    /// </summary>
    private static int levels => hub.achievementSaveAccessor.Get(AwardID.LevelUp);

    [Fact]
    public void DefeatIsStillADefeatAfterARestart()
    {
        // These outlive both hosts and are all that the second one knows of the first.
        var (files, keys) = (new MemoryFiles(), new MemoryKeyStore());
        using (var host = new BattleHost(new GameHost(files, keys)))
        {
            // With a team of one, a single death is the defeat.
            BattleHost.SetTeam(10, Glimble.MonsterNo.Tassleep);
            save.flagWork.SetFlag(Flag.OpenBattleRetire);
            host.Start(DungeonID.grass1, 0);
            host.WaitForFight();
            host.battle.formationManager.members[0].characterComponent.ApplyDeath();
            host.WaitForEnd();
            // The first game ends with the window still open: the defeat is stored, but the player
            // has not answered it yet.
            host.game.Wait(() => GameHost.Find("Canvas_gameover_1button(Clone)") != null, "the bad news");
        }

        using (var host = new BattleHost(new GameHost(files, keys)))
        {
            // Read before the battle is entered again, to show at the end that going home has cost
            // or brought no ticket.
            var tickets = save.misc.fsGiftTicketNum;
            host.Start(DungeonID.grass1, 0);
            // There is no wait for a fight here, because the stored defeat has to end the battle
            // by itself.
            host.WaitForEnd();
            Assert.Equal(FinishState.Gameover, host.battle.finishState);
            host.game.Tap("Canvas_gameover_1button(Clone)/Window/Buttons/Right");
            host.game.Wait(() => GameHost.Find("Hud/BattlePause/Menu/Ways/Forgo") != null, "the ways home");
            Assert.Equal(Words.Battle_GoHome.text, GameHost.Find("Hud/BattlePause/Menu/Ways/Forgo/Face/Label")!.Get<Text>().text);
            Assert.Equal(1, BattleEnding.GetExpRatio(FinishState.Gameover, 9)); // no defeat teaches more than a victory
            host.game.Tap("Hud/BattlePause/Menu/Ways/Forgo"); // nothing was found, so nothing is asked
            host.SkipResult();
            // Once the result is over, nothing may be left to resume, and the lost stage must not
            // have opened the next one.
            Assert.False(save.battleData.battleBreakData.isExist);
            Assert.Equal(GameProgressDefine.OPENED_VALUE, save.flagWork.GetWork(Work.Dungeon00_00));
            Assert.Equal(tickets, save.misc.fsGiftTicketNum);
        }
    }

    [Theory]
    [InlineData(Glimble.MonsterNo.Grillapir, true)]
    [InlineData(Glimble.MonsterNo.Rootunda, false)] // is what the place favours
    public void WhoeverLosesHearsWhichDishDrawsHelp(Glimble.MonsterNo friend, bool isTold)
    {
        // The friend is the whole team, so its death below loses the battle.
        using var host = new BattleHost(10, friend);
        host.Start(DungeonID.grass1, 0);
        host.WaitForFight();
        host.battle.formationManager.members[0].characterComponent.ApplyDeath();
        host.WaitForEnd();
        host.game.Wait(static () => GameHost.Find("Canvas_gameover_1button(Clone)/Window/Words") != null, "the bad news");
        var news = GameHost.Find("Canvas_gameover_1button(Clone)/Window/Words")!.Get<Text>().text;
        // The two sides are compared as truth values: Grillapir needs all three phrases, while for
        // Rootunda it is enough that one of them is missing.
        Assert.Equal(isTold, news.Contains("Leaf Glimble") && news.Contains("Garden Pot") && news.Contains("3 plants"));
    }

    /// <summary>The first line of the result stands where a boss has its name.</summary>
    [Fact]
    public void WhoHasWonAgainstTheTeamHidesItsLifeBeforeTheResult()
    {
        using var host = new BattleHost(10, Glimble.MonsterNo.Tassleep);
        host.Start(DungeonID.grass1, 0);
        host.WaitForFight();
        // Collected while the enemies stand, so the same gauges can be looked at after the defeat,
        // whatever has become of their owners.
        List<Gauge> gauges = [.. host.battle.enemySpawnObjectManager.GetAliveEnemys(EnemySpawnObjectManager.SearchOption.All).Select(static enemy => enemy.Get<CharacterComponent>().hpGauge!)];
        // TrueForAll is true for an empty list, so without this the last wait could pass with
        // nothing to look at.
        Assert.NotEmpty(gauges);
        // Shown on purpose, so that Out at the end is a change and not the state they began in.
        gauges.ForEach(static gauge => gauge.ChangeAnimation(Gauge.State.In));
        host.battle.formationManager.members[0].characterComponent.ApplyDeath();
        host.WaitForEnd();
        host.game.Wait(static () => GameHost.Find("Canvas_gameover_1button(Clone)") != null, "the bad news");
        host.game.Tap("Canvas_gameover_1button(Clone)/Window/Buttons/Right");
        host.game.Wait(static () => GameHost.Find("Hud/BattlePause/Menu/Ways/Forgo") != null, "the ways home");
        host.game.Tap("Hud/BattlePause/Menu/Ways/Forgo");
        host.game.Wait(() => gauges.TrueForAll(static gauge => gauge.state == Gauge.State.Out), "a clear view of the result");
    }

    [Fact]
    public void VictoryIsStoredWithAllThatTheBossLeaves()
    {
        using var host = new BattleHost();
        host.Start(DungeonID.tutorial1, 0);
        host.WaitForFight();
        host.battle.enemySpawnObjectManager.enemySpawnObjects.First(static group => group.isBoss).enemys[0].gameObject.Get<CharacterComponent>().ApplyDeath();
        // The wait polls this one object, so the victory has to be written into it.
        var stored = save.battleData.battleBreakData;
        host.game.Wait(() => stored.finishState == FinishState.Clear, "the stored victory");
        // Takes the bare numbers at the moment of storing. The second that follows gives late
        // drops time to arrive, and the comparison then shows whether any came after the victory
        // was stored.
        var drops = (stored.dropStoneData.Count, stored.dropItemNum.Sum());

        GameHost.Step(60);
        var store = hub.battleData.dropStore;
        // Keeps the next line from passing with 0 on both sides.
        Assert.NotEqual(0, store.stoneNum + store.itemNum);
        Assert.Equal((store.stoneNum, store.itemNum), drops);

        // Leaving with Retire after the victory must not cost the player the finds, so the mode
        // has to become Collect.
        host.battle.Leave(BattlePause.EndMode.Retire); // the menu was open when the boss fell
        Assert.Equal(BattlePause.EndMode.Collect, host.battle.endMode);
    }

    /// <summary>One blow may fell both. The others run, and must not drag it along.</summary>
    [Fact]
    public void WhoFallsWithItsBossStaysWhereItFalls()
    {
        using var host = new BattleHost();
        host.Start(DungeonID.tutorial1, 0);
        host.WaitForFight();
        var enemies = host.battle.enemySpawnObjectManager;
        var company = enemies.enemySpawnObjects[0].enemys[0].gameObject.Get<CharacterComponent>();
        host.game.Wait(() => company.sceneObject.isActiveInHierarchy, "an enemy");
        GameHost.Step(90);
        // Both deaths come in the same frame, the companion's first, so it is already falling when
        // the loss of the boss sends the others running.
        company.ApplyDeath();
        enemies.enemySpawnObjects.First(static group => group.isBoss).enemys[0].gameObject.Get<CharacterComponent>().ApplyDeath();
        var (place, farthest) = (company.transform.position, 0f);
        // The condition also measures: each time it is asked it keeps the greatest distance so
        // far, so a body that is dragged off and brought back is noticed, too.
        host.game.Wait(() =>
        {
            farthest = MathF.Max(farthest, Vector3.Distance(place, company.transform.position));
            return !company.IsAlive();
        }, "the end of its fall");
        Assert.InRange(farthest, 0, 0.5f);
    }

    [Fact]
    public void WhoHasWonCheersSideBySideInFullView()
    {
        using var host = new BattleHost(100);
        host.Start(DungeonID.grass1, 0);
        host.WaitForFight();
        host.WaitForEnd();
        var team = host.battle.formationManager.members.Select(static member => member.characterComponent).ToArray();
        // Puts the whole team on one spot, so the row can only come from the cheering itself.
        foreach (var member in team)
            member.transform.position = team[0].transform.position;
        host.game.Wait(() => host.battle.isCheering, "the cheering");
        // Sorted from left to right, so that Zip with Skip(1) pairs each member with its right
        // neighbour; three members make two pairs.
        var row = team.Select(static member => member.ground).OrderBy(static ground => ground.middle.X).ToArray();
        // The right edge of one may reach up to 0.5 into the next. With middles at 0 and 1.5 and
        // halves of 0.8 and 1, it is 0.8 < 0.5 + 0.5, which passes; with the second middle at 1 it
        // would be 0.8 < 0.5, which fails.
        Assert.All(row.Zip(row.Skip(1)), static pair => Assert.True(pair.First.middle.X + pair.First.half.X < pair.Second.middle.X - pair.Second.half.X + 0.5f));

        GameHost.Step(60);
        // Viewport heights run from 0 to 1, so this asks for the middle part of the picture and
        // not just for being on it.
        Assert.All(team, static member => Assert.InRange(EngineCamera.GetMain().WorldToViewport(member.transform.position).Y, 0.3f, 0.8f));
    }

    [Fact]
    public void WhoHasFallenFarAwayDoesNotTakeTheViewFromTheOthers()
    {
        using var host = new BattleHost(100);
        host.Start(DungeonID.grass1, 0);
        host.WaitForFight();
        var (fallen, team) = (host.battle.formationManager.members[2], host.battle.formationManager.members.Take(2));
        fallen.characterComponent.ApplyDeath();
        // The revival is put off for as long as the wait below may last, so the member is still
        // down when the others cheer.
        fallen.OnDeadReserve(revivalSecondCount: 300, isPlaySE: false);
        host.game.Wait(() => host.battle.isCheering, "the cheering", 300);
        GameHost.Step(60);
        Assert.All(team, static member => Assert.InRange(EngineCamera.GetMain().WorldToViewport(member.transform.position).X, 0.1f, 0.9f));
    }

    /// <summary>
    /// The count goes from 3 to 4 without a rare stone; from 10 it goes back to 0 and brings one.
    /// </summary>
    [Theory] // most stages have no boss
    [InlineData(3, 4, false)]
    [InlineData(10, 0, true)]
    public void EveryVictoryFillsTheBonusGaugeAndAFullOneBringsARareStone(int before, int after, bool isRare)
    {
        using var host = new BattleHost(100);
        var memory = save.battleData;
        memory.aroundCount = before;
        host.Start(DungeonID.grass1, 0);
        host.WaitForFight();
        host.WaitForEnd();
        host.game.Wait(() => memory.battleBreakData.finishState == FinishState.Clear, "the stored victory");
        var found = hub.battleData.dropStore;
        // A rare drop counts only if there is a stone as well, so the flag alone doesn't pass.
        Assert.Equal((after, isRare), (memory.aroundCount, found.isRareDrop && found.stoneNum > 0));
    }

    /// <summary>A clock that is set back has the game stored at any moment, and the next one may be its last.</summary>
    [Fact]
    public void AResultIsStoredAsAWholeOrNotAtAll()
    {
        var (files, keys) = (new MemoryFiles(), new MemoryKeyStore());
        using (var host = new BattleHost(new GameHost(files, keys)))
        {
            BattleHost.SetTeam(13, Glimble.MonsterNo.Grillapir); // who grows up no more and asks nothing
            // Everything before the last dungeon is cleared and that one is open up to its last
            // stage, so this one victory completes the progress and sets the Ending flag.
            for (var work = Work.Dungeon00_00; work < Work.Dungeon00_10; work++)
                save.flagWork.SetWork(work, GameProgressDefine.ALL_CLEAR_VALUE);
            save.flagWork.SetWork(Work.Dungeon00_10, LAST_STAGE + 1);
            host.Start(DungeonID.special1, LAST_STAGE);
            host.WaitForFight();
            // The array fixes who is to fall before the first death can change the groups that are
            // being walked through.
            foreach (var boss in host.battle.enemySpawnObjectManager.enemySpawnObjects.Where(static group => group.isBoss).SelectMany(static group => group.enemys).ToArray())
                boss.gameObject.Get<CharacterComponent>().ApplyDeath();
            // The growth has been counted in memory, but the result is not finished: the worst
            // moment for a save.
            host.game.Wait(static () => levels > 0, "the growth", 120);
            // Setting the clock back brings on the save, and the frames after it give it time
            // before the host goes.
            Engine.Time.clock = Engine.Time.clock.AddSeconds(-2);
            GameHost.Step(60);
        }

        using (var host = new BattleHost(new GameHost(files, keys)))
        {
            // The save made halfway must hold neither part: the progress is still 5 and no growth
            // is counted.
            Assert.Equal((LAST_STAGE + 1, 0), (save.flagWork.GetWork(Work.Dungeon00_10), levels));
            // The victory itself was stored, so entering the stage again leads to its result
            // without a fight. Skipping lasts until the record is gone and the save has been
            // written, or the third game could load an older state.
            host.Start(DungeonID.special1, LAST_STAGE);
            host.SkipResult(static () => !save.battleData.battleBreakData.isExist && save.IsSaveFinished());
        }

        // A third start reads from the files what the second has stored; now progress, ending and
        // growth must all be there.
        using (var game = new GameHost(files, keys))
        {
            game.WaitForScene(ScenePath.TITLE_TITLE);
            Assert.Equal((GameProgressDefine.ALL_CLEAR_VALUE, true), (save.flagWork.GetWork(Work.Dungeon00_10), save.flagWork.CheckFlag(Flag.Ending)));
            Assert.NotEqual(0, levels);
        }
    }

    [Fact]
    public void AResultThatCannotBeShownChangesNothing()
    {
        using var host = new BattleHost(13, Glimble.MonsterNo.Grillapir);
        host.Start(DungeonID.grass1, 0);
        host.WaitForFight();
        host.WaitForEnd();
        // The result has begun to change the progress in memory, so there is something to take
        // back.
        host.game.Wait(static () => save.flagWork.GetWork(Work.Dungeon00_00) > GameProgressDefine.OPENED_VALUE, "the result");
        // A stone that is null makes the result fail when it is to be shown.
        hub.battleData.dropStore.AddStone(null!, default);
        host.SkipResult();
        // The failure leads to the title, and the progress stands where it stood before the
        // battle.
        Assert.Equal((ScenePath.TITLE_TITLE, GameProgressDefine.OPENED_VALUE), (scenes.currentScene, save.flagWork.GetWork(Work.Dungeon00_00)));
        // The victory stays on record, so only its result has been undone.
        Assert.Equal(FinishState.Clear, save.battleData.battleBreakData.finishState);
    }

    /// <summary>
    /// State and mode are settled apart from each other. In the last row leaving decides the state,
    /// Break, but the boss had fallen before, so the mode is Collect; Retire remains only where no
    /// boss fell and the team stands.
    /// </summary>
    [Theory] // what comes later in the list counts when several things happen in one frame
    [InlineData(false, false, true, FinishState.Break, BattlePause.EndMode.Retire)]
    [InlineData(true, false, false, FinishState.Clear, BattlePause.EndMode.Collect)]
    [InlineData(true, true, false, FinishState.Gameover, BattlePause.EndMode.Collect)]
    [InlineData(true, true, true, FinishState.Break, BattlePause.EndMode.Collect)]
    public void OneEndOutweighsAnother(bool isBossDefeated, bool isTeamDefeated, bool isLeft, FinishState expected, BattlePause.EndMode mode)
    {
        using var host = new BattleHost();
        host.Start(DungeonID.tutorial1, 0);
        host.WaitForFight();
        if (isBossDefeated)
            host.battle.enemySpawnObjectManager.enemySpawnObjects.First(static group => group.isBoss).enemys[0].gameObject.Get<CharacterComponent>().ApplyDeath();
        if (isTeamDefeated)
            foreach (var member in host.battle.formationManager.members)
                member.characterComponent.ApplyDeath();
        if (isLeft)
            host.battle.Leave(BattlePause.EndMode.Retire);
        // No frame passes between the calls above, so the battle meets them together, and one
        // second must be enough to decide.
        host.WaitForEnd(1);
        Assert.Equal((expected, mode), (host.battle.finishState, host.battle.endMode));
    }

    [Theory, InlineData(DungeonID.grass1), InlineData(DungeonID.forest1)] // the second has a time limit
    public void NobodyLosesToEnemiesThatHaveFallen(DungeonID dungeon)
    {
        using var host = new BattleHost(100);
        host.Start(dungeon, 0);
        host.WaitForFight();
        var enemies = host.battle.enemySpawnObjectManager;
        // Wave indices start at 0, so with three waves the last one is 2. It must also have
        // spawned fully, or enemies who come later would keep the battle going.
        host.game.Wait(() => host.battle.waveIndex == enemies.waveNum - 1 && enemies.enemySpawnObjects[^1].isSpawnFinished, "the last enemies", 300);
        foreach (var body in enemies.GetAliveEnemys(EnemySpawnObjectManager.SearchOption.All).Select(static enemy => enemy.Get<CharacterComponent>()))
            body.ApplyDeath();
        // Half a second lies between the last enemy's fall and the loss that is tried next.
        GameHost.Step(30);
        // The timer counts up, so setting it to the limit uses up the time at once. Without a
        // limit the team falls instead.
        if (host.battle.battleTimer.HasTimeLimit)
            host.battle.battleTimer.SetTimer(hub.battleData.stageData.timeLimitSecond);
        else
            foreach (var member in host.battle.formationManager.members)
                member.characterComponent.ApplyDeath();
        host.WaitForEnd(10);
        Assert.Equal(FinishState.Clear, host.battle.finishState);
        host.SkipResult();
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)] // without any stage it fails while its scene is still being opened
    public void BattleThatCannotBeSetUpLeadsBackToTheTitle(bool hasStage)
    {
        using var host = new BattleHost();
        if (hasStage)
        {
            var stage = resources.GetAsset<StageSettingDataSet>("datas_stage", "StageSettingDataSet").m_datas[0];
            // No enemies belong to this pack, so the set-up fails although the stage itself
            // exists.
            stage.m_enemyPackID = 999;
            BattleEntrance.Enter(stage.dungeonID, 0);
        }
        else
            scenes.Next(ScenePath.BATTLE_NORMAL_00, FadeType.Wipe);
        // The battle's scene has to be reached first; only then does the title mean that the
        // battle was given up.
        host.game.Wait(static () => scenes.currentScene == ScenePath.BATTLE_NORMAL_00, "The battle");
        host.game.WaitForScene(ScenePath.TITLE_TITLE);
        // The text tells the two failures apart, so neither case can pass because of the other's
        // error.
        Assert.Contains(host.game.errors, error => error.Contains(hasStage ? "has no enemies" : "can't be set up"));
    }

    [Fact] // It would never end.
    public void BattleWhoseEndNobodyCanSeeLeadsBackToTheTitle()
    {
        using var host = new BattleHost();
        host.Start(DungeonID.grass1, 0);
        host.WaitForFight();
        // Without the manager the battle can't find out whether any enemies are left.
        host.battle.enemySpawnObjectManager = null!;
        host.game.WaitForScene(ScenePath.TITLE_TITLE);
    }

    [Fact]
    public void TimeRunsOut()
    {
        using var host = new BattleHost();
        host.Start(DungeonID.forest1, 0);
        host.WaitForFight();
        // One second is left. After 30 frames, half a second, the battle must still go on; after
        // 60 more, 1.5 seconds in all, it must be lost.
        host.battle.battleTimer.SetTimer(hub.battleData.stageData.timeLimitSecond - 1);
        GameHost.Step(30);
        Assert.False(host.battle.isFinished);
        GameHost.Step(60);
        Assert.Equal(FinishState.Gameover, host.battle.finishState);
    }

    /// <summary>Else the entrance would switch team and enemies on again behind the defeat.</summary>
    [Fact]
    public void TheLimitRestsWhileTheBossEnters()
    {
        using var host = new BattleHost(100);
        save.flagWork.SetFlag(Flag.Battle_AutoSkill);
        host.Start(DungeonID.forest1, ^1, BattleInput.Option.NotDead);
        host.WaitForFight();
        // The product is written to calc and then to max as well: 10 becomes 80 in both. The team
        // thus gets through the waves before the real limit.
        foreach (var member in host.battle.formationManager.members)
            member.parameter.max.attack = member.parameter.calc.attack *= 8;
        // A battle that ends too early also stops the wait, and the check for FinishState.None
        // then fails without waiting for 300 seconds.
        host.game.Wait(() => host.battle.isShowRunning || host.battle.isFinished, "the boss", 300);
        // Only 0.1 seconds, six frames, are left. The state can still be None after the entrance
        // only if the timer rested; the half second that follows then uses them up.
        host.battle.battleTimer.SetTimer(hub.battleData.stageData.timeLimitSecond - 0.1f);
        host.game.Wait(() => !host.battle.isShowRunning, "the end of the entrance");
        Assert.Equal(FinishState.None, host.battle.finishState);
        GameHost.Step(30);
        Assert.Equal(FinishState.Gameover, host.battle.finishState);
        // The team must stay switched off after the defeat, though the entrance has only just
        // ended.
        Assert.False(host.battle.formationManager.isActive);
    }

    /// <summary>The pause menu behind the result would stop time on the map, too.</summary>
    [Theory, InlineData(15, Key.Escape), InlineData(70, Key.Escape), InlineData(200, Key.P)]
    public void NobodyPausesABattleThatIsOver(int frames, Key key)
    {
        using var host = new BattleHost();
        save.flagWork.SetFlag(Flag.OpenBattleRetire);
        host.Start(DungeonID.grass1, 0);
        host.WaitForFight();
        foreach (var member in host.battle.formationManager.members)
            member.characterComponent.ApplyDeath();
        host.WaitForEnd();
        host.game.Tap("Canvas_gameover_1button(Clone)/Window/Buttons/Right");
        host.game.Tap("Hud/BattlePause/Menu/Ways/Forgo");
        // The menu that was just used must be closed, or it would be taken for one that the key
        // has opened.
        host.game.Wait(() => !host.battle.isPauseRunning, "the end of the menu");
        GameHost.Step(frames);
        EngineInput.feed.KeyDown(key);
        GameHost.Step(3);
        EngineInput.feed.KeyUp(key);
        GameHost.Step(3);
        // By now the battle may have been destroyed with its scene, so IsAlive is asked before
        // anything is read from it.
        Assert.False(host.battle.IsAlive() && host.battle.isPauseRunning);
        host.SkipResult();
        GameHost.Step(60);
        // A menu opened behind the result would have left time standing still here.
        Assert.Equal(1, Engine.Time.scale);
    }
}
