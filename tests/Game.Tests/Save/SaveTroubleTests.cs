/*
 * Plays whole games on storage that fails on purpose, and checks what the player is asked and what
 * becomes of the save. The switches of Disk are thrown while a game runs or between two games, and
 * the tests answer the windows by tap or key. Where an earlier save matters, two games run in turn
 * on the same files and keys: the first is disposed once it has reached the title, the second has
 * to cope with what was done to its files.
 */
namespace Kelvo.Save;

using Kelvo.Tests;
using Xunit;

public sealed class SaveTroubleTests
{
    private const string BUTTONS = "Canvas_windowgeneral_2button(Clone)/Window/Buttons/";

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void PlayerHearsOfASaveThatFailsWhileTheScreenIsCovered(bool quits)
    {
        var files = new Disk();
        using var game = new GameHost(files, scene: "basecamp");
        game.WaitForScene(ScenePath.BASECAMP_BASECAMP);
        // Full only now that the scene is there, so the save that fails is the one made on the way
        // to the next scene.
        files.isFull = true;
        scenes.Next(ScenePath.WORLDMAP_WORLDMAP, FadeType.Wipe);
        game.Wait(static () => GameHost.Find(BUTTONS + "Left") != null, "The question");
        // There is room again before the answer, because Left leads on to the next scene only if
        // the save can be stored.
        files.isFull = false;
        if (quits)
        {
            // Right opens a second window of the same kind, hence the same path for its button.
            // The steps give it time to take the place of the first.
            game.Tap(BUTTONS + "Right");
            GameHost.Step(60);
            game.Tap(BUTTONS + "Left"); // sure
            game.Wait(static () => GameLoop.isQuitting, "The end of the game");
            return;
        }
        game.Tap(BUTTONS + "Left");
        game.WaitForScene(ScenePath.WORLDMAP_WORLDMAP);
        Assert.False(GameLoop.isQuitting);
    }

    [Fact] // what could not be stored would be lost
    public void WhoeverGoesOnPressingEscapeToLeaveAScreenStaysInTheGame()
    {
        var files = new Disk();
        using var game = new GameHost(files, scene: "customteam");
        game.WaitForScene(ScenePath.CUSTOMTEAM_CUSTOMTEAM);
        GameHost.Step(60);
        files.isFull = true;
        GameHost.Press(Key.Escape);
        game.Wait(static () => SaveTrouble.isAsked, "The question");
        // A single press might do no more than close one window. Twenty, with 20 frames each to
        // take effect, would find the way out if Escape led to one.
        for (var i = 0; i < 20; i++, GameHost.Step(20))
            GameHost.Press(Key.Escape);
        Assert.True(SaveTrouble.isAsked && !GameLoop.isQuitting);
    }

    [Fact]
    public void EnterLeadsOutOfTheQuestionsAboutADamagedSave()
    {
        var (files, keys) = (new MemoryFiles(), new MemoryKeyStore());
        using (var game = new GameHost(files, keys))
            game.WaitForScene(ScenePath.TITLE_TITLE);
        // All four files shrink to one byte; if one of them stayed whole, the game could load it
        // and would have nothing to ask.
        foreach (var name in (string[])["user", "user_", "user_backup", "user_reserve"])
            files.Write($"{files.folder}/{name}", [1]);
        using var again = new GameHost(files, keys);
        // Enter is pressed until the game quits, at most 40 times, so the test doesn't depend on
        // the number of windows.
        for (var i = 0; i < 40 && !GameLoop.isQuitting; i++, GameHost.Step(30))
            GameHost.Press(Key.Enter);
        Assert.True(GameLoop.isQuitting);
        // The damaged file is still there: Enter must not lead to a new game that writes over it.
        Assert.Equal([1], files.Read($"{files.folder}/user"));
    }

    [Fact] // "Connecting …" opens after the question
    public void QuestionIsAnsweredWhileAServerIsAwaited()
    {
        var files = new Disk();
        using var game = new GameHost(files, scene: "option");
        game.WaitForScene(ScenePath.OPTION_OPTION);
        GameHost.Step(60);
        files.isFull = true;
        // The changed setting is stored, which fails on the full disk and brings up the question.
        game.Tap("Canvas/Table/Panels/Player/Music");
        GameHost.Step(30);
        game.Tap("Canvas/Table/Panels/Help/List/Gifts");
        game.Wait(static () => GeneralDialog.windowInCount == 2, "Both windows");
        files.isFull = false;
        // This tap has to reach the question although the other window was opened later.
        game.Tap(BUTTONS + "Left");
        game.Wait(static () => !SaveTrouble.isAsked, "The end of the question");
    }

    [Fact]
    public void NewPlayerMayMakeRoomForTheFirstSave()
    {
        var files = new Disk { isFull = true };
        using var game = new GameHost(files, isFirstStart: true);
        game.Wait(static () => GameHost.Find(BUTTONS + "Left") != null, "The question");
        files.isFull = false;
        game.Tap(BUTTONS + "Left");
        game.WaitForScene(ScenePath.LANGUAGESELECT_LANGUAGESELECT);
        Assert.True(files.Exists($"{files.folder}/user"));
    }

    /// <summary>The share on which it lies is there a moment later than the game.</summary>
    [Fact]
    public void NoNewGameReplacesASaveThatComesLate()
    {
        var (files, keys) = (new Disk(), new MemoryKeyStore());
        using (var game = new GameHost(files, keys))
            game.WaitForScene(ScenePath.TITLE_TITLE);
        files.absences = 3;
        // Told that this is a first start, the game would go to the choice of language if it took
        // the missing files for no save at all. The title shows that it waited for them.
        using var again = new GameHost(files, keys, isFirstStart: true);
        again.WaitForScene(ScenePath.TITLE_TITLE);
    }

    /// <summary>The program that had it has let go of it by the time they have read that it could not be opened.</summary>
    [Fact]
    public void PlayerGoesOnWithASaveThatCanBeReadAgain()
    {
        var (files, keys) = (new Disk(), new MemoryKeyStore());
        using (var game = new GameHost(files, keys))
            game.WaitForScene(ScenePath.TITLE_TITLE);
        files.Write($"{files.folder}/user", [1]);
        // With "user" damaged the game depends on "user_", and that one can't be opened now. Hence
        // the notice, although a good save exists.
        files.held = "user_";
        using var again = new GameHost(files, keys);
        again.Wait(static () => GameHost.Find("Canvas_windowgeneral_1button(Clone)") != null, "The notice");
        files.held = "";
        again.Tap("Canvas_windowgeneral_1button(Clone)/Window/Buttons/Right");
        again.WaitForScene(ScenePath.TITLE_TITLE);
    }

    /// <summary>They would look for room in vain.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void PlayerHearsThatTheFolderIsNotTheirs(bool isWholeDisk)
    {
        // Just one of the two is set in each case, and both must lead to the same sentence, not to
        // the advice to make room.
        using var game = new GameHost(new Disk { isForbidden = !isWholeDisk, isWriteProtected = isWholeDisk }, isFirstStart: true);
        game.Wait(static () => GameHost.Find(BUTTONS + "Left") != null, "The question");
        var sentence = Words.Option_SaveForbidden.With("E100-10000");
        // Only the beginning is compared, since the text of the window may go on after it.
        Assert.Contains(GameHost.Find("Canvas_windowgeneral_2button(Clone)")!.FindAll<Text>(), text => text.text.StartsWith(sentence, StringComparison.Ordinal));
    }
}
