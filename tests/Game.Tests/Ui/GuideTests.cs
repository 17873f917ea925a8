/*
 * Plays the how-to guide in a running game: one test shows it over the HUD, turns its pages and
 * closes it, the other checks the data and pictures that guides are made from. Both share the game
 * of one class fixture, which is entered anew for each test, so a flag set in the save by one can
 * still be there for the other. Show and Tap let 60 steps pass, so that the dialog has reacted
 * before anything is checked.
 */
namespace Kelvo.Tests.Ui;

using Xunit;

public sealed class GuideTests(TitleFixture title) : IClassFixture<TitleFixture>
{
    private readonly TitleFixture m_title = title.Enter();
    private const string DIALOG = "Canvas_windowgeneral_asobikata(Clone)", BODY = DIALOG + "/Window/Body/", PAGE = BODY + "Pages/Page/", CLOSE = DIALOG + "/Window/Buttons/Close";

    private static HowToManager guides => hub.howToManager;

    private static void Show(HowToType type)
    {
        guides.ShowIfNeeded(type, hud);
        GameHost.Step(60);
    }

    private void Tap(string button)
    {
        m_title.game.Tap(button);
        GameHost.Step(60);
    }

    [Fact] // Who turns pages back and forth can leave only from the last one, and never sees the guide again.
    public void GuideIsReadOnceAndToItsEnd()
    {
        m_title.game.Wait(static () => hud.IsAlive(), "The HUD");
        hud.sceneObject.SetActive(true);
        Show(HowToType.Cook);
        GameHost.Find(DIALOG)!.Get<Canvas>().sortingOrder = 600;
        Assert.Equal(0, Engine.Time.scale);
        var pages = new List<string>();
        foreach (var button in new[] { "Right", "Right", "Left", "Right" })
        {
            // After two turns to the right the last page is up, and only there Close may exist.
            // Left takes it away again, and the final Right brings it back for the tap below.
            Assert.Equal(pages.Count == 2, GameHost.Find(CLOSE) != null);
            m_title.game.Tap(BODY + button);
            GameHost.Step(12);
            GameHost.Tap(EngineInput.pointerPosition); // a double click turns one page
            GameHost.Step(60);
            pages.Add(GameHost.Find(PAGE + "Title")!.Get<Text>().text);
            Assert.NotNull(GameHost.Find(PAGE + "Picture")!.Get<Image>().sprite);
        }
        var expected = new[] { 6, 7, 6, 7 }.Select(static label => DataPath.HOWTOPLAY_TOPIC.At(label).text);
        Assert.Equal(expected, pages);

        var log = new List<string>();
        void Note(LogLevel level, string line) => log.Add(line);
        // Listens during this one tap only, so the commit found in the log belongs to the closing.
        Log.written += Note;
        Tap(CLOSE);
        Log.written -= Note;
        Assert.Contains("Savedata Commit", log);
        Assert.True(guides.isFinished);
        Assert.DoesNotContain(Scenes.AllRoots(), static root => root.sceneObject.name == DIALOG); // not even a hidden one
        Assert.Equal(1, Engine.Time.scale);
        Assert.True(save.flagWork.CheckFlag(Flag.Tutorial_2));
        // The flag is set by now, so asking again has to open nothing and leave the manager
        // finished.
        Show(HowToType.Cook);
        Assert.Null(GameHost.Find(DIALOG));
        Assert.True(guides.isFinished);
        hud.sceneObject.SetActive(false);
    }

    [Fact] // Each guide needs its pages, its pictures and a mark of its own in the save.
    public void EveryGuideIsComplete()
    {
        var data = resources.GetAsset<TutorialDataSet>("resident", "TutorialDataSet").m_datas;
        Assert.Equal(Enum.GetValues<HowToType>().Length, data.Length);
        Assert.Distinct(data.Select(static guide => guide.viewFlagNo));
        Assert.Equal(78, data.Sum(static guide => guide.pageNum)); // as many as there are texts
        // Pictures are found by the guide's index in the data, so reordering the entries would
        // pair guides with the wrong ones.
        for (var type = 0; type < data.Length; type++)
            for (var page = 0; page < data[type].pageNum; page++)
                Assert.NotNull(LanguageTexture.Load("textures_tutorial", $"Tutorial_{type}_{page}", Kelvo.Config.Language.Korea));
    }
}
