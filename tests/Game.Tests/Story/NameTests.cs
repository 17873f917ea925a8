/*
 * Checks how a creature gets its own name: what is accepted, what brings notices, and that the
 * result is stored. Open leads from the title to the screen of the first creature, Type taps the
 * field there, and Write replaces the old name. The two properties read the save at the moment
 * they are used, so after a restart the same expression gives the loaded name.
 */
namespace Kelvo.Tests.Story;

using Xunit;

public sealed class NameTests
{
    private const string FIELD = "Canvas/Table/Creature/glimble_status(Clone)/OwnName", NOTICE = "Canvas_windowgeneral_1button(Clone)/Window/Buttons/Right";

    private static CharacterStorage creatures => save.characterStorage;
    private static int friend => creatures.characterDataDictionary.Keys.First();

    /// <summary>What is typed, whether Enter ends it or a tap elsewhere, what the creature is called then, and how many windows say why.</summary>
    [Theory]
    [InlineData(" Feather ", true, "Feather", 0)]
    [InlineData("Feather", false, "Feather", 0)]
    [InlineData("Mr Stupid", true, null, 1)]
    [InlineData("Featherweight", true, null, 1)] // one letter more than the limit
    [InlineData("Stupidfeather", true, null, 2)]
    [InlineData("", true, null, 1)]
    [InlineData("Snow \u2603", true, null, 1)] // no font has a snowman
    [InlineData("", false, null, 0)] // no answer at all
    public void NameIsCheckedAndStored(string typed, bool isEntered, string? expected, int windows)
    {
        var (files, keys) = (new MemoryFiles(), new MemoryKeyStore());
        using (var game = new GameHost(files, keys))
        {
            Open(game);
            // Null stands for a name that stays as it was, so the old one is read here, before
            // anything is typed.
            expected ??= creatures.GetData(friend)!.GetName();
            Type(game, typed);
            if (isEntered)
                EngineInput.feed.KeyDown(Key.Enter);
            else
                GameHost.Tap(new Vector2(640, 700));
            GameHost.Step(2);
            EngineInput.feed.ReleaseAll();
            // Each notice has to be there to be tapped, and gone before the next one. With the
            // check below that none is left, the count is exact: Stupidfeather is unfit and has 13
            // letters, so it needs two.
            for (; windows > 0; windows--)
            {
                game.Tap(NOTICE);
                game.Wait(static () => GameHost.Find(NOTICE) == null, "The end of the notice");
            }
            GameHost.Step(60);
            Assert.Null(GameHost.Find(NOTICE));
            Assert.Equal(expected, creatures.GetData(friend)!.GetName());
            Assert.Empty(game.errors);
        }
        // A new host gets the same files and keys, so a name that was only held in memory would be
        // missing here.
        using (var game = new GameHost(files, keys)) // killed at once, not closed
        {
            game.WaitForScene(ScenePath.TITLE_TITLE);
            Assert.Equal(expected, creatures.GetData(friend)!.GetName());
        }
    }

    [Fact] // Backspace led out of the screen
    public void WhoeverHearsThatANameIsTooLongTypesOn()
    {
        using var game = new GameHost();
        Open(game);
        Type(game, "Featherweight");
        GameHost.Press(Key.Enter);
        game.Wait(static () => GameHost.Find(NOTICE) != null, "The notice");
        GameHost.Step(60);
        GameHost.Press(Key.Enter);
        game.Wait(static () => GameHost.Find(NOTICE) == null, "The end of the notice");
        GameHost.Step(10);
        // Write does not tap the field, so the entry has to be still open after Enter has closed
        // the notice.
        Write("Feather");
        GameHost.Press(Key.Enter);
        GameHost.Step(60);
        Assert.Equal("Feather", creatures.GetData(friend)!.GetName());
    }

    [Fact]
    public void TapThatEndsTheNameAlsoPressesItsButton()
    {
        using var game = new GameHost();
        Open(game);
        hub.exitSceneGameData.Push(ScenePath.BASECAMP_BASECAMP);
        Type(game, "Feather");
        // No Enter came before this, so the one tap has to end the entry, store the name and press
        // the button, which leads to the scene pushed above.
        game.Tap("Canvas/Exit");
        game.WaitForScene(ScenePath.BASECAMP_BASECAMP);
        Assert.Equal("Feather", creatures.GetData(friend)!.GetName());
    }

    private static void Open(GameHost game)
    {
        game.WaitForScene(ScenePath.TITLE_TITLE);
        game.Wait(static () => GlimbleStatusManager.instance is { } pool && pool.GetCanUseCount() == 4, "The widgets");
        // The choice is made before the change of scene, as the screen opens with the creature
        // that is selected.
        hub.customMonsterGameData.SetSelectMonsterID(creatures, friend);
        scenes.Next(ScenePath.CUSTOMMONSTER_CUSTOMMONSTER, FadeType.Alpha, Color.black, Color.black, 0.1f);
        game.WaitForScene(ScenePath.CUSTOMMONSTER_CUSTOMMONSTER);
        GameHost.Step(180);
    }

    private static void Type(GameHost game, string name)
    {
        game.Tap(FIELD);
        Write(name);
    }

    /// <summary>In place of the last name.</summary>
    private static void Write(string name)
    {
        // One Backspace goes out for each letter of the stored name, so the field must not hold
        // more than that name when this is called; otherwise old letters would stay in front of
        // the new ones.
        var before = creatures.GetData(friend)!.GetName();
        for (var i = 0; i < before.Length; i++)
            EngineInput.feed.KeyDown(Key.Backspace);
        EngineInput.feed.Type(name);
        GameHost.Step(2);
    }
}
