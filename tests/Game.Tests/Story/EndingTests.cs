/*
 * Plays the way from the last boss to the title: the escape, the credits, the ending and the scene
 * after it. EndingTests enters it in the middle, by visiting a scene with RosterFixture, and
 * clicks through the stories with ReadUntil. EndingBeginsTests covers the two ways in, a won
 * battle and a tap on the title. Flag.Ending ties both together: victory sets it, it outlasts the
 * escape, and it is gone once the title is reached.
 */
namespace Kelvo.Tests.Story;

using Kelvo.Tests.Roster;
using Xunit;

public sealed class EndingTests : IDisposable
{
    private readonly RosterFixture m_player = new();

    public void Dispose() => m_player.Dispose();

    /// <summary>Turns the pages of the stories until the next scene is there.</summary>
    private void ReadUntil(string scene)
    {
        // Each round holds the pointer for 2 steps and lets go for 30, so that it counts as a full
        // click. After 300 rounds, or 9600 steps, it gives up, and the assertion names the scene
        // where the story got stuck.
        for (var i = 0; i < 300 && scenes.currentScene != scene; i++)
        {
            EngineInput.feed.MovePointer(new(640, 360));
            EngineInput.feed.PressPointer();
            GameHost.Step(2);
            EngineInput.feed.ReleasePointer();
            GameHost.Step(30);
        }
        Assert.Equal(scene, scenes.currentScene);
    }

    [Fact]
    public void GuideLeadsBackToTheOptions()
    {
        m_player.Visit(ScenePath.OPTION_TANDORGUIDE);
        m_player.game.Tap("Canvas/Exit");
        m_player.game.WaitForScene(ScenePath.OPTION_OPTION);
        m_player.game.Tap("Canvas/Exit");
        m_player.game.WaitForScene(ScenePath.BASECAMP_BASECAMP);
        Assert.Empty(m_player.game.errors);
    }

    [Fact]
    public void EndingLeadsFromTheLastBossToTheTitle()
    {
        // The second place stays empty.
        var members = save.battleData.selectFormationData.memberDatas;
        members[0].storageIndex = RosterFixture.Befriend((MonsterNo)7);
        members[2].storageIndex = RosterFixture.Befriend((MonsterNo)4);
        save.flagWork.SetFlag(Flag.Ending);

        m_player.Visit(ScenePath.DEMO_DEMOLASTBOSSESCAPE);
        // Exactly two models are expected: with the middle member missing, the last one must stand
        // at the third place and not move up to the second.
        var team = Scenes.FindAllWithTag("Self");
        Assert.Equal([GameHost.Find("Places/First")!.transform.position, GameHost.Find("Places/Third")!.transform.position], team.Select(static model => model.transform.position));
        ReadUntil(ScenePath.STAFFROLL_STAFFROLL);
        // Who leaves now sees the ending again.
        Assert.True(save.flagWork.CheckFlag(Flag.Ending));

        // Nothing is pressed during this wait, so the credits have to reach the next scene by
        // themselves.
        m_player.game.Wait(static () => Scenes.Find(ScenePath.DEMO_DEMOENDING) != null, "The end of the credits", 110);
        ReadUntil(ScenePath.DEMO_DEMOEXTRAAPPEAR);
        m_player.game.WaitForScene(ScenePath.TITLE_TITLE);
        Assert.False(save.flagWork.CheckFlag(Flag.Ending));
        Assert.True(hub.introGameData.IsFinished());
        Assert.Empty(m_player.game.errors);
    }

    [Fact] // The cloth between the places goes with the credits; nobody may wait for it then.
    public void WayHomeGoesOnAfterShortCredits()
    {
        save.battleData.selectFormationData.memberDatas[1].storageIndex = RosterFixture.Befriend((MonsterNo)7);
        m_player.Visit(ScenePath.STAFFROLL_STAFFROLL);
        GameHost.Step(120);
        // Starts the end of the credits after only 120 steps instead of waiting until they are
        // through.
        StaffRollManager.instance.PlayFinishAnime();
        m_player.game.Wait(static () => Scenes.Find(ScenePath.DEMO_DEMOENDING) != null, "The end of the way", 110);
        Assert.Empty(m_player.game.errors);
    }
}

public sealed class EndingBeginsTests
{
    [Fact]
    public void VictoryOverTheLastBossLeadsToTheEnding()
    {
        using var host = new BattleHost(level: 70, MonsterNo.Tassleep);
        save.flagWork.SetWork(Work.Dungeon00_10, 5);
        host.Start(DungeonID.special1, ^1);
        host.WaitForFight();
        // The death of this one enemy has to be enough to win, since nothing else is done before
        // the wait for the end.
        host.battle.enemySpawnObjectManager.enemySpawnObjects.First(static group => group.isBoss).enemys[0].gameObject.Get<CharacterComponent>().ApplyDeath();
        host.WaitForEnd();
        host.SkipResult();
        host.game.WaitForScene(ScenePath.DEMO_DEMOLASTBOSSESCAPE);
        Assert.True(save.flagWork.CheckFlag(Flag.Ending));
        Assert.Empty(host.game.errors);
    }

    [Fact]
    public void EndingThatWasLeftBeginsAgainFromTheTitle()
    {
        using var game = new GameHost();
        game.WaitForTitle();
        // The flag is set while the title is already shown, so it has to be read when the tap
        // comes, which then leads to the escape.
        save.flagWork.SetFlag(Flag.Ending);
        GameHost.Tap(new(640, 200));
        game.WaitForScene(ScenePath.DEMO_DEMOLASTBOSSESCAPE);
        game.Wait(static () => !hub.titleLogoController.IsExist(), "The end of the logo");
        Assert.Empty(game.errors);
    }
}
