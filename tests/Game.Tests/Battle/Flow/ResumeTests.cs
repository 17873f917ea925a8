/*
 * Breaks a battle off by disposing its host and checks that a second one takes it up from the same
 * files and keys. What must come back is noted before the first host goes and compared after the
 * second has started the same stage. Two more tests change the stored record, so that it names a
 * stage or a wave that doesn't exist, and see that the player still gets on.
 */
namespace Kelvo.Battle;

using Kelvo.Tests;
using Xunit;

public class ResumeTests
{
    /// <summary>
    /// Shared by the hosts within one test; xUnit makes a new instance of the class for each test,
    /// so nothing passes from one to another.
    /// </summary>
    private readonly MemoryFiles m_files = new();
    private readonly MemoryKeyStore m_keys = new();

    [Fact]
    public void BattleThatWasBrokenOffGoesOnOnTheSameField()
    {
        string field;
        int[] lives;
        Dictionary<Element, int> defeated;
        int battery;
        using (var host = new BattleHost(new GameHost(m_files, m_keys)))
        {
            // The mimic draws its shape, too.
            BattleHost.SetTeam(45, MonsterNo.Tassleep, MonsterNo.Impostamp, MonsterNo.Rootunda);
            for (var species = 1; species < 100; species++)
                save.glimbleMemory.SetWinFlag(species);
            // Read before Start, which takes one. The second host must find the same number less
            // one, so going on costs nothing more.
            battery = save.misc.battery;
            host.Start(DungeonID.forest1, 3);
            host.WaitForFight();
            field = Describe(host.battle);
            host.battle.formationManager.revivalCount = 2;
            host.battle.formationManager.members[0].characterComponent.RunSkill((int)SkillIndex.Uniq_0);
            host.game.Wait(() => host.battle.waveIndex == 1, "the second wave", 200);
            // The count is now lower than a finished wave would have it, so a resumed battle that
            // took the whole wave for defeated would give other numbers.
            host.battle.enemySpawnObjectManager.enemySpawnObjects[0].deadCount--; // one has got away
            defeated = host.battle.enemySpawnObjectManager.CalculateDeadEnemyGlimTypeCount();
            // Gives the battle time to store the new wave before the host goes.
            GameHost.Step(60);
            // Taken from the stored record and not from the living team, whose life may have
            // changed since, because the record is all that the second host gets.
            lives = [.. save.battleData.battleBreakData.members.Select(static member => member.hp)];
            Assert.Equal(battery - 1, save.misc.battery);
        }

        using (var host = new BattleHost(new GameHost(m_files, m_keys)))
        {
            host.Start(DungeonID.forest1, 3);
            host.WaitForFight();
            Assert.Equal(field, Describe(host.battle));
            Assert.Equal(1, host.battle.waveIndex);
            Assert.Equal(lives, host.battle.formationManager.members.Select(static member => member.parameter.calc.hp));
            Assert.Equal(battery - 1, save.misc.battery);
            Assert.Equal(2, host.battle.formationManager.revivalCount);
            Assert.Equal(1, host.battle.formationManager.members[0].useSkillCountDictionary[(int)SkillIndex.Uniq_0]);
            Assert.Equal(defeated, host.battle.enemySpawnObjectManager.CalculateDeadEnemyGlimTypeCount());
            host.WaitForEnd();
            Assert.Equal(BattleManager.FinishState.Clear, host.battle.finishState);
            Assert.Equal(3, host.battle.enemySpawnObjectManager.waveNum);
        }
    }

    /// <summary>A new version of the game may have other stages.</summary>
    [Fact]
    public void ABattleWhoseStageIsGoneKeepsNobodyOut()
    {
        using (var host = new BattleHost(new GameHost(m_files, m_keys)))
        {
            BattleHost.SetTeam(45, MonsterNo.Tassleep);
            host.Start(DungeonID.forest1, 3);
            host.WaitForFight();
            // The stored battle now names a stage that isn't there, and the forced save puts it
            // into the files before the host goes.
            hub.savedata.battleData.challengeDungeon.localID = 99;
            var saving = StepRunner.Start(hub.savedata.SaveCoroutine(isForce: true));
            host.game.Wait(() => saving.isDone, "The save");
        }

        using var game = new GameHost(m_files, m_keys);
        game.WaitForScene(ScenePath.TITLE_TITLE);
        // Taps its way from the title to the camp, one try a second and 60 at most. For the first
        // 20 turns it answers Left, to go on with the battle; after that it answers Right, except
        // where the game asks whether to drop the expedition, which Left confirms.
        for (var turn = 0; SceneChanger.instance.currentScene == ScenePath.TITLE_TITLE; turn++)
        {
            Assert.True(turn < 60, game.Describe());
            GameHost.Step(60);
            // First the player wants to go on.
            if (GameHost.Find("Canvas_windowgeneral_2button(Clone)/Window/Buttons/Left") != null)
                game.Tap($"Canvas_windowgeneral_2button(Clone)/Window/Buttons/{(turn < 20 || GameHost.Find("Canvas_windowgeneral_2button(Clone)/Window/Words")!.Get<Text>().text == Words.MiscSystem_DropExpeditionAsk.text ? "Left" : "Right")}");
            else
                GameHost.Tap(Screen.size / 2);
        }
        game.WaitForScene(ScenePath.BASECAMP_BASECAMP);
    }

    /// <summary>The stage had more waves when the battle was broken off.</summary>
    [Fact]
    public void ABattleGoesOnWithTheLastWaveThatIsStillThere()
    {
        using var host = new BattleHost(45);
        save.battleData.battleBreakData.SerializeFirst();
        // The stage has three waves, 0 to 2, so 5 lies beyond the end and must become 2, without
        // the battle counting as finished.
        save.battleData.battleBreakData.waveIndex = 5;
        host.Start(DungeonID.forest1, 3);
        host.WaitForFight();
        GameHost.Step(60);
        Assert.Equal((2, false), (host.battle.waveIndex, host.battle.isFinished));
    }

    /// <summary>The pieces of the field, who waits where, and who fights.</summary>
    private static string Describe(BattleManager battle)
    {
        // The turn is rounded to one decimal, so tiny differences don't make two equal fields look
        // different.
        var chips = Scenes.FindAllWithTag("MapChip").Select(static chip => $"{chip.name} {chip.transform.position} {chip.transform.rotation.Y:0.0}");
        // Uses the greatest life and not what is left of it, because wounds change during the
        // fight while the text has to stay the same.
        var groups = battle.enemySpawnObjectManager.enemySpawnObjects.Select(static group => $"{group.monsterNo} x {group.enemyMax} {group.transform.position} {group.parameter.max.hp}");
        var team = battle.formationManager.members.Select(static member => $"{member.parameter.monsterNo} {member.parameter.max.hp}");
        return string.Join('\n', [.. chips, .. groups, .. team]);
    }
}
