namespace Kelvo.Tests.Title;

using Xunit;

public sealed class TitleTests
{
    [Fact] // The ending leads back here, hours after the start.
    public void ThereAreAlwaysCloudsInTheSky()
    {
        using var game = new GameHost();
        game.WaitForScene(ScenePath.TITLE_TITLE);
        for (var second = 0f; second < 1800; second += Time.LONGEST_DELTA)
            GameLoop.Step(Time.LONGEST_DELTA);
        Assert.True(GameHost.Find("Isle")!.transform.children.Count(static thing => thing.position.Z > 100 && MathF.Abs(thing.position.X) < 100) >= 4);
    }

    [Fact]
    public void AParcelWaitsBehindTheTitle()
    {
        using var game = new GameHost();
        game.WaitForScene(ScenePath.TITLE_TITLE);
        save.flagWork.SetFlag(Flag.OpenFriendryShop);
        save.flagWork.SetWork(Work.Dungeon00_00, GameProgressDefine.FIRST_CLEAR_VALUE);
        game.WaitForTitle();
        GameHost.Tap(Screen.size / 2);
        game.WaitForScene(ScenePath.FRIENDLYSHOP_FRIENDLYSHOP);
        GameHost.Step(5);
        Assert.False(hub.titleLogoController.IsExist()); // it would lie over the page
        game.Tap("Canvas_window_FS_1button_art(Clone)/Window/Buttons/Right");
        Assert.Empty(game.errors);
    }

    [Fact] // It answers before it is seen, and nobody clicks sooner than a tenth of a second after that.
    public void WhoeverHasWaitedForTheInvitationIsHeardAtOnce()
    {
        using var game = new GameHost();
        EngineInput.feed.MovePointer(Screen.size / 2);
        game.WaitForTitle();
        var invitation = GameHost.Find("Canvas_title(Clone)/TapToStart")!.Get<Text>();
        game.Wait(() => invitation.alpha > 0.2f, "The first sight of it");
        GameHost.Step(6);
        GameHost.Tap(Screen.size / 2);
        game.Wait(static () => scenes.isSceneChangeRunning, "The way into the game", seconds: 1);
    }

    [Fact] // where a tap means the same everywhere else
    public void HandIsSeenOnTheButtonBesideTheTitle()
    {
        using var game = new GameHost();
        game.WaitForTitle();
        Assert.Equal((0, 1, 0), (LedBy(Key.Up), LedBy(Key.Left), LedBy(Key.Right)));

        static float LedBy(Key key)
        {
            GameHost.Press(key);
            GameHost.Step(30);
            var hand = (RectTransform)Kelvo.Input.InputCursor.instance.transform.FindChild("Cursor")!;
            Assert.True(hand.screenRect.y >= 0, "The edge of the screen cuts the hand off");
            return hand.localScale.X;
        }
    }

    [Fact]
    public void WhoPressesKeysTooOftenGivesNoExpeditionUp()
    {
        using var game = new GameHost();
        game.WaitForTitle();
        save.battleData.battleBreakData.SerializeFirst();
        foreach (var key in (Key[])[Key.Enter, Key.Escape, Key.Enter])
        {
            GameHost.Press(key);
            GameHost.Step(120);
        }
        Assert.True(save.battleData.battleBreakData.isExist);
    }

    [Fact] // only its result is still to be seen
    public void NobodyIsAskedWhetherToGoOnWithAVictory()
    {
        using var game = new GameHost();
        game.WaitForTitle();
        save.battleData.battleBreakData.SerializeFirst();
        save.battleData.battleBreakData.finishState = BattleManager.FinishState.Clear;
        GameHost.Tap(Screen.size / 2);
        game.Wait(static () => scenes.isSceneChangeRunning, "The way to the result");
    }
}
