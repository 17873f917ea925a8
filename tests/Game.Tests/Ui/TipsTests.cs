/*
 * Tests how loading tips are drawn by lot and how they, postcards and covers behave between a fade
 * out and a fade in. The tests share one running game through the class fixture, so those that use
 * the FadeManager first wait until no fade is left. They then usually request a fade out with a
 * tip, wait for its window, request the fade in and watch what disappears when.
 */
namespace Kelvo.Tests.Ui;

using Xunit;

public sealed class TipsTests(TitleFixture title) : IClassFixture<TitleFixture>
{
    /// <summary>
    /// A new instance is made for each test case, so each one enters the title afresh in the shared
    /// game.
    /// </summary>
    private readonly TitleFixture m_title = title.Enter();
    /// <summary>
    /// Tips 1 to 3 cover the layers below 9, tip 4 those from 9 on, and tip 5 is for GameOver from
    /// layer 4. Limits left out are 0.
    /// </summary>
    private static readonly TipsDataSet s_tips = new()
    {
        m_datas =
        [
            new() { m_id = 1, m_flag = Flag.Tips_1, m_open_id_max = 9 },
            new() { m_id = 2, m_flag = Flag.Tips_2, m_open_id_max = 9 },
            new() { m_id = 3, m_flag = Flag.Tips_3, m_open_id_max = 9 },
            new() { m_id = 4, m_flag = Flag.Tips_4, m_open_id_min = 9, m_open_id_max = 99 },
            new() { m_id = 5, m_flag = Flag.Tips_5, m_type = (int)TipsType.GameOver, m_open_id_min = 4, m_open_id_max = 9 },
        ],
    };

    private static FlagWork flags => save.flagWork;

    /// <summary>An earlier test may have left one on its way in.</summary>
    private FadeManager WaitForFades()
    {
        m_title.game.Wait(static () => FadeManager.instance.sceneObject.FindInChildren<IFade>(includeInactive: true) == null, "The end of the last fade", 10);
        return FadeManager.instance;
    }

    /// <summary>
    /// The upper limit lies outside the range: layer 99 does not match tip 4 with its 9 to 99, or
    /// that tip alone would come. With no match, all ordinary tips are open.
    /// </summary>
    [Theory]
    [InlineData(TipsType.Always, 0, 1, 2, 3)]
    [InlineData(TipsType.GameOver, 5, 5)]
    [InlineData(TipsType.GameOver, 3, 1, 2, 3)] // none for that yet: an ordinary one
    [InlineData(TipsType.Always, 99, 1, 2, 3, 4)] // beyond all of them: any
    public void EveryTipComesOnceBeforeAnyComesAgain(TipsType type, int layer, params int[] expected)
    {
        flags.ResetFlagRange(Flag.Tips_0, Flag.Tips_141);
        flags.SetFlag(Flag.Tips_9); // belongs to another tip
        // Each round draws as many tips as are expected, and sorting removes the chance order. A
        // repeat within a round would fail, and later rounds work only if the flags of these tips
        // are cleared once all have come, while Tips_9 stays set.
        for (var round = 0; round < 3; round++)
            Assert.Equal(expected, expected.Select(_ => s_tips.LotteryTipsID(type, layer, flags)).Order());
        Assert.True(flags.CheckFlag(Flag.Tips_9));
    }

