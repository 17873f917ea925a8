/*
 * Plays a battle's result, a meal and a parcel to their ends while StoredMoments notes the save
 * whenever a record has changed. Each test brings a game to just before the event, begins to
 * watch, plays on, disposes the game and calls Check. For each moment that is neither the first
 * state nor the last, Check starts another game through the given function and compares where it
 * ends. That game gets nothing but files and keys, so whatever it needs in order to go on must be
 * in the save.
 */
namespace Kelvo.Save;

using Kelvo.Tests;
using Kelvo.Tests.Play;
using Xunit;

/// <summary>What belongs together is stored together: the game may end in any frame.</summary>
public sealed class WholenessTests
{
    /// <summary>
    /// Asks GameData.instance each time, so it belongs to whichever game runs now; a copy in a
    /// variable would still point to the game before.
    /// </summary>
    private static SaveData save => GameData.instance.savedata;

    /// <summary>One of the team grows up meanwhile.</summary>
    [Fact]
    public void AResult()
    {
        using var host = new BattleHost(new GameHost());
        var level = GameData.instance.glimbleDataManager.GetEvolutionData(MonsterNo.Tassleep)!.m_evolveLevel - 1;
        BattleHost.SetTeam(level, MonsterNo.Tassleep, MonsterNo.Grillapir);
        // One point short of the next level, which is the one at which Tassleep evolves. The
        // victory therefore brings both the new level and the new shape.
        save.characterStorage.GetData(1)!.exp = (uint)ExpCalculator.CalculateNextExp(level) - 1;
        host.Start(DungeonID.grass1, 0);
        host.WaitForFight();
        host.WaitForEnd();
        // The watch takes its first look when it is created, so the victory has to be stored by
        // then: it is the state that all later ones are compared with.
        host.game.Wait(static () => save.battleData.battleBreakData.finishState == BattleManager.FinishState.Clear && save.IsSaveFinished(), "The stored victory");
        using var moments = new StoredMoments();
        host.SkipResult(static () => !save.isHeld && !save.battleData.battleBreakData.isExist && save.IsSaveFinished());
        Assert.Equal((int)MonsterNo.Duvorn, save.characterStorage.GetData(1)!.monsterNo);
        // The game has to be gone before Check starts others. The using above disposes the host a
        // second time, which it must bear.
        host.Dispose();

        moments.Check(static (files, keys) =>
        {
            var again = new BattleHost(new GameHost(files, keys));
            // In a moment where the battle is already gone from the save, the result has been
            // settled and nothing is left to do. Otherwise starting the same dungeon leads back to
            // the result.
            if (save.battleData.battleBreakData.isExist)
            {
                again.Start(DungeonID.grass1, 0);
                again.SkipResult(static () => !save.isHeld && !save.battleData.battleBreakData.isExist && save.IsSaveFinished());
            }
            // Not disposed here: Check still reads the records of this game and disposes it
            // afterwards.
            return again;
        });
    }

    /// <summary>A dish is served, its guests are welcomed, and the next one goes on the fire.</summary>
    [Fact]
    public void AMeal()
    {
        var game = GoToCamp(null, null, static () =>
        {
            // Rare itself is left out: the loop ends before it.
            for (var item = Ingredient.RedCommon; item < Ingredient.Rare; item++)
                save.itemStorage.UpdateNum(item, 30);
            save.visitCharacter.GetCookingPot(0).SetVisitData(13, 0, 1, 1);
            save.visitCharacter.GetCookingPot(0).ChangeState(SaveCookingPot.CookingPotState.Finish);
        });
        using var moments = new StoredMoments();
        LookAfter(game);
        // Without a guest who has joined, the test would pass through the meal and prove little.
        Assert.True(save.characterStorage.GetDataCount() > 1);
        game.Dispose();
        moments.Check(static (files, keys) =>
        {
            // Nothing is prepared this time; pot and food have to come from the stored file.
            var again = GoToCamp(files, keys);
            LookAfter(again);
            return again;
        });
    }

