/*
 * Runs the entrance of a boss by hand in the middle of a battle and checks the state it leaves: no
 * running skill, a camera at its usual distance, no banner of a finished wave, and a pause that is
 * made up for. MeetTheBoss returns with the entrance under way, and the tests go on from there;
 * the banner test has to end two waves first and so starts the same coroutine itself. They share
 * one BattleHost field, which xUnit makes anew with the class for each test and has disposed after
 * it.
 */
namespace Kelvo.Battle;

using Kelvo.Tests;
using Xunit;

public sealed class BossEncounterTests : IDisposable
{
    private readonly BattleHost m_host = new();

    private BattleManager battle => m_host.battle;

    public void Dispose() => m_host.Dispose();

    /// <summary>In the midst of a fight against others.</summary>
    private void MeetTheBoss()
    {
        m_host.Start(DungeonID.tutorial1, 0, BattleInput.Option.NotDead);
        m_host.WaitForFight();
        foreach (var group in battle.enemySpawnObjectManager.enemySpawnObjects)
            group.SetIgnoreDamage(true); // the fight lasts
        // A skill must be running when the entrance begins, or the empty list that
        // NobodyIsHitWhileABossEnters looks for would prove nothing.
        m_host.game.Wait(static () => SkillObjectManager.instance.running.Count > 0, "a blow", 60);
        var boss = battle.enemySpawnObjectManager.enemySpawnObjects.First(static group => group.isBoss).enemys[0].gameObject;
        battle.Run(battle.bossEncounter.EncountBossToPlayerCoroutine(new(boss, battle.formationManager.members[0].sceneObject, default, false, false, false)));
        GameHost.Step(2);
        // The tests wait for isShowRunning to become false, which would be met at once if the
        // entrance had not begun.
        Assert.True(battle.isShowRunning);
    }

    [Fact]
    public void NobodyIsHitWhileABossEnters()
    {
        MeetTheBoss();
        Assert.Empty(SkillObjectManager.instance.running);
    }

    /// <summary>A look at more enemies may have moved it away, and the boss has cut its way back off.</summary>
    [Fact]
    public void CameraIsNearAgainAfterABossHasEntered()
    {
        MeetTheBoss();
        var (camera, distances) = (battle.battleCamera, battle.formationManager.cameraData);
        // At twice the far distance the last wait can't be met by a camera that was near all
        // along.
        camera.ChangeDistance(2 * distances.battleFarDistance, 0, EasingType.linear);
        m_host.game.Wait(() => !battle.isShowRunning, "the fight");
        m_host.game.Wait(() => camera.distance <= distances.battleFarDistance, "the usual view", 10);
    }

    /// <summary>A strong team ends two waves in a breath.</summary>
    [Fact]
    public void NoBannerHangsBeforeABossThatEnters()
    {
        m_host.Start(DungeonID.grass1, ^1, BattleInput.Option.NotDead);
        m_host.WaitForFight();
        var enemies = battle.enemySpawnObjectManager;
        for (var wave = 0; wave < 2; wave++)
        {
            // Enemies that are still to come would outlive the loop below, and the wave would not
            // end.
            m_host.game.Wait(() => enemies.enemySpawnObjects[wave].isSpawnFinished, "the next wave");
            GameHost.Step(10);
            foreach (var enemy in enemies.enemySpawnObjects[wave].enemys)
                enemy.gameObject.Get<CharacterComponent>().ApplyDeath();
            m_host.game.Wait(() => battle.waveIndex > wave, "its end");
        }
        var boss = enemies.enemySpawnObjects.First(static group => group.isBoss).enemys[0].gameObject;
        battle.Run(battle.bossEncounter.EncountBossToPlayerCoroutine(new(boss, battle.formationManager.members[0].sceneObject, default, false, false, false)));
        m_host.game.Wait(() => !battle.formationManager.isActive, "the entrance", 10);
        GameHost.Step(30);
        Assert.Null(GameHost.Find("Canvas_waveclear(Clone)"));
    }

    [Fact]
    public void TheFightWaitsForAPlayerWhoLookedAwayAsTheBossEntered()
    {
        MeetTheBoss();
        // The pause falls into the entrance, so the menu is due only afterwards, but then within a
        // second.
        GameLoop.SetPaused(true);
        m_host.game.Wait(() => !battle.isShowRunning, "the end of the entrance");
        m_host.game.Wait(() => battle.isPauseRunning, "the menu", 1);
    }
}
