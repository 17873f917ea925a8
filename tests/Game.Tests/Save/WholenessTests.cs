namespace Kelvo.Save;

using Kelvo.Tests;
using Kelvo.Tests.Play;
using Xunit;

/// <summary>What belongs together is stored together: the game may end in any frame.</summary>
public sealed class WholenessTests
{
    private static SaveData save => GameData.instance.savedata;

    /// <summary>One of the team grows up meanwhile.</summary>
    [Fact]
    public void AResult()
    {
        using var host = new BattleHost(new GameHost());
        var level = GameData.instance.glimbleDataManager.GetEvolutionData(MonsterNo.Tassleep)!.m_evolveLevel - 1;
        BattleHost.SetTeam(level, MonsterNo.Tassleep, MonsterNo.Grillapir);
        save.characterStorage.GetData(1)!.exp = (uint)ExpCalculator.CalculateNextExp(level) - 1;
        host.Start(DungeonID.grass1, 0);
        host.WaitForFight();
        host.WaitForEnd();
        host.game.Wait(static () => save.battleData.battleBreakData.finishState == BattleManager.FinishState.Clear && save.IsSaveFinished(), "The stored victory");
        using var moments = new StoredMoments();
        host.SkipResult(static () => !save.isHeld && !save.battleData.battleBreakData.isExist && save.IsSaveFinished());
        Assert.Equal((int)MonsterNo.Duvorn, save.characterStorage.GetData(1)!.monsterNo);
        host.Dispose();

        moments.Check(static (files, keys) =>
        {
            var again = new BattleHost(new GameHost(files, keys));
            if (save.battleData.battleBreakData.isExist)
            {
                again.Start(DungeonID.grass1, 0);
                again.SkipResult(static () => !save.isHeld && !save.battleData.battleBreakData.isExist && save.IsSaveFinished());
            }
            return again;
        });
    }

    /// <summary>A dish is served, its guests are welcomed, and the next one goes on the fire.</summary>
    [Fact]
    public void AMeal()
    {
        var game = GoToCamp(null, null, static () =>
        {
            for (var item = Ingredient.RedCommon; item < Ingredient.Rare; item++)
                save.itemStorage.UpdateNum(item, 30);
            save.visitCharacter.GetCookingPot(0).SetVisitData(13, 0, 1, 1);
            save.visitCharacter.GetCookingPot(0).ChangeState(SaveCookingPot.CookingPotState.Finish);
        });
        using var moments = new StoredMoments();
        LookAfter(game);
        Assert.True(save.characterStorage.GetDataCount() > 1);
        game.Dispose();
        moments.Check(static (files, keys) =>
        {
            var again = GoToCamp(files, keys);
            LookAfter(again);
            return again;
        });
    }

    private static GameHost GoToCamp(IPrivateFiles? files, IKeyStore? keys, Action? prepare = null)
    {
        var game = new GameHost(files, keys);
        game.WaitForScene(ScenePath.TITLE_TITLE);
        game.Wait(static () => CommonUIManager.instance.IsAlive(), "the resources of all scenes");
        save.flagWork.ResetFlag(Flag.OpenVisitGlimbleTimer); // nobody else comes by
        save.flagWork.SetFlagRange(Flag.Tutorial_0, Flag.Tutorial_33); // no guides
        prepare?.Invoke();
        SceneChanger.instance.Next(ScenePath.BASECAMP_BASECAMP, FadeType.Alpha, default, new(0, 0, 0), 0.1f);
        game.WaitForScene(ScenePath.BASECAMP_BASECAMP);
        new Hand(game, static _ => { }).WaitUntilFree();
        return game;
    }

    private static void LookAfter(GameHost game)
    {
        var (hand, diary) = (new Hand(game, static _ => { }), new Diary());
        new Camp(hand, new(hand, diary), diary).LookAfter();
        hand.WaitUntilFree();
        game.Wait(static () => save.IsSaveFinished(), "The end of the save");
    }
}
