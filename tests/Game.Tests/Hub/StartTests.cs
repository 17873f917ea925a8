namespace Kelvo.Tests.Core;

using Xunit;

public sealed class StartTests
{
    [Fact]
    public void GameStartsSavesAndStartsAgain()
    {
        var (files, keys) = (new MemoryFiles(), new MemoryKeyStore());
        using (var game = new GameHost(files, keys))
        {
            game.WaitForScene(ScenePath.TITLE_TITLE);
            Assert.Equal(1, save.characterStorage.GetDataCount());
            Assert.Empty(game.errors);
        }
        using var again = new GameHost(files, keys);
        again.WaitForScene(ScenePath.TITLE_TITLE);
        Assert.Equal(1, save.characterStorage.GetDataCount());
        Assert.Empty(again.errors);
    }

    [Fact] // Its folder can lie on a network that is gone.
    public void AServerThatNeverComesHoldsTheStartForSecondsOnly()
    {
        using var answer = new ManualResetEventSlim();
        using var game = new GameHost();
        var server = Device.network!;
        Device.network = new(server.handler, () =>
        {
            answer.Wait();
            return server.server;
        });
        var goesOn = SpinWait.SpinUntil(static () =>
        {
            GameLoop.Step(1 / 60f);
            return Device.network == null;
        }, TimeSpan.FromSeconds(60));
        answer.Set();
        Assert.True(goesOn);
        game.WaitForScene(ScenePath.TITLE_TITLE);
    }

    [Fact]
    public void WhoeverHasADamagedSaveLearnsWhereBackupsLie()
    {
        var (files, keys) = (new MemoryFiles(), new MemoryKeyStore());
        using (var game = new GameHost(files, keys))
            game.WaitForScene(ScenePath.TITLE_TITLE);
        foreach (var file in (string[])["user", "user_", "user_backup"])
            files.Write(file, "damaged"u8);

        using var again = new GameHost(files, keys);
        again.Tap("Canvas_windowgeneral_1button(Clone)/Window/Buttons/Right");
        again.Tap("Canvas_windowgeneral_2button(Clone)/Window/Buttons/Right");
        again.Wait(static () => GameHost.Find("Canvas_windowgeneral_1buttonL(Clone)/Window/Words")?.Get<Text>().text.Contains(Device.network!.server.folder!) == true, "The folder");
    }

    [Fact]
    public void WhoeverStartsOverAfterADamagedSaveHasANewGame()
    {
        var (files, keys) = (new MemoryFiles(), new MemoryKeyStore());
        using (var game = new GameHost(files, keys))
            game.WaitForScene(ScenePath.TITLE_TITLE);
        foreach (var file in (string[])["user", "user_", "user_backup"])
            files.Write(file, "damaged"u8);

        using (var damaged = new GameHost(files, keys))
        {
            damaged.Tap("Canvas_windowgeneral_1button(Clone)/Window/Buttons/Right");
            damaged.Tap("Canvas_windowgeneral_2button(Clone)/Window/Buttons/Left");
            GameHost.Step(90); // it asks once more
            damaged.Tap("Canvas_windowgeneral_2button(Clone)/Window/Buttons/Left");
            damaged.Tap("Canvas_windowgeneral_1buttonL(Clone)/Window/Buttons/Right");
            damaged.Wait(static () => GameLoop.isQuitting, "The end of the game");
        }
        using var again = new GameHost(files, keys);
        again.WaitForScene(ScenePath.LANGUAGESELECT_LANGUAGESELECT);
        Assert.Empty(again.errors);
    }

    [Fact] // Nothing may stay locked, whatever a scene change meets on its way.
    public void SceneThatCannotBeOpenedLeadsBackToTheTitle()
    {
        using var game = new GameHost();
        game.WaitForTitle();
        scenes.Next("Scene/InGame/Nowhere", FadeType.Wipe, default, default, 0.5f);
        game.Wait(static () => GeneralDialog.windowInCount == 1, "The message");
        game.Tap("Canvas_windowgeneral_1button(Clone)/Window/Buttons/Right");
        game.WaitForTitle();
        Assert.Equal(0, GeneralDialog.windowInCount);
    }

    [Fact] // The player has deleted the game, or unpacked another one over it.
    public void GameWhoseFilesAreGoneEndsInsteadOfStayingCovered()
    {
        using var game = new GameHost();
        game.WaitForTitle();
        Bundle.folder = Path.Combine(Bundle.folder, "gone");
        scenes.Next(ScenePath.OPTION_OPTION, FadeType.Wipe, default, default, 0.5f);
        game.Wait(static () => GameLoop.isQuitting, "The end of the game");
        Assert.True(GameStart.hasFailed);
    }

    [Fact]
    public void TitleThatFailsAtEveryTapEndsTheGame()
    {
        using var game = new GameHost();
        game.WaitForTitle();
        save.battleData.battleBreakData = null!; // the tap asks for it
        game.Wait(static () =>
        {
            if (Engine.Time.frame % 60 == 0)
                GameHost.Tap(Screen.size / 2);
            return GameLoop.isQuitting;
        }, "The end of the game");
        Assert.True(GameStart.hasFailed);
    }

    [Fact]
    public void TitleThatFailsAgainBehindTheCurtainEndsTheGame()
    {
        using var game = new GameHost();
        game.WaitForTitle();
        Device.info = null!; // the title tells the version
        scenes.Next(ScenePath.TITLE_TITLE, FadeType.Wipe, default, default, 0.5f);
        game.Wait(static () => GameLoop.isQuitting, "The end of the game");
        Assert.True(GameStart.hasFailed);
    }

    [Fact]
    public void ASecondButtonLeadsToTheTransferAndBackToATitleWithItsLogo()
    {
        using var game = new GameHost();
        game.WaitForTitle();
        var canvas = new SceneObject("More", new RectTransform(), null);
        canvas.Add<Canvas>().sortingOrder = 20;
        var button = SceneObject.Copy(Bundle.Open("prefabs_parts")!.Load<Template>("Button")!, canvas.transform);
        canvas.Add<SP_AdditionTitleOption>().m_migrationButton = button.Get<UIAnimator>();
        game.Tap("More/Button(Clone)");
        game.WaitForScene(ScenePath.PREVIOUSGAME_MIGRATIONBACKUP);
        game.Wait(static () => !hub.titleLogoController.IsExist(), "The end of the logo");
        Assert.Empty(game.errors);
    }
}