    [Fact]
    public void TipStaysLongEnoughToBeRead()
    {
        const string WINDOW = "FadeManager(Clone)/Tips/Window";
        var fades = WaitForFades();
        fades.RequestOut(FadeType.Wipe, Color.clear, Color.white, 1, withTips: true);
        m_title.game.Wait(static () => GameHost.Find(WINDOW) != null, "The tip");
        Assert.NotEqual("", GameHost.Find(WINDOW + "/Texts/Title")!.Get<Text>().text);

        fades.RequestIn(FadeType.Wipe, 1); // all has loaded at once
        // Stops 5 frames short of the reading time, at 60 frames a second; a wait of 3 seconds
        // would give 175 steps. The tip must still be there although the fade in was requested.
        GameHost.Step((int)(hub.miscData.tips.wait * 60) - 5);
        Assert.NotNull(GameHost.Find(WINDOW));
        Assert.False(fades.IsTipsFinished());
        m_title.game.Wait(fades.IsTipsFinished, "The end of the tip", 3);
        Assert.Null(GameHost.Find(WINDOW));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)] // while the scene loads nobody else listens to keys and pad
    public void TapEndsATipThatHasBeenRead(bool isByKey)
    {
        var fades = WaitForFades();
        fades.RequestOut(FadeType.Wipe, Color.clear, Color.white, 1, withTips: true);
        m_title.game.Wait(static () => GameHost.Find("FadeManager(Clone)/Tips/Window") != null, "The tip");
        // Takes input away as a loading scene does. GiveInput has to follow, since later tests use
        // the same game.
        scenes.TakeInput();
        GameHost.Step(20);
        if (isByKey)
            GameHost.Press(Key.Enter);
        else
            GameHost.Tap(Screen.size / 2);
        scenes.GiveInput();
        fades.RequestIn(FadeType.Wipe, 1);
        m_title.game.Wait(fades.IsTipsFinished, "The end of the tip", 1);
    }

    [Fact]
    public void SceneAppearsThoughItsTipIsMissing()
    {
        var (fades, tips) = (WaitForFades(), hub.tipsDataSet);
        // The only entry is null, so there is no tip to show. The real set is put back before the
        // fade in, as the hub is shared.
        hub.tipsDataSet = new() { m_datas = [null!] };
        fades.RequestOut(FadeType.Alpha, Color.clear, Color.white, 0.2f, withTips: true);
        GameHost.Step(60);
        hub.tipsDataSet = tips;
        fades.RequestIn(FadeType.Alpha, 0.2f);
        m_title.game.Wait(static () => FadeManager.instance.sceneObject.FindInChildren<IFade>(includeInactive: true) == null, "The scene", 5);
    }

    [Fact]
    public void PostcardOutlastsTheSceneBehindIt()
    {
        const string PAGE = "FadeManager(Clone)/Postcard/Page";
        var fades = WaitForFades();
        // With a place set, the postcard appears instead of the tip window.
        fades.tipsPlace = Kelvo.Stage.DungeonID.forest1;
        fades.RequestOut(FadeType.Alpha, Color.clear, Color.white, 0.5f, withTips: true);
        m_title.game.Wait(static () => GameHost.Find(PAGE) != null, "The postcard");
        Tweens.CancelAll(); // as every change of scene does
        GameHost.Step(30);
        // Full alpha shows that cancelling the tweens did not leave the postcard stuck halfway.
        Assert.Equal(1, GameHost.Find(PAGE)!.Get<CanvasGroup>().alpha);

        fades.RequestIn(FadeType.Alpha, 0.5f);
        m_title.game.Wait(static () => GameHost.Find(PAGE) == null, "The end of the postcard", 10);
    }

    [Fact] // What the next scene begins with, such as a gauge that grows, would be over before anybody saw it.
    public void NextSceneBeginsWhenItIsSeenAndNotWithTheEndOfTheTip()
    {
        var fades = WaitForFades();
        scenes.RequestFadeOut(FadeType.Alpha, Color.clear, Color.white, 0.5f, withTips: true);
        m_title.game.Wait(static () => GameHost.Find("FadeManager(Clone)/Tips/Window") != null, "The tip");
        var cover = fades.sceneObject.FindInChildren<AlphaFade>()!.transform.Child(0).sceneObject.Get<Image>();

        var uncovering = StepRunner.Start(scenes.FadeIn());
        m_title.game.Wait(() => uncovering.isDone, "The scene");
        // The coroutine may end only when the cover is fully clear. If it ended together with the
        // tip, some alpha would still be left.
        Assert.Equal(0, cover.color.a);
    }

    [Theory]
    [InlineData(FadeType.Alpha)]
    [InlineData(FadeType.Wipe)]
    public void WhoLeavesWhileTheSceneStillAppearsSeesNothingOfTheChange(FadeType type)
    {
        var fades = WaitForFades();
        fades.RequestOut(type, Color.clear, Color.white, 0.2f);
        m_title.game.Wait(() => fades.isCovered, "The cover");
        fades.RequestIn(type, 0.5f);
        // Ten frames are a sixth of a second, so the half-second fade in is about a third done
        // when the next fade out interrupts it.
        GameHost.Step(10);
        fades.RequestOut(type, Color.clear, Color.white, 0.2f);
        GameHost.Step(60);
        Assert.True(fades.isCovered);

        // Opens the cover again, so that no fade is left behind in the shared game.
        fades.RequestIn(type, 0.1f);
        m_title.game.Wait(() => fades.sceneObject.FindInChildren<IFade>(includeInactive: true) == null, "The end of the fade");
    }
}
