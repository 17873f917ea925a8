namespace Kelvo.Tests.Story;

using Kelvo.Tests.WorldMap;
using Xunit;

public sealed class TextWindowTests
{
    private const string WINDOW = "Canvas_window_text(Clone)/";

    private static readonly Vector2 s_middle = new(640, 360);

    [Fact]
    public void AStoryThatIsCutShortLeavesTheScreenFree()
    {
        using var map = new MapHost();
        map.WaitForPlayer();
        var pin = Touched();
        var story = StepRunner.Start(TextWindow.Tell([DataPath.STORY_OP_SCENE_0300]));
        map.game.Wait(() => Touched() != pin, "The first page");

        story.Dispose();
        GameHost.Step(1);
        Assert.Null(GameHost.Find("Canvas_window_text(Clone)"));
        Assert.Equal(pin, Touched());

        static SceneObject? Touched() => UIUtility.RaycastAll(s_middle).FirstOrDefault().sceneObject;
    }

    [Fact] // Meanwhile the HUD writes the time, as it does every second wherever the player is.
    public void APageThatKeepsThePlayerWaitingStillNamesItsSpeaker()
    {
        using var map = new MapHost();
        map.WaitForPlayer();
        using var story = StepRunner.Start(TextWindow.Tell([DataPath.STORY_5_SCENE_0200]));
        map.game.Wait(static () => GameHost.Find(WINDOW + "Player/Words") != null, "The first page");
        GameHost.Step(60);
        GameHost.Tap(s_middle);
        map.game.Wait(static () => GameHost.Find(WINDOW + "Third/Words") != null, "The second page");
        Assert.Equal("The late guest", GameHost.Find(WINDOW + "Third/Words/Name/Name")?.Get<Engine.Text>().text);
    }

    [Theory]
    [InlineData(3, 33, 4)] // whoever reads quickly is heard each time
    [InlineData(2, 12, 2)] // a double click turns no page that nobody has seen
    public void APageTurnsOnceItHasBeenSeen(int clicks, int frames, int expected)
    {
        using var map = new MapHost();
        map.WaitForPlayer();
        var creation = StepRunner.Start(TextWindow.Util.Create());
        map.game.Wait(() => creation.isDone, "The window");
        var (window, pages) = (Scenes.AllRoots().Select(static root => root.sceneObject.Find<TextWindow>()).OfType<TextWindow>().Single(), 0);
        using var _ = window.onPageChange.Subscribe(_ => pages++);
        using var story = StepRunner.Start(window.ShowStoryCoroutine(DataPath.STORY_OP_SCENE_0300, withBackBlack: false));
        GameHost.Step(180);
        for (var click = 0; click < clicks; click++)
        {
            GameHost.Tap(s_middle);
            GameHost.Step(frames - 4);
        }
        GameHost.Step(30);
        Assert.Equal(expected, pages);
    }

    [Theory]
    [InlineData("Ada", true)]
    [InlineData(PlayerData.NO_NAME, false)] // nobody speaks as "NoName"
    public void EachPageWaitsForATapInTheWindowOfItsSpeaker(string player, bool isNamed)
    {
        using var map = new MapHost();
        map.WaitForPlayer();
        save.playerData.SetName(player);
        var creation = TextWindow.Util.Create();
        Finish(creation);
        var window = creation.result;
        List<int> told = [];
        var pages = 0;
        using var _ = window.onPageChange.Subscribe(_ => pages++);
        var story = StepRunner.Start(window.ShowStoryCoroutine([DataPath.STORY_OP_SCENE_0300, DataPath.STORY_1_SCENE_0100], told.Add, withBackBlack: true));

        GameHost.Step(180);
        Assert.Equal(1, pages);
        Assert.NotNull(GameHost.Find(WINDOW + "Drone"));
        Assert.Null(GameHost.Find(WINDOW + "Drone/Words/Name")); // it does not know its name yet
        for (var page = 2; page <= 3; page++)
            Tap();
        Assert.NotNull(GameHost.Find(WINDOW + "Player"));
        Assert.Equal(isNamed, GameHost.Find(WINDOW + "Player/Words/Name") != null);
        Assert.Empty(told);

        Tap();
        Tap();
        Assert.Equal([0], told);
        Assert.NotNull(GameHost.Find(WINDOW + "Drone/Words/Name")); // now it does
        Tap();
        Tap();
        Assert.Equal((6, true), (pages, story.isDone));
        Assert.Null(GameHost.Find(WINDOW + "Player"));

        void Finish(Flow steps)
        {
            var sequence = StepRunner.Start(steps);
            map.game.Wait(() => sequence.isDone, "The window");
        }

        static void Tap()
        {
            GameHost.Tap(s_middle);
            GameHost.Step(60);
        }
    }
}