    /// <summary>The last parcel with goods arrives, and with it what rewards the whole set.</summary>
    [Theory]
    [InlineData(409)]
    [InlineData(410)] // a gift has brought the goods before: the parcel still holds a pot and tickets
    public void AParcel(int firstMissing)
    {
        var game = GoToShop(null, null, () =>
        {
            save.flagWork.SetWorkRange(Work.Dungeon00_00, Work.Dungeon00_07, GameProgressDefine.FIRST_CLEAR_VALUE);
            save.flagWork.SetFlagRange(Flag.DLC_SkillStone_1, Flag.DLC_SkillStone_6);
            save.flagWork.SetFlagRange(Flag.DLC_Glimble_1, Flag.DLC_Glimble_5);
            save.flagWork.SetFlagRange(Flag.FsGiftTicketBonus_00, Flag.FsGiftTicketBonus_03);
            // Goods from 405 up to the one before firstMissing are there already: 405 to 408 for
            // 409, and 405 to 409 for 410.
            for (var id = 405; id < firstMissing; id++)
                save.goods.AddGoods(id, GameData.instance);
        });
        using var moments = new StoredMoments();
        Unpack(game);
        // The reward for the whole set shows that the parcel was really unpacked.
        Assert.True(save.goods.HasGoods(DLC.DLCManager.SpecialGoodsID));
        game.Dispose();
        moments.Check(static (files, keys) =>
        {
            var again = GoToShop(files, keys);
            Unpack(again);
            return again;
        });
    }

    private static GameHost GoToShop(IPrivateFiles? files, IKeyStore? keys, Action? prepare = null)
    {
        var game = GoTo(ScenePath.FRIENDLYSHOP_FRIENDLYSHOP, files, keys, prepare);
        game.Wait(static () => FriendlyShop.FriendlyShopManager.instance.IsAlive(), "The shop");
        return game;
    }

    /// <summary>Looks at all that comes out of the boxes, until the shop is open.</summary>
    private static void Unpack(GameHost game) => game.Wait(static () =>
    {
        // Looks for each of the three kinds of window and taps the middle of its button. Wait
        // calls this again and again, so windows that open one after the other are all closed.
        foreach (var window in new[] { "", "_art", "_giftcard" })
            if (GameHost.Find($"Canvas_window_FS_1button{window}(Clone)/Window/Buttons/Right") is { } button)
                GameHost.Tap(((RectTransform)button.transform).screenRect.center);
        // An exit that merely exists isn't enough: its button must be active, and the save
        // finished, or the last moment would be one in between.
        return GameHost.Find("Canvas/Exit") is { } exit && exit.Get<UIAnimator>() is { IsActiveButton: true, IsActiveButtonBC: true } && save.IsSaveFinished();
    }, "The open shop", seconds: 60);

    private static GameHost GoToCamp(IPrivateFiles? files, IKeyStore? keys, Action? prepare = null)
    {
        var game = GoTo(ScenePath.BASECAMP_BASECAMP, files, keys, prepare);
        // The camp may still be busy after its scene has opened; the caller gets it once input is
        // possible.
        new Hand(game, static _ => { }).WaitUntilFree();
        return game;
    }

    private static GameHost GoTo(string scene, IPrivateFiles? files, IKeyStore? keys, Action? prepare)
    {
        var game = new GameHost(files, keys);
        game.WaitForScene(ScenePath.TITLE_TITLE);
        game.Wait(static () => CommonUIManager.instance.IsAlive(), "the resources of all scenes");
        save.flagWork.ResetFlag(Flag.OpenVisitGlimbleTimer); // nobody else comes by
        save.flagWork.SetFlagRange(Flag.Tutorial_0, Flag.Tutorial_33); // no guides
        // Runs after the title has loaded the save and before the change of scene, so the next
        // scene finds the prepared state when it opens.
        prepare?.Invoke();
        SceneChanger.instance.Next(scene, FadeType.Alpha, default, new(0, 0, 0), 0.1f);
        game.WaitForScene(scene);
        return game;
    }

    private static void LookAfter(GameHost game)
    {
        var (hand, diary) = (new Hand(game, static _ => { }), new Diary());
        new Camp(hand, new(hand, diary), diary).LookAfter();
        hand.WaitUntilFree();
        // The last change has to be stored before the caller disposes the game or compares its
        // records.
        game.Wait(static () => save.IsSaveFinished(), "The end of the save");
    }
}
