/*
 * Opens the creature book in a running map and reads it through its scene objects, as a player
 * would see it. Each test prepares a save through MapHost, waits until the player is there, opens
 * the Zukan prefab menu and waits for time to stop, which marks the book as open. Taps and keys
 * before that point could miss it.
 */
namespace Kelvo.Tests.Progress;

using Kelvo.Tests.WorldMap;
using Xunit;

public class BookTests
{
    private const string BOOK = "Zukan_Menu(Clone)/Book";

    private static string Read(string element) => GameHost.Find($"{BOOK}/{element}")!.Get<Text>().text;

    /// <summary>
    /// Creature numbers run from 1 to Max - 1. One of them is secret, so the total is Max - 2 until
    /// that one has been scouted.
    /// </summary>
    [Theory]
    [InlineData(MonsterNo.Gormlorn, (int)MonsterNo.Max - 2)]
    [InlineData(MonsterNo.Pipkember, (int)MonsterNo.Max - 1)] // the secret one is listed once it has come along
    public void BookOpensAndCloses(MonsterNo friend, int total)
    {
        using var map = new MapHost(save => save.glimbleMemory.AddScoutCount((int)friend));
        map.WaitForPlayer();
        hud.StartPrefabMenu(CommonUIManager.PrefabMenuType.Zukan);
        map.game.Wait(static () => GameTime.isStopTimeScale, "The open book");
        Assert.Equal($"{total}", Read("List/Count/Most"));
        Assert.Equal("Tassleep", Read("Page/Name"));
        // Only the given friend and whatever the host's save knows have names; an entry nobody has
        // met shows question marks.
        GameHost.Tap(new Vector2(870, 340)); // number 9
        Assert.Equal("???", Read("Page/Name"));

        map.game.Tap($"{BOOK}/Exit");
        map.WaitForPlayer();
        Assert.False(GameTime.isStopTimeScale);
        Assert.Null(GameHost.Find("Zukan_Menu(Clone)"));
        Assert.Empty(map.game.errors);
    }

    [Fact]
    public void BookOpensOnItsFirstPageWhoeverIsKnown()
    {
        using var map = new MapHost(static save =>
        {
            // Clears what is known and leaves only number 77, so opening at 001 can't come from
            // number 1 being known.
            save.glimbleMemory.Format();
            save.glimbleMemory.AddScoutCount(77);
        });
        map.WaitForPlayer();
        CommonUIManager.instance.StartPrefabMenu(CommonUIManager.PrefabMenuType.Zukan);
        map.game.Wait(static () => GameTime.isStopTimeScale, "The open book");
        Assert.Equal("001", Read("Page/Number/Value"));

        var lines = new List<string>();
        // A named function, so that the same handler can be taken off again before the assertion.
        void Note(LogLevel level, string line) => lines.Add(line);
        Log.written += Note;
        GameHost.Step(11 * 60); // it lies open as long as one likes
        Log.written -= Note;
        Assert.DoesNotContain(lines, static line => line.Contains("waiting", StringComparison.Ordinal));
    }

    [Fact] // the first two columns lay too far aside
    public void DownLeadsFromEachColumnToTheNextPage()
    {
        using var map = new MapHost();
        map.WaitForPlayer();
        hud.StartPrefabMenu(CommonUIManager.PrefabMenuType.Zukan);
        map.game.Wait(static () => GameTime.isStopTimeScale, "The open book");
        GameHost.Press(Key.Up); // takes the hand up
        var page = GameHost.Find($"{BOOK}/List/Pages/View/Strip/Page(Clone)")!.transform;
        // The last six entries are those from which Down has to leave the list. The hand is put on
        // each one anew, since the key press before has moved it to the button.
        foreach (var entry in page.children.TakeLast(6))
        {
            InputManager.instance.hand.PointAt(entry.sceneObject);
            GameHost.Press(Key.Down);
            Assert.True(((RectTransform)GameHost.Find($"{BOOK}/List/Pages/Turn/On")!.transform).screenRect.Contains(InputManager.instance.screenPosition), $"{entry.position} leads nowhere.");
        }
    }

    [Fact]
    public void TappedCreatureWearsItsRareColour()
    {
        // Number 1 is the creature on the first page, so its rare colour has to be unlocked before
        // a tap can show it.
        using var map = new MapHost(static save => save.glimbleMemory.SetScoutRareFlag(1));
        map.WaitForPlayer();
        hud.StartPrefabMenu(CommonUIManager.PrefabMenuType.Zukan);
        map.game.Wait(static () => GameTime.isStopTimeScale, "The open book");
        Assert.False(IsRare());
        map.game.Tap($"{BOOK}/Creature");
        Assert.True(IsRare());
        // A second tap right after the first is ignored, so the colour stays; after 60 more frames
        // a tap changes it back.
        map.game.Tap($"{BOOK}/Creature"); // too soon
        Assert.True(IsRare());
        GameHost.Step(60);
        map.game.Tap($"{BOOK}/Creature");
        Assert.False(IsRare());

        static bool IsRare() => Scenes.AllRoots().Any(static root => root.sceneObject.name.Contains("GX1_R", StringComparison.Ordinal));
    }
}
