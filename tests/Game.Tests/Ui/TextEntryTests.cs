/*
 * Runs the whole game and types into the panel that asks the player for a line of text. Open
 * requests a line from Device.textEntry and then puts the panel on the screen; the tests feed
 * keys, taps or pad input and read the outcome from the returned line. Input needs a few frames to
 * arrive, hence the steps after each push and each release.
 */
namespace Kelvo.Tests.Ui;

using Xunit;

public sealed class TextEntryTests
{
    [Fact]
    public void PlayerTypesALineOverTheGame()
    {
        using var game = new GameHost();
        game.WaitForScene(ScenePath.TITLE_TITLE);
        // The panel lies over the title, which must not hear the Enter that ends the entry.
        using var decided = InputManager.instance.onDecided.Subscribe(static _ => Assert.Fail("The key went on into the game."));

        var name = Open("Pip");
        // Typing goes on at the end: Pip becomes Pipkin. Home and Delete take the first letter,
        // leaving ipkin, and K makes it Kipkin.
        EngineInput.feed.Type("kin");
        Press(Key.Home);
        Press(Key.Delete);
        EngineInput.feed.Type("K");
        GameHost.Step(2);
        Assert.Equal("Kipkin", name.text);
        Press(Key.Enter);
        Assert.Equal(("Kipkin", true, false), (name.text, name.isDone, name.wasCancelled));
        Assert.Null(GameHost.Find("TextEntry(Clone)"));

        var other = Open("");
        // The fox is a surrogate pair and the last letter a base with a combining mark, so five
        // chars are three letters. Two Backspaces must remove four chars and leave x.
        EngineInput.feed.Type("x🦊か\u3099");
        Press(Key.Backspace); // letters as the player counts them
        Press(Key.Backspace);
        Assert.Equal("x", other.text);
        Press(Key.Escape);
        Assert.Equal((false, true), (other.isDone, other.wasCancelled));
        Assert.Equal(0, GeneralDialog.windowInCount); // not the question whether to quit

        var empty = Open("");
        GameHost.Tap(new(640, 100)); // beside the line: no answer
        GameHost.Step(2);
        EngineInput.feed.Type("Nib");
        GameHost.Step(2);
        Assert.Equal(("Nib", true), (empty.text, empty.isOpen));
        Press(Key.Enter);

        var last = Open("Brim");
        game.Tap("TextEntry(Clone)/Panel/Done");
        Assert.True(last.isDone);
        Assert.Empty(game.errors);

        static void Press(Key key)
        {
            EngineInput.feed.KeyDown(key);
            GameHost.Step(2);
            EngineInput.feed.KeyUp(key);
            GameHost.Step(2);
        }
    }

    [Fact] // Nobody got past the question for the name with a pad alone.
    public void APadTakesTheNameThatIsOffered()
    {
        using var game = new GameHost();
        game.WaitForTitle();
        // The text is empty and Robin is only offered; confirming without typing must make the
        // offer the text.
        var line = Open("", "Robin");
        Press(static isDown => EngineInput.feed.SetButton(PadButton.South, isDown));
        Assert.True(line.isOpen); // the hand is not on the check mark yet
        Press(static isDown => EngineInput.feed.SetAxis(PadAxis.CrossX, isDown ? 1 : 0));
        Press(static isDown => EngineInput.feed.SetButton(PadButton.South, isDown));
        Assert.Equal(("Robin", true), (line.text, line.isDone));
        Assert.Empty(game.errors);

        static void Press(Action<bool> push)
        {
            push(true);
            GameHost.Step(3);
            push(false);
            GameHost.Step(3);
        }
    }

    private static TextEntryLine Open(string text, string offer = "")
    {
        // The line is opened before the panel is copied, since the copy is not told which line it
        // serves.
        var line = Device.textEntry.Open(text, offer: offer);
        SceneObject.Copy(Bundle.Open("prefabs_textentry")!.Load<Template>("TextEntry")!);
        GameHost.Step(2);
        return line;
    }
}
